// Coverage, brightness / 1.4 and the leaf's random number at a card's coordinate.
fn vegLeafSample(st: vec2f, tile: f32) -> vec4f {
  let row = floor(tile / 2.0);
  let inside = clamp(st, vec2f(0.004), vec2f(0.996));
  let uv = vec2f((tile - 2.0 * row + inside.x) / 2.0, 1.0 - (row + inside.y) / 2.0);
  return textureSample(vegLeafTex, smpAnisoRepeat, uv);
}
