// What the village's surfaces share.

const VLM_TAU: f32 = 6.283185307179586;
// Flags carry their pole in the data of their vertices; this tells them from cloth and nets.
const FLAG_OFFSET: f32 = 10000.0;

// Screen derivatives of the fragment's place and texture coordinate. Boards and sheets each shift their
// texture, which would break derivatives taken at the shifted coordinate, and many samples stand in branches.
var<private> vlmDPdx: vec3f;
var<private> vlmDPdy: vec3f;
var<private> vlmDUVdx: vec2f;
var<private> vlmDUVdy: vec2f;

// Samples at a coordinate that follows the part's own one at this scale.
fn vlmTap(map: texture_2d<f32>, at: vec2f, scale: vec2f) -> vec4f {
  return textureSampleGrad(map, smpAnisoRepeat, at, scale * vlmDUVdx, scale * vlmDUVdy);
}

// The same for maps that lie across the part: their x follows its v.
fn vlmTapAcross(map: texture_2d<f32>, at: vec2f, scale: vec2f) -> vec4f {
  return textureSampleGrad(map, smpAnisoRepeat, at, scale * vlmDUVdx.yx, scale * vlmDUVdy.yx);
}

fn vlmN01(n: f32) -> f32 {
  return n * 0.5 + 0.5;
}

// The slope (-dh/du, -dh/dv) of a packed normal.
fn vlmSlopeOf(t: vec2f) -> vec2f {
  let xy = 2.0 * t - 1.0;
  return xy / sqrt(max(1.0 - dot(xy, xy), 0.04));
}

fn vlmBand01(p: f32, k: f32) -> f32 {
  return select(0.0, 1.0, p >= k - 0.5 && p <= k + 0.5);
}

// Call it in uniform control flow.
fn vlmNormalFromSlope(P: vec3f, N: vec3f, uv: vec2f, s: vec2f) -> vec3f {
  return perturbNormalByMap(P, N, uv, normalize(vec3f(s, 1.0)));
}
