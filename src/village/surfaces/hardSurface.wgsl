var color: vec3f;
var roughness: f32;
var slope: vec2f;
var metalness = 0.0;
if (data.w >= 1.5) {
  // A rope: one repeat for each turn around it.
  let turn = VLM_TAU * max(data.w - 2.0, 0.004);
  let rope = vlmTap(vlgRope, in.uv / turn + vec2f(3.1 * seed, 0.0), vec2f(1.0 / turn));
  color = tint * mix(0.45, 1.25, rope.r) * mix(1.0, rope.g, 0.6);
  roughness = 0.93;
  slope = vlmSlopeOf(rope.ba);
  s.ao = rope.g;
} else {
  let at = in.uv + vec2f(cellHash(vec2f(seed, 2.3)), cellHash(vec2f(seed, 8.9)));
  let marks = vlmTap(vlgHardA, at, vec2f(1.0));
  let relief = vlmTap(vlgHardN, at, vec2f(1.0));
  let canRust = step(0.001, data.y);
  let limit = mix(0.95, 0.3, data.y);
  let rust = smoothstep(limit - 0.06, limit + 0.06, marks.r) * canRust;
  let coating = tint * (1.0 - 0.2 * marks.b) * (1.0 + 0.1 * (marks.r - 0.5));
  let scratched = mix(coating, vec3f(0.3, 0.3, 0.29), 0.55 * marks.g * canRust * (1.0 - rust));
  let rustColor = mix(vec3f(0.12, 0.045, 0.02), vec3f(0.4, 0.17, 0.06), smoothstep(0.3, 0.9, marks.r));
  color = mix(scratched, rustColor, rust) * mix(1.0, relief.a, 0.5);
  let bare = clamp(data.w + 0.35 * (relief.b - 0.5) - 0.15 * marks.g * canRust, 0.04, 1.0);
  roughness = mix(bare, 0.88, rust);
  slope = vlmSlopeOf(relief.rg) * (0.8 * rust + 0.25);
  metalness = data.z * (1.0 - rust);
  s.ao = relief.a;
}
let tidal = vlmTidal(in.P, color, roughness);
s.albedo = tidal.col;
s.roughness = tidal.rough;
s.metalness = min(metalness, data.z * (1.0 - tidal.wet));
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
