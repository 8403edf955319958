// The picture holds opacity.
fn cloudsReadView(uv: vec2f) -> vec4f {
  let c = max(textureSampleLevel(cloudsView, smpLinearClamp, uv, 0.0), vec4f(0.0));
  return vec4f(c.rgb, 1.0 - min(c.a, 1.0));
}

