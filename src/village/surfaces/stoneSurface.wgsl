let isRubble = data.y >= 1.5;
let isPlastered = vlmBand01(data.y, 1.0) > 0.0;
let shift = vec2f(cellHash(vec2f(seed, 4.1)), cellHash(vec2f(seed, 7.7)));
let scale = vec2f(select(0.5, 0.8, isRubble));
let at = scale * in.uv + shift;
let stone = vlmTap(vlgStoneA, at, scale);
let relief = vlmTap(vlgStoneN, at, scale);
let coat = in.uv + 3.0 * shift;
let dirt = vlmTap(vlgGrime, 0.5 * coat, vec2f(0.5));

var color = stone.rgb * mix(vec3f(1.0), 1.1 * tint, 0.15) * mix(1.0, relief.a, 0.5);
var slope = vlmSlopeOf(relief.rg);
var roughness = relief.b;
s.ao = relief.a;
if (isPlastered) {
  let trowel = vec2f(0.7, 1.4);
  let marks = vlmTap(vlgPaintN, trowel * coat, trowel);
  let field = stone.a + 0.12 * (dirt.a - 0.5);
  let covered = smoothstep(0.3, 0.33, field);
  let plaster = tint * (1.0 - 0.3 * dirt.r) * (1.0 - 0.25 * dirt.b) * (1.0 + 0.16 * (dirt.a - 0.5))
    * mix(1.0, marks.a, 0.6) * (1.0 + 0.12 * (marks.b - 0.5));
  color = mix(color, plaster, covered);
  // A thin coat: the stones below show through.
  slope = mix(slope, 0.15 * slope + 0.45 * vlmSlopeOf(marks.rg), covered);
  roughness = mix(roughness, 0.3 * marks.b + 0.66, covered);
  s.ao = mix(relief.a, marks.a, covered);
  let edge = 1.0 - smoothstep(0.0, 0.03, abs(field - 0.315));
  if (edge > 0.0) {
    // The plaster's broken edge stands out.
    let texel = vec2f(1.0 / 1024.0, 0.0);
    let rise = vec2f(
      vlmTap(vlgStoneA, at + texel.xy, scale).a - vlmTap(vlgStoneA, at - texel.xy, scale).a,
      vlmTap(vlgStoneA, at + texel.yx, scale).a - vlmTap(vlgStoneA, at - texel.yx, scale).a,
    );
    slope -= 6.0 * edge * rise;
  }
}

// On a wall v is the height above its foot, where dust settles.
let low = 1.0 - smoothstep(0.05, 0.75, in.uv.y);
let dust = 0.8 * low * smoothstep(0.25, 0.7, dirt.a);
s.albedo = mix(color, vec3f(0.46, 0.4, 0.3), dust) * (1.0 - 0.18 * low);
s.roughness = clamp(roughness + 0.05 * dust, 0.05, 1.0);
s.normal = vlmNormalFromSlope(in.P, in.N, in.uv, slope);
