let p = in.vs.vLocal;
let aux = in.vs.vAux;
// Before the branch, where derivatives are not defined.
let footprint = fwidth(p);
let grip = boatIsPattern(aux.z, 1.0);
let plain = 1.0 - grip;
let pebbles = boatNonSkidHeight(in.uv) * grip;

let grime = 0.22 * sat(0.5 * mx_noise_float3(1.7 * p) + 0.35)
  + 0.2 * boatLstep(0.2, 0.55, boatFbm(2.2 * p + vec3f(7.7, 0.0, 3.1), 3));
// Where walls meet the deck.
let corner = boatInvstep(0.35, 0.5, p.y) * 0.08 * plain;
let wear = boatFbm(p * vec3f(1.1, 1.6, 1.1) + vec3f(5.3, 1.1, 2.9), 3);
let streaks = boatLstep(0.3, 0.7, mx_noise_float3(p * vec3f(14.0, 1.2, 14.0))) * 0.7 * plain;
let lowDirt = boatInvstep(0.38, 1.15, p.y) * sat(wear + 0.7) * 0.34 * plain;

var color = in.color.rgb * (1.0 - 0.07 * pebbles) * (1.0 - grime * grip - 1.8 * corner - lowDirt);
color = mix(color, color * vec3f(0.94, 0.89, 0.78), boatLstep(-0.15, 0.35, wear) * 0.45 * plain);
s.albedo = mix(color, color * vec3f(0.78, 0.7, 0.6), 0.25 * streaks);
s.roughness = mix(aux.x, 0.72, grip) + 0.1 * pebbles + (0.18 * sat(wear + 0.3) + 0.5 * lowDirt) * plain;
s.metalness = aux.y;

var relief = 0.0008 * pebbles;
if (aux.z > 2.5) {
  relief = boatHeadliner(s, p, footprint);
} else if (aux.z > 1.5) {
  relief = boatPanel(s, p, footprint, in.color.rgb);
}
s.normal = boatBumpNormal(in.P, in.N, relief);
