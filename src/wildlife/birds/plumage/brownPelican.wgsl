// A pale head; the hind neck turns chestnut in the breeding season.
fn paintPelican(b: BirdSpot) -> vec3f {
  const DARK = pow(vec3f(0.2, 0.19, 0.18), DISPLAY);
  if (b.part == BIRD_LEG) {
    return pow(vec3f(0.12), DISPLAY);
  }
  if (b.part == BIRD_BILL) {
    let horn = mix(pow(vec3f(0.58, 0.54, 0.5), DISPLAY), pow(vec3f(0.75, 0.55, 0.45), DISPLAY), rise(0.6, 1.0, b.u));
    let pouch = rise(0.3, 0.38, b.v) * fall(0.62, 0.7, b.v);
    return mix(horn, pow(vec3f(0.22, 0.21, 0.2), DISPLAY), pouch);
  }
  if (b.part == BIRD_TAIL) {
    return DARK;
  }
  if (!isWing(b)) {
    return paintPelicanBody(b);
  }
  if (b.isUpper) {
    let coverts = mix(
      pow(vec3f(0.56, 0.55, 0.51), DISPLAY),
      pow(vec3f(0.72, 0.71, 0.67), DISPLAY),
      0.6 * (0.5 * b.noise + 0.5),
    );
    let flight = max(rise(0.52, 0.6, b.u), rise(0.45, 0.62, b.v) * (1.0 - b.fold));
    return mix(coverts, pow(vec3f(0.1, 0.09, 0.085), DISPLAY), flight);
  }
  let stripe = rise(0.2, 0.35, b.v) * fall(0.4, 0.6, b.v) * fall(0.3, 0.6, b.u);
  return mix(DARK, pow(vec3f(0.45, 0.44, 0.42), DISPLAY), stripe);
}

fn paintPelicanBody(b: BirdSpot) -> vec3f {
  let back = mix(
    pow(vec3f(0.44, 0.42, 0.38), DISPLAY),
    pow(vec3f(0.68, 0.67, 0.63), DISPLAY),
    rise(0.0, 0.6, b.noise) * rise(0.0, 0.6, b.normal.y),
  );
  let trunk = mix(pow(vec3f(0.24, 0.22, 0.2), DISPLAY), back, rise(-0.35, 0.25, b.normal.y));
  let crown = rise(0.27, 0.3, b.at.z) * rise(0.13, 0.15, b.at.y);
  let head = mix(pow(vec3f(0.92, 0.9, 0.82), DISPLAY), pow(vec3f(0.95, 0.86, 0.55), DISPLAY), crown);
  let hindNeck = pow(select(vec3f(0.9, 0.88, 0.82), vec3f(0.28, 0.14, 0.09), b.seed < 0.4), DISPLAY);
  let neck = mix(hindNeck, head, rise(0.2, 0.235, b.at.z));
  return mix(trunk, mix(neck, head, rise(0.22, 0.25, b.at.z)), rise(0.12, 0.17, b.at.z));
}
