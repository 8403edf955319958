const HORIZON_DIRECTIONS = 16;

@compute @workgroup_size(WG_X)
fn main() {
  // Directions as dense as the cosine to the zenith: their plain mean is the irradiance divided by π.
  var irradiance = vec3f(0.0);
  for (var k = 0; k < 256; k++) {
    let azimuth = TWO_PI * (f32(k % 16) + 0.5) / 16.0;
    let b = (f32(k / 16) + 0.5) / 16.0;
    irradiance += atmosphereSkyLuminance(
      vec3f(sqrt(b) * cos(azimuth), sqrt(max(1.0 - b, 0.0)), sqrt(b) * sin(azimuth)),
    );
  }
  var horizon = vec3f(0.0);
  for (var k = 0; k < HORIZON_DIRECTIONS; k++) {
    let azimuth = TWO_PI * f32(k) / f32(HORIZON_DIRECTIONS);
    horizon += atmosphereSkyLuminance(normalize(vec3f(cos(azimuth), 0.03, sin(azimuth))));
  }
  irr[0] = vec4f(irradiance / 256.0, 1.0);
  irr[1] = vec4f(atmosphereSampleTransmittance(ATMO_RG + 0.001, atmosphereParams.sunDir.y), 1.0);
  irr[2] = vec4f(horizon / f32(HORIZON_DIRECTIONS), 1.0);
}
