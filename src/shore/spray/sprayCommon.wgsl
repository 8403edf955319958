fn sprayHash(seed: u32) -> f32 {
  return u32ToUnit(pcg(seed));
}

fn sprayByKind(kind: f32, droplet: f32, mist: f32, ligament: f32, spray: f32, sheet: f32) -> f32 {
  if (kind < 0.5) {
    return droplet;
  }
  if (kind < 1.5) {
    return mist;
  }
  if (kind < 2.5) {
    return ligament;
  }
  return select(sheet, spray, kind < 3.5);
}

// Henyey–Greenstein phase function, per steradian.
fn sprayPhaseHG(cosT: f32, g: f32) -> f32 {
  return (1.0 - g * g) / (4.0 * PI) / pow(max(1.0 + g * g - 2.0 * g * cosT, 0.0001), 1.5);
}
