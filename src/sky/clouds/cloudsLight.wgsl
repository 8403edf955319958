// Henyey-Greenstein phase function.
fn cloudsHG(mu: f32, g: f32) -> f32 {
  let d = max(1.0 + g * g - 2.0 * g * mu, 0.001);
  return (1.0 - g * g) / (4.0 * PI * d * sqrt(d));
}

// For light that was scattered once, twice and more often: ever less directed.
fn cloudsPhases(mu: f32) -> vec3f {
  return 0.8 * vec3f(cloudsHG(mu, 0.8), cloudsHG(mu, 0.4), cloudsHG(mu, 0.2))
    + 0.2 * vec3f(cloudsHG(mu, -0.2), cloudsHG(mu, -0.1), cloudsHG(mu, -0.05));
}

// The sky that shows through the air in front of distant clouds.
fn cloudsAir(dir: vec3f) -> vec3f {
  return atmosphereSkyLuminance(dir) + frame.skyIrradiance * frame.night;
}

// At night the moon is the key light.
fn cloudsMoonlit() -> bool {
  return dot(frame.sunDir, atmosphereParams.sunDir) < 0.9999;
}

// The key light at an altitude in kilometres, where it stands at this height (the sine of its elevation).
fn cloudsKeyLight(altitude: f32, height: f32) -> vec3f {
  if (cloudsMoonlit()) {
    return frame.sunColor;
  }
  return atmosphereParams.sunIlluminance * atmosphereSampleTransmittance(ATMO_RG + altitude, height);
}
