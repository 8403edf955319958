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

// Bark with moss, most of it low on the trunk; `up` is the height fraction.
fn vegLimbAlbedo(st: vec2f, up: f32, seed: f32) -> vec3f {
  let coarse = vegNoise(vec2f(6.0 * st.x, 0.7 * st.y));
  let fine = vegNoise(vec2f(30.0 * st.x, 2.5 * st.y + 40.0 * seed));
  let damp = vegNoise(vec2f(9.0 * st.x, 1.3 * st.y + 11.0 * seed)) + 0.6 * (0.35 - up);
  let moss = mix(CANOPY_moss, CANOPY_mossPale, coarse);
  return mix(vegBarkColor(fine, coarse), moss, 0.7 * smoothstep(0.45, 0.7, damp));
}
