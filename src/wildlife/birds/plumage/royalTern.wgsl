// A black crest behind a white forehead.
fn paintTern(b: BirdSpot) -> vec3f {
  const WHITE = pow(vec3f(0.95, 0.95, 0.94), DISPLAY);
  const GREY = pow(vec3f(0.74, 0.77, 0.8), DISPLAY);
  if (b.part == BIRD_LEG) {
    return pow(vec3f(0.05), DISPLAY);
  }
  if (b.part == BIRD_BILL) {
    return pow(vec3f(0.95, 0.45, 0.1), DISPLAY);
  }
  if (b.part == BIRD_TAIL) {
    return mix(WHITE, GREY, 0.3);
  }
  if (!isWing(b)) {
    let mantle = rise(0.15, 0.5, b.normal.y) * rise(-0.095, -0.07, b.at.z) * fall(0.075, 0.1, b.at.z);
    let cap = rise(0.108, 0.12, b.at.z) * fall(0.145, 0.158, b.at.z) * rise(0.028, 0.033, b.at.y);
    return mix(mix(WHITE, GREY, mantle), pow(vec3f(0.04, 0.04, 0.045), DISPLAY), cap);
  }
  if (b.isUpper) {
    let wedge = rise(0.66, 0.8, b.u) * (0.5 + 0.5 * fall(0.0, 0.2, b.v));
    return mix(GREY, pow(vec3f(0.32, 0.33, 0.35), DISPLAY), wedge);
  }
  return mix(WHITE, pow(vec3f(0.55, 0.56, 0.58), DISPLAY), rise(0.82, 0.95, b.u) * rise(0.4, 1.0, b.v));
}
