// Knotted netting, four meshes each way, its twines along both diagonals.

const VLG_TWINE: f32 = 0.055;

fn vlgTwine(distance: f32, along: f32) -> f32 {
  let x = distance / VLG_TWINE;
  return sqrt(max(1.0 - x * x, 0.0)) * (0.25 * abs(fract(14.0 * along) - 0.5) + 0.8);
}

fn vlgNetH(q: vec2f) -> f32 {
  let a = 4.0 * (q.x + q.y);
  let b = 4.0 * (q.x - q.y);
  let da = 0.5 - abs(fract(a) - 0.5);
  let db = 0.5 - abs(fract(b) - 0.5);
  let k = length(vec2f(da, db)) / 0.1;
  let knot = 1.35 * sqrt(max(1.0 - k * k, 0.0));
  return max(knot, max(vlgTwine(da, b), vlgTwine(db, a)));
}

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let q = vec2f(X, Y);
  let e = 1.0 / 256.0;
  let dx = vlgNetH(q + vec2f(e, 0.0)) - vlgNetH(q - vec2f(e, 0.0));
  let dy = vlgNetH(q + vec2f(0.0, e)) - vlgNetH(q - vec2f(0.0, e));
  let n = normalize(vec3f(vec2f(dx, dy) * (-0.012 / (2.0 * e)), 1.0));
  let h = vlgNetH(q);
  return VlgOut(vec4f(0.0), vec4f(smoothstep(0.0, 0.18, h), 0.45 + 0.55 * min(h, 1.0), n.xy * 0.5 + 0.5));
}
