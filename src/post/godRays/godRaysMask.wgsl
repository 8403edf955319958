// The glow of the open sky around the sun.
fn fragment(in: FSIn) -> vec4f {
  if (hazeDepthAt(in.uv) >= 1e-7) {
    return vec4f(0.0);
  }
  let dir = normalize((frame.invView * vec4f(hazeDirection(in.uv), 0.0)).xyz);
  let c = dot(dir, frame.sunDir) - 1.0;
  var glow = exp(600.0 * c) + 0.25 * exp(50.0 * c);
#if HZ_CLOUDS
  glow *= cloudsSunTransmittance(cloudsSampleView(dir).a);
#endif
  return vec4f(glow);
}
