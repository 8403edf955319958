fn bTap(uv: vec2f, texel: vec2f, x: f32, y: f32) -> vec3f {
  return textureSampleLevel(bSrc, smpLinearClamp, uv + texel * vec2f(x, y), 0.0).rgb;
}

// The mean of four taps, in which one very bright tap weighs little: lone sparkles must not flash as glow.
fn calmMean(p: vec3f, q: vec3f, r: vec3f, s: vec3f) -> vec3f {
  let mean = (p + q + r + s) * 0.25;
  return mean / (luminance(mean) + 1.0);
}

// Five overlapping boxes of four taps: wide enough that the halved picture does not shimmer in motion.
fn fragment(in: FSIn) -> vec4f {
  let texel = 1.0 / vec2f(textureDimensions(bSrc));
  let a = bTap(in.uv, texel, -2.0, -2.0);
  let b = bTap(in.uv, texel, 0.0, -2.0);
  let c = bTap(in.uv, texel, 2.0, -2.0);
  let d = bTap(in.uv, texel, -2.0, 0.0);
  let e = bTap(in.uv, texel, 0.0, 0.0);
  let f = bTap(in.uv, texel, 2.0, 0.0);
  let g = bTap(in.uv, texel, -2.0, 2.0);
  let h = bTap(in.uv, texel, 0.0, 2.0);
  let i = bTap(in.uv, texel, 2.0, 2.0);
  let j = bTap(in.uv, texel, -1.0, -1.0);
  let k = bTap(in.uv, texel, 1.0, -1.0);
  let l = bTap(in.uv, texel, -1.0, 1.0);
  let m = bTap(in.uv, texel, 1.0, 1.0);
#if FIRST_LEVEL
  let corners = calmMean(a, b, d, e) + calmMean(b, c, e, f) + calmMean(d, e, g, h) + calmMean(e, f, h, i);
  let calm = calmMean(j, k, l, m) * 0.5 + corners * 0.125;
  return vec4f(calm / max(1.0 - luminance(calm), 0.02), 1.0);
#else
  let sum = e * 0.125 + (a + c + g + i) * 0.03125 + (b + d + f + h) * 0.0625 + (j + k + l + m) * 0.125;
  return vec4f(sum, 1.0);
#endif
}
