// Half of them wear the black hood of summer.
fn paintGull(b: BirdSpot) -> vec3f {
  const WHITE = pow(vec3f(0.93, 0.93, 0.92), DISPLAY);
  const SLATE = pow(vec3f(0.38, 0.4, 0.43), DISPLAY);
  const BLACK = pow(vec3f(0.05, 0.05, 0.055), DISPLAY);
  let isHooded = b.seed < 0.5;
  if (b.part == BIRD_LEG) {
    return pow(vec3f(0.16, 0.07, 0.07), DISPLAY);
  }
  if (b.part == BIRD_BILL) {
    return pow(select(vec3f(0.12, 0.08, 0.08), vec3f(0.42, 0.07, 0.07), isHooded), DISPLAY);
  }
  if (b.part == BIRD_TAIL) {
    return WHITE;
  }
  if (!isWing(b)) {
    // Folded wings hide the white rump.
    let rump = rise(-0.1, -0.07, b.at.z + 0.06 * b.fold);
    let mantle = rise(0.1, 0.45, b.normal.y) * rump * fall(0.075, 0.1, b.at.z);
    let feathers = mix(WHITE, SLATE, mantle);
    if (isHooded) {
      // White arcs over and under the eye.
      let fromEye = b.at.zy - vec2f(0.142, 0.034);
      let r = length(fromEye);
      let arcs = fall(0.0046, 0.0056, r) * rise(0.4, 0.7, abs(fromEye.y) / max(r, 1e-4));
      return mix(feathers, BLACK, rise(0.1, 0.115, b.at.z) * (1.0 - arcs));
    }
    return mix(feathers, pow(vec3f(0.45, 0.45, 0.47), DISPLAY), 0.45 * fall(0.004, 0.012, besideBird(b, 0.126, 0.03)));
  }
  if (b.isUpper) {
    let tip = rise(0.68, 0.76, b.u);
    let edge = rise(0.9, 0.97, b.v) * (1.0 - tip) * (1.0 - b.fold);
    return mix(mix(SLATE, WHITE, edge), BLACK, tip);
  }
  let shade = mix(WHITE, pow(vec3f(0.72, 0.73, 0.75), DISPLAY), 0.6 * rise(0.3, 0.9, b.u));
  return mix(shade, BLACK, rise(0.78, 0.9, b.u));
}
