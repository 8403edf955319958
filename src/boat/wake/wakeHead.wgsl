// Depth of the hull as she lies now.
fn wakeImmersionAt(b: vec2f) -> f32 {
  let depth = wakeHullDepth(b);
  return max(depth + wk.trim.x + dot(wk.trim.yz, b), 0.0) * smoothstep(0.0, 0.04, depth);
}

// How hard the hull presses on the water, in metres of water: x by her weight alone, y as she moves.
fn wakeHeadAt(b: vec2f) -> vec2f {
  if (abs(b.x) >= WAKE_HULL_X1 || b.y > WAKE_HULL_Z1 + 0.7) {
    return vec2f(0.0);
  }
  let still = wakeImmersionAt(b);
  let ahead = wakeImmersionAt(b + vec2f(0.0, 0.7));
  let behind = wakeImmersionAt(b - vec2f(0.0, 0.7));
  let rise = max((behind - ahead) / 1.4, 0.0);
  // The water closes only some way behind the transom.
  let astern = WAKE_Z_AFT - b.y;
  let hollow = wakeImmersionAt(vec2f(b.x, WAKE_Z_AFT + 0.25))
    * exp(-max(astern, 0.0) / wk.hollow) * smoothstep(-0.3, 0.3, astern);
  return vec2f(still, (max(still, hollow * wk.hollowK) + rise * wk.dyn) * wk.source);
}
