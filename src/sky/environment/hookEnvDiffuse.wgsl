// Irradiance divided by π.
fn hookEnvDiffuse(N: vec3f) -> vec3f {
  let harmonics = envHarmonics(N);
  var light = vec3f(0.0);
  for (var k = 0; k < 9; k++) {
    light += envSH[k].rgb * harmonics[k];
  }
  return max(light, vec3f(0.0)) * frame.envIntensity;
}
