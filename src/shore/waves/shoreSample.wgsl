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

// By how many metres the end of the white water lies farther along the crest than it would without tatters.
fn _shoreTatters(along: f32, across: f32, m: f32) -> f32 {
  return 3.0 * perlin2(vec2f(0.33 * along, 0.9 * across + 7.3 * m)) +
    2.0 * perlin2(vec2f(1.1 * along, 2.1 * across + 3.1 * m));
}

// The white water is thick here and thin there along the crest, and near the sand it falls apart.
fn _shoreClumps(along: f32, across: f32, m: f32, depth: f32) -> f32 {
  let thick = smoothstep(-0.5, 0.45, perlin2(vec2f(0.06 * along + 0.05 * frame.time, 2.9 * m + 0.4)));
  let rags = smoothstep(-0.3, 0.25, perlin2(vec2f(0.21 * along, 0.3 * across + 1.7 * m)));
  return mix(0.55, 1.0, thick) * mix(rags, 1.0, smoothstep(0.1, 0.55, depth));
}
