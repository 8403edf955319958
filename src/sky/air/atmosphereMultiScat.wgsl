// Light that arrives at radius r after more than one scattering, per unit of scattering there.
fn atmosphereSampleMultiScat(r: f32, cosSun: f32) -> vec3f {
  let place = vec2f(0.5 * cosSun + 0.5, (r - ATMO_RG) / (ATMO_RT - ATMO_RG));
  let uv = (place * (MULTISCAT_LUT_SIZE - 1.0) + 0.5) / MULTISCAT_LUT_SIZE;
  return textureSampleLevel(atmosphereMultiScatLUT, smpLinearClamp, uv, 0.0).rgb;
}
