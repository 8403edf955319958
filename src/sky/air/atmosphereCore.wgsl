// Lengths are kilometres and radii count from the planet's centre.

struct AtmosphereMedium {
  rayScat: vec3f,
  mieScat: f32,
  extinction: vec3f,
  scattering: vec3f,
}

// What a ray meets per kilometre at a height above the ground.
fn atmosphereMedium(hKm: f32) -> AtmosphereMedium {
  let rayleigh = exp(-hKm / 8.0) * atmosphereParams.rayleighScale;
  let mie = exp(-hKm / 1.2) * atmosphereParams.mieScale;
  let ozone = max(0.0, 1.0 - abs(hKm - 25.0) / 15.0) * atmosphereParams.ozoneScale;
  let rayScat = vec3f(5.802e-3, 13.558e-3, 33.1e-3) * rayleigh;
  let mieScat = 3.996e-3 * mie;
  let absorption = vec3f(0.65e-3, 1.881e-3, 0.085e-3) * ozone;
  return AtmosphereMedium(rayScat, mieScat, rayScat + 4.44e-3 * mie + absorption, rayScat + mieScat);
}

// r² − radius², without the digits that the squares would lose near the ground.
fn atmosphereSquareGap(r: f32, radius: f32) -> f32 {
  return (r - radius) * (r + radius);
}

// Distance to the nearest point of a sphere around the planet's centre that lies ahead; −1 without one.
fn atmosphereRaySphereNearest(ro: vec3f, rd: vec3f, radius: f32) -> f32 {
  let b = dot(ro, rd);
  let discriminant = b * b - atmosphereSquareGap(length(ro), radius);
  if (discriminant < 0.0) {
    return -1.0;
  }
  let root = sqrt(discriminant);
  if (-b - root > 0.0) {
    return -b - root;
  }
  return select(-1.0, root - b, root - b > 0.0);
}

// Rows run over the distance to the horizon, columns over the distance to the top of the atmosphere: both
// spend their texels where the light changes most.
fn atmosphereTransmittanceUV(r: f32, mu: f32) -> vec2f {
  let rho = sqrt(max(atmosphereSquareGap(r, ATMO_RG), 0.0));
  let d = max(0.0, sqrt(max(r * r * (mu * mu - 1.0) + ATMO_RT * ATMO_RT, 0.0)) - r * mu);
  let dMin = ATMO_RT - r;
  let dMax = rho + ATMO_H;
  let size = TRANSMITTANCE_LUT_SIZE;
  return (vec2f((d - dMin) / (dMax - dMin), rho / ATMO_H) + 0.5 / size) * size / (size + 1.0);
}
