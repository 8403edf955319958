struct ShoreSample {
  // From the point at sea level; for a fixed place, x and z belong to the water that rests there.
  disp: vec3f,
  nShore: vec3f,
  // Share of the shore's waves here.
  env: f32,
  foam: f32,
  breaking: f32,
  u: f32,
  dir: vec2f,
  exposure: f32,
  // The sheet on the sand: level, cover, thickness, the foam line on its edge.
  swashLevel: f32,
  swashCovered: f32,
  thick: f32,
  swashFoam: f32,
  // How far the sheet reaches up the beach, where the point lies, the edge's speed, the swash phase.
  runup: f32,
  inland: f32,
  dRdt: f32,
  tau: f32,
  // Velocity of the water, and its part along `dir`.
  flow: vec2f,
  flowSpeed: f32,
  // Clear plunging face, relief of the roller.
  face: f32,
  roller: f32,
}

fn _shoreLumps(q1: vec2f, q2: vec2f) -> f32 {
  return 0.7 * perlin2(q1) + 0.3 * perlin2(q2);
}
