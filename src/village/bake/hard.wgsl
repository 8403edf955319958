// Wear of metal fittings, 1 m by 1 m: rust, scratches, pits and grime.

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let spotCell = vlgPw(X, Y, 16.0, 16.0, 403.0, 1.0);
  let spots = select(0.0, 1.0 - smoothstep(0.1, 0.38, spotCell.x), spotCell.z >= 0.5);
  let rust = saturate(0.8 * vlgN01(vlgPf(X, Y, 4.0, 4.0, 5, 401.0, 0.5)) + 0.35 * spots - 0.08);

  let scratched = smoothstep(0.2, 0.6, vlgN01(vlgPf(X, Y, 3.0, 3.0, 2, 413.0, 0.5)));
  let along = 1.0 - smoothstep(0.008, 0.03, abs(vlgPn(X, Y, 3.0, 90.0, 405.0)));
  let across = 1.0 - smoothstep(0.008, 0.03, abs(vlgPn(X, Y, 90.0, 3.0, 407.0)));
  let scratch = max(along, across) * scratched;

  let grime = vlgN01(vlgPf(X, Y, 3.0, 3.0, 3, 409.0, 0.5));
  let pitCell = vlgPw(X, Y, 90.0, 90.0, 411.0, 1.0);
  let pit = (1.0 - smoothstep(0.1, 0.28, pitCell.x)) * smoothstep(0.4, 0.8, rust);
  let bump = 0.04 * rust * vlgPn(X, Y, 40.0, 40.0, 415.0);
  let height = 0.5 - 0.3 * pit - 0.12 * scratch + bump;
  let roughness = saturate(0.5 + 0.3 * rust - 0.25 * scratch + 0.08 * grime);
  return VlgOut(vec4f(height, roughness, 1.0 - 0.5 * pit, 0.0), vec4f(rust, scratch, grime, 0.0));
}
