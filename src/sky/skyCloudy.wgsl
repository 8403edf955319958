fn skyBehindClouds(dir: vec3f, color: vec3f) -> vec3f {
  let c = cloudsSample(dir);
  return color * c.a + c.rgb;
}

// The main view's own clouds, finer than those of reflections.
fn skyBehindViewClouds(dir: vec3f, color: vec3f, sunDisk: vec3f) -> vec3f {
  let c = cloudsSampleView(dir);
  return color * c.a + sunDisk * cloudsSunTransmittance(c.a) + c.rgb;
}
