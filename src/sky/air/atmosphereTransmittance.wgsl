// Share of the light that reaches space from radius r, toward the zenith cosine mu.
fn atmosphereSampleTransmittance(r: f32, mu: f32) -> vec3f {
  let uv = atmosphereTransmittanceUV(r, mu);
  return textureSampleLevel(atmosphereTransmittanceLUT, smpLinearClamp, uv, 0.0).rgb;
}

fn atmosphereTransmittanceToSpace(dir: vec3f) -> vec3f {
  return atmosphereSampleTransmittance(atmosphereParams.viewHeight, dir.y);
}
