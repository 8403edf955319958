let aux = in.vs.vAux;
// Before the branches, where derivatives are not defined.
let texel = fwidth(in.uv);
s.albedo = in.color.rgb;
s.roughness = aux.x;
s.metalness = aux.y;
var relief = 0.0;
if (aux.z > 3.5) {
  s.ao = 0.6;
  relief = boatCabinProp(s, in.vs.vLocal, in.uv, aux);
} else if (boatIsPattern(aux.z, 1.0) > 0.0) {
  // Three strands, each of which turns once in 7 cm.
  let strand = sin((in.uv.x / 0.07 + in.uv.y) * 3.0 * TWO_PI);
  s.albedo *= 0.4 * boatLstep(-0.7, 0.7, strand) + 0.6;
} else if (boatIsPattern(aux.z, 2.0) > 0.0) {
  s.albedo = boatEnsignColor(in.uv, 0.5 * max(1.5 * texel.x, texel.y) + 1e-4);
}
s.normal = boatBumpNormal(in.P, in.N, relief);
