fn aaIn(uv: vec2f) -> vec3f {
  return textureSampleLevel(aaSrc, smpLinearClamp, uv, 0.0).rgb;
}

// About as bright as the screen will show it: an edge counts as the eye sees it, at any exposure.
fn aaP(c: vec3f) -> vec3f {
  let e = max(c, vec3f(0.0)) * aaExposure[0] * frame.exposure;
  return sqrt(e / (1.0 + max(e.r, max(e.g, e.b))));
}

fn aaLuma(uv: vec2f) -> f32 {
  return dot(aaP(aaIn(uv)), vec3f(0.3, 0.59, 0.11));
}
