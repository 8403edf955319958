let P = in.P;
let kind = in.vs.vIData;
// Derivatives and samples come before the discard, while all pixels of a quad still run.
let texel = textureSample(scanAlbedo, smpAnisoClamp, in.uv).rgb;
let arm = textureSample(scanArm, smpAnisoClamp, in.uv).rg;
let slope = textureSample(scanNormal, smpAnisoClamp, in.uv).xyz;
s.normal = perturbNormalByMap(P, in.N, in.uv, 2.0 * slope - 1.0);
if (!lodFadeVisible(in.pixel, kind.z, kind.w > 0.5)) { discard; }

var albedo = texel;
// Each piece of wood has lain in the sun for its own time.
if (kind.x < 2.5) {
  let silver = 1.12 * luminance(texel) * vec3f(1.04, 1.02, 0.98);
  albedo = mix(texel, silver, 0.45 + 0.4 * kind.y);
}
// Sand clings to its foot, and what the swash reaches is dark and glossy.
let ground = terrainHeightAt(P.xz);
let above = P.y - ground;
let sandy = (1.0 - smoothstep(0.0, 0.1, above)) * smoothstep(0.6, 1.6, ground);
albedo = mix(albedo, SCAN_sand, 0.45 * sandy);
let wet = 1.0 - smoothstep(0.4, 1.1, P.y);

s.albedo = albedo * (1.0 - 0.45 * wet);
s.roughness = mix(max(arm.g, 0.35), 0.22, 0.85 * wet);
s.metalness = 0.0;
s.ao = sat(arm.r * (0.6 + 0.4 * smoothstep(0.0, 0.12, above)));
