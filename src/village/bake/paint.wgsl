// The relief of a brushed paint film, crazed in patches, 1 m by 0.5 m.

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let strokes = 0.25 * vlgPn(X, Y, 4.0, 60.0, 701.0) + 0.12 * vlgPn(X, Y, 16.0, 160.0, 703.0)
    + 0.2 * vlgPn(X, Y, 2.0, 12.0, 704.0);
  let cell = vlgPw(X, Y, 34.0, 40.0, 705.0, 1.0);
  let patches = smoothstep(0.62, 0.85, vlgN01(vlgPf(X, Y, 3.0, 2.0, 3, 707.0, 0.5)));
  let craze = (1.0 - smoothstep(0.015, 0.04, cell.y - cell.x)) * patches;
  let height = 0.5 + strokes - 0.12 * craze;
  let roughness = saturate(0.5 + 0.35 * strokes + 0.15 * craze);
  return VlgOut(vec4f(height, roughness, 1.0 - 0.18 * craze, 0.0), vec4f(0.0));
}
