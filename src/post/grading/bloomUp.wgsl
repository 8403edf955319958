fn bTap(uv: vec2f, texel: vec2f, x: f32, y: f32) -> vec3f {
  return textureSampleLevel(bSrc, smpLinearClamp, uv + texel * vec2f(x, y), 0.0).rgb;
}

// The smaller level, blurred by a tent of 3 × 3 texels, on top of the larger one.
fn fragment(in: FSIn) -> vec4f {
  let texel = 1.0 / vec2f(textureDimensions(bSrc));
  let diagonal = bTap(in.uv, texel, -1.0, -1.0) + bTap(in.uv, texel, 1.0, -1.0)
    + bTap(in.uv, texel, -1.0, 1.0) + bTap(in.uv, texel, 1.0, 1.0);
  let beside = bTap(in.uv, texel, -1.0, 0.0) + bTap(in.uv, texel, 1.0, 0.0)
    + bTap(in.uv, texel, 0.0, -1.0) + bTap(in.uv, texel, 0.0, 1.0);
  let blurred = (diagonal + beside * 2.0 + bTap(in.uv, texel, 0.0, 0.0) * 4.0) / 16.0;
  return vec4f(blurred + textureSampleLevel(bBase, smpLinearClamp, in.uv, 0.0).rgb, 1.0);
}
