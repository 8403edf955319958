struct SceneTargets {
  @location(0) color: vec4f,
  @location(1) velocity: vec4f,
  @location(2) waterMask: vec4f,
}

// The sky is infinitely far away: only the camera's turning moves it.
fn skyVelocity(dir: vec3f) -> vec2f {
  let now = frame.viewProjNoJitter * vec4f(dir, 0.0);
  let before = frame.prevViewProjNoJitter * vec4f(dir, 0.0);
  if (min(now.w, before.w) <= 1e-6) {
    return vec2f(0.0);
  }
  return (now.xy / now.w - before.xy / before.w) * vec2f(0.5, -0.5);
}

@fragment
fn fs(in: FSIn) -> SceneTargets {
  let dir = viewRay(in.pos.xy * frame.invResolution);
  return SceneTargets(vec4f(skyViewRadiance(dir), 1.0), vec4f(skyVelocity(dir), 0.0, 1.0), vec4f(0.0));
}
