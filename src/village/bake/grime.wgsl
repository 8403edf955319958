// Four masks of dirt: streaks that run along Y, salt, mildew, and a broad variation.

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let runs = smoothstep(0.55, 0.9, vlgN01(vlgPn(X, Y, 26.0, 2.0, 601.0)))
    * smoothstep(0.35, 0.7, vlgN01(vlgPf(X, Y, 4.0, 3.0, 2, 603.0, 0.5)));
  let drips = 0.5 * smoothstep(0.6, 0.95, vlgN01(vlgPn(X, Y, 70.0, 4.0, 604.0)));
  let salt = smoothstep(0.52, 0.8, vlgN01(vlgPf(X, Y, 4.0, 4.0, 5, 605.0, 0.5)))
    * (0.5 * vlgN01(vlgPn(X, Y, 120.0, 120.0, 607.0)) + 0.5);
  let spots = 1.0 - smoothstep(0.05, 0.22, vlgPw(X, Y, 60.0, 60.0, 609.0, 1.0).x);
  let mildew = select(0.0, spots, vlgN01(vlgPf(X, Y, 3.0, 3.0, 3, 611.0, 0.5)) >= 0.6);
  let broad = vlgN01(vlgPf(X, Y, 2.0, 2.0, 3, 613.0, 0.5));
  return VlgOut(vec4f(0.0), vec4f(saturate(runs + drips), salt, mildew, broad));
}
