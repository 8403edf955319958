fn _shrubLeafDetail(c: vec3f, cell: f32, species: f32) -> vec3f {
  if (species == 0.0) { return mix(c, CANOPY_leafRed, 0.55 * smoothstep(0.86, 0.98, cell)); }
  if (species == 1.0) {
    let tint = select(CANOPY_leafRed, CANOPY_leafYellow, fract(7.3 * cell) > 0.5);
    return mix(c, tint, 0.55 * smoothstep(0.72, 0.9, cell));
  }
  return select(c, CANOPY_hibiscusFlower, cell > 0.92);
}

fn vegLeafAlbedo(leaf: vec4f, cr: f32, seed: f32, isShrub: bool) -> vec3f {
  let cell = leaf.z;
  var c = vegCanopyLeafColor(seed, cr, isShrub) * 1.4 * leaf.y;
  if (isShrub) {
    c = _shrubLeafDetail(c, cell, vegShrubSpecies(seed));
  } else {
    let fate = fract(3.7 * cell);
    if (fate >= 0.984) { c = mix(c, select(CANOPY_treeYellow, CANOPY_treeRed, fate >= 0.992), 0.6); }
  }
  return c;
}

// Height of the bark's plates over the fissures between them, which run along the trunk: 0 to 1.
fn vegBarkPlates(st: vec2f, seed: f32) -> f32 {
  let bend = 1.5 * vegNoise(vec2f(5.0 * st.x, 1.6 * st.y + 17.0 * seed));
  let plates = vegNoise(vec2f(36.0 * st.x + bend, 3.5 * st.y + 40.0 * seed));
  let flakes = vegNoise(vec2f(70.0 * st.x + 14.0 * st.y, 22.0 * st.y - 24.0 * st.x + 40.0 * seed));
  return smoothstep(0.15, 0.45, plates) * (0.6 + 0.4 * flakes);
}

// Bark with moss, most of it low on the trunk; `up` is the height fraction. Its plates are seen from `near`, 0 to 1.
fn vegLimbAlbedo(st: vec2f, up: f32, seed: f32, near: f32) -> vec3f {
  let coarse = vegNoise(vec2f(6.0 * st.x, 0.7 * st.y));
  let fine = mix(0.7, vegBarkPlates(st, seed), near);
  let damp = vegNoise(vec2f(9.0 * st.x, 1.3 * st.y + 11.0 * seed)) + 0.6 * (0.35 - up);
  let moss = mix(CANOPY_moss, CANOPY_mossPale, coarse);
  return mix(vegBarkColor(fine, coarse), moss, 0.6 * smoothstep(0.55, 0.8, damp)) * (0.4 + 0.75 * fine);
}
