// Wetness of the ground, and the foam that lies on it.
fn terrainWetness(xz: vec2f, h: f32, pixel: f32) -> vec2f {
  let s = shoreSimSample(xz);
  // Beyond the simulated beach, a damp band.
  let band = (1.0 - smoothstep(0.0, 0.45, h)) * (1.0 - shoreSimInside(shoreSimUvOf(xz)));
  return vec2f(max(s.y, band), shoreSimSandFoam(xz, s, pixel));
}
