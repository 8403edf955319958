// Antennas and cloth move in the boat's frame.

// `height` runs from 0 at the whip's base to 1 at its tip.
fn boatWhipSway(rest: vec3f, height: f32) -> vec3f {
  let phase = 3.1 * rest.x + 1.7 * rest.z;
  let swing = vec3f(sin(1.9 * frame.time + phase), 0.0, 0.6 * sin(1.37 * frame.time + 1.3 * phase));
  return swing * 0.12 * height * height * (0.06 * frame.windSpeed + 0.5);
}

// At rest the cloth hangs aft of its staff. It streams along `dir`, and droops the more the weaker the wind is.
fn boatEnsignPosition(rest: vec3f, toFly: f32, pivot: vec3f, dir: vec3f, wind: f32) -> vec3f {
  let along = max(pivot.z - rest.z, 0.0);
  let droop = (1.0 - wind) * 1.15 * (0.5 * toFly + 0.5);
  let wave = sin(9.0 * toFly - frame.time * (9.0 * wind + 4.0) + 4.0 * rest.y);
  let flutter = wave * toFly * (0.05 * wind + 0.015);
  return vec3f(pivot.x, rest.y - along * sin(droop), pivot.z)
    + dir * along * cos(droop)
    + vec3f(dir.z, 0.0, -dir.x) * flutter;
}
