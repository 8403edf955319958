// How much darker than a tuft's topmost leaf the lowest one is.
const TUFT_SHADE = 0.45;

// Brightness of a leaf at a point p from its foot, 0 beside it. `cell` is the leaf's own random number.
fn _leafBrightness(p: vec2f, way: vec2f, width: f32, cell: f32) -> f32 {
  let x = dot(p, way) / dot(way, way);
  let y = (p.y * way.x - p.x * way.y) / dot(way, way);
  if (x <= 0.0 || x >= 1.0) { return 0.0; }
  // Widest before its middle, with a short stalk and a pointed tip.
  let outline = width * pow(sin(PI * pow(x, 0.75)), 0.85);
  if (abs(y) > max(outline, 0.012)) { return 0.0; }
  let midrib = 1.0 - smoothstep(0.0, 0.03, abs(y));
  // Folded along the midrib, one half catches more light.
  return (0.9 + 0.2 * cell) * select(0.93, 1.07, y > 0.0) * (1.0 + 0.12 * midrib);
}

// Four tiles of leafy tufts, four samples to a pixel.
fn fragment(in: FSIn) -> vec4f {
  let square = vec2f(in.uv.x, 1.0 - in.uv.y) * 2.0;
  let column = floor(square);
  let st = fract(square);
  let tuft = LEAF_TUFTS[u32(column.x + 2.0 * column.y)];
  var free = vec4<bool>(true);
  var covered = 0.0;
  var bright = 0.0;
  var cells = 0.0;
  for (var i = 0u; i < tuft.count && any(free); i++) {
    let leaf = tufts.leaves[tuft.first + i];
    let p = st - leaf.xy;
    let toMiddle = p - 0.5 * leaf.zw;
    if (dot(toMiddle, toMiddle) > 0.3 * dot(leaf.zw, leaf.zw)) { continue; }
    let cell = vegHash12(100.0 * leaf.xw);
    let shade = 1.0 - TUFT_SHADE * f32(i) / f32(tuft.count);
    for (var k = 0u; k < 4u; k++) {
      let shift = vec2f(f32(k % 2u) - 0.5, f32(k / 2u) - 0.5) * 0.5 * LEAF_TILE_TEXEL;
      let light = _leafBrightness(p + shift, leaf.zw, tuft.width, cell);
      if (!free[k] || light <= 0.0) { continue; }
      free[k] = false;
      covered += 0.25;
      bright += 0.25 * light * shade;
      cells += 0.25 * cell;
    }
  }
  let share = max(covered, 0.001);
  return vec4f(covered, bright / share / 1.4, cells / share, 1.0);
}
