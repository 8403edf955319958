// How much is left of the blades of a tier at distance d; the last tier ends at the blade's own distance.
fn vegGrassTierFade(tier: f32, d: f32, cut: f32) -> f32 {
  if (tier > 1.5) { return 1.0 - smoothstep(11.0, 17.0, d); }
  if (tier > 0.5) { return 1.0 - smoothstep(36.0, 45.0, d); }
  return 1.0 - smoothstep(cut - 5.0, cut, d);
}

// The blades that are left grow wider, so that the meadow stays as dense: of a clump's seven blades
// three belong to the highest tier.
fn vegGrassWidening(d: f32) -> f32 {
  return 7.0 / (3.0 * vegGrassTierFade(2.0, d, 0.0) + 2.0 * vegGrassTierFade(1.0, d, 0.0) + 2.0);
}

// Dune grass, meadow grass, oats, creepers.
fn grassMaskAt(xz: vec2f) -> vec4f {
  return textureSampleLevel(grassMask, smpLinearClamp, (xz - GRASS_ORIGIN) / GRASS_SIZE, 0.0);
}

// The same height as on the CPU.
fn grassGroundAt(xz: vec2f) -> f32 {
  let f = (xz - GRASS_ORIGIN) / GRASS_SIZE * GRASS_RES - 0.5;
  let texel = clamp(floor(f), vec2f(0.0), vec2f(GRASS_RES - 2.0));
  let t = f - texel;
  let i = vec2i(texel);
  let near = mix(textureLoad(grassHeights, i, 0).r, textureLoad(grassHeights, i + vec2i(1, 0), 0).r, t.x);
  let far =
    mix(textureLoad(grassHeights, i + vec2i(0, 1), 0).r, textureLoad(grassHeights, i + vec2i(1, 1), 0).r, t.x);
  return mix(near, far, t.y);
}

// The tone of the ground's meadow at the same place.
fn grassToneAt(xz: vec2f) -> MeadowTone {
  let mA = textureSampleLevel(vegDetail, smpLinearRepeat, grassMacroA(xz), 0.0).a;
  let mB = textureSampleLevel(vegDetail, smpLinearRepeat, grassMacroB(xz), 0.0).a;
  return terrainMeadowTone(mA, mB, 0.0, 0.0, 0.0, false);
}

fn grassTurn(p: vec3f, turn: vec2f) -> vec3f {
  return vec3f(p.x * turn.x - p.z * turn.y, p.y, p.x * turn.y + p.z * turn.x);
}
