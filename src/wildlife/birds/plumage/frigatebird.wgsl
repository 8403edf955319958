// Males are black with a red throat, females have a white breast, and the young a white head too.
fn paintFrigate(b: BirdSpot) -> vec3f {
  const BLACK = pow(vec3f(0.035, 0.035, 0.04), DISPLAY);
  let isFemale = b.seed < 0.45;
  let isYoung = b.seed > 0.85;
  if (b.part == BIRD_LEG) {
    return pow(vec3f(0.35, 0.28, 0.28), DISPLAY);
  }
  if (b.part == BIRD_BILL) {
    return pow(vec3f(0.5, 0.52, 0.56), DISPLAY);
  }
  if (b.part == BIRD_TAIL || (isWing(b) && !b.isUpper)) {
    return BLACK;
  }
  if (isWing(b)) {
    let bar = rise(0.08, 0.14, b.u) * fall(0.38, 0.45, b.u) * rise(0.12, 0.22, b.v) * fall(0.4, 0.5, b.v);
    return mix(BLACK, pow(vec3f(0.32, 0.25, 0.18), DISPLAY), bar * select(0.4, 1.0, isFemale || isYoung));
  }
  let head = rise(0.13, 0.16, b.at.z);
  if (!isFemale && !isYoung) {
    return mix(BLACK, pow(vec3f(0.55, 0.06, 0.05), DISPLAY), head * fall(-0.5, 0.0, b.normal.y));
  }
  let breast = fall(-0.3, 0.2, b.normal.y) * rise(-0.06, 0.0, b.at.z) * fall(0.1, 0.14, b.at.z);
  return mix(BLACK, pow(vec3f(0.9, 0.9, 0.88), DISPLAY), max(breast, select(0.0, head, isYoung)));
}
