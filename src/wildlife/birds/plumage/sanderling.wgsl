// In winter: pale, with a black shoulder.
fn paintSanderling(b: BirdSpot) -> vec3f {
  const WHITE = pow(vec3f(0.95, 0.95, 0.94), DISPLAY);
  const BLACK = pow(vec3f(0.1), DISPLAY);
  if (b.part == BIRD_LEG || b.part == BIRD_BILL) {
    return pow(vec3f(0.04), DISPLAY);
  }
  let grey = mix(
    pow(vec3f(0.62, 0.62, 0.6), DISPLAY),
    pow(vec3f(0.48, 0.48, 0.47), DISPLAY),
    rise(0.2, 0.7, b.noise),
  );
  if (b.part == BIRD_TAIL) {
    return mix(grey, pow(vec3f(0.2), DISPLAY), fall(0.0, 0.25, abs(b.u - 0.5)));
  }
  if (!isWing(b)) {
    let face = fall(0.08, 0.092, b.at.z);
    return mix(WHITE, grey, rise(-0.05, 0.35, b.normal.y) * max(face, rise(0.2, 0.6, b.normal.y)));
  }
  if (!b.isUpper) {
    return WHITE;
  }
  let bar = rise(0.18, 0.26, b.u) * fall(0.7, 0.78, b.u) * rise(0.42, 0.48, b.v) * fall(0.6, 0.66, b.v);
  let shoulder = rise(0.2, 0.3, b.u) * fall(0.45, 0.55, b.u) * fall(0.1, 0.3, b.v);
  let flight = mix(grey, pow(vec3f(0.12), DISPLAY), rise(0.62, 0.72, b.u));
  return mix(mix(flight, WHITE, bar * (1.0 - b.fold)), BLACK, 0.8 * shoulder);
}
