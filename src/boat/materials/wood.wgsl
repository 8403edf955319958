let w = in.uv;
let aux = in.vs.vAux;
let footprint = fwidth(w);
let painted = boatIsPattern(aux.z, 1.0);
let coarse = mx_noise_float3(vec3f(0.8 * w.x, 30.0 * w.y, 0.37));
let fine = mx_noise_float3(vec3f(10.0 * w.x, 170.0 * w.y, 5.1));
let rings = 0.5 * sin(150.0 * w.y + 5.0 * coarse + 0.6 * w.x) + 0.5;
let grain = sat(0.45 * rings + 0.22 * fine + 0.22 * coarse + 0.28);

s.albedo = mix(mix(BOAT_darkGrain, BOAT_lightGrain, grain), vec3f(1.0), painted);
s.roughness = aux.x + 0.04 * fine * (1.0 - painted);
s.metalness = aux.y;
var relief = 0.0;
if (aux.z > 1.5) {
  relief = boatSole(s, w, footprint, grain) + 0.0002 * fine;
}
s.albedo *= in.color.rgb;
s.normal = boatBumpNormal(in.P, in.N, relief);
