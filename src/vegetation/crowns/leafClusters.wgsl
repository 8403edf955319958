// Four tiles of leaf whorls in two layers, four samples to a pixel.
fn fragment(in: FSIn) -> vec4f {
  let st = vec2f(in.uv.x, 1.0 - in.uv.y) * 2.0;
  let column = floor(st);
  let tile = LEAF_TILES[u32(column.x + 2.0 * column.y)];
  var covered = 0.0;
  var bright = 0.0;
  var cell = 0.0;
  for (var k = 0u; k < 4u; k++) {
    let shift = vec2f(f32(k % 2u) - 0.5, f32(k / 2u) - 0.5) * 0.5 * LEAF_TILE_TEXEL;
    let q = fract(st) + shift;
    let upper = vegRosette(q, tile.x, tile.y, tile.z, 0.0);
    let lower = vegRosette(q + 0.5 / tile.x, tile.x, tile.y, tile.z, 2.1);
    if (upper.d <= 0.0 && lower.d <= 0.0) { continue; }
    covered += 0.25;
    bright += 0.25 * select(lower.bright, upper.bright, upper.d > 0.0);
    cell += 0.25 * select(lower.cell, upper.cell, upper.d > 0.0);
  }
  let share = max(covered, 0.001);
  return vec4f(covered, bright / share / 1.4, cell / share, 1.0);
}
