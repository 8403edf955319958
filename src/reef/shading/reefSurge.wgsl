// Horizontal way (m) that the swell has moved the water at a place: three trains, one of them across.
fn reefSurge(xz: vec2f, t: f32) -> vec2f {
  let along = dot(xz, REEF_SWELL_DIR);
  let across = dot(xz, REEF_SWELL_SIDE);
  let a = 0.3 * sin(t * TWO_PI / 8.2 - along * TWO_PI / 70.0 + 1.5 * sin(0.021 * across));
  let b = 0.1 * sin(t * TWO_PI / 5.3 - along * TWO_PI / 34.0 + 0.09 * across);
  let c = 0.07 * sin(t * TWO_PI / 11.7 + across * TWO_PI / 45.0);
  return REEF_SWELL_DIR * (a + b) + REEF_SWELL_SIDE * c;
}
