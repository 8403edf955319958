// What the instruments show, as light; uv runs from 0 to 1 across a screen or a dial.

const RADAR_RPM = 24.0;
// Width of a screen against its height.
const SCREEN_ASPECT = 0.31 / 0.21;

// The bow is up, and the beam turns clockwise.
fn boatRadar(uv: vec2f) -> vec3f {
  let q = 2.0 * (uv - 0.5) * vec2f(SCREEN_ASPECT, 1.0);
  let r = length(q);
  // Turns since the beam has passed.
  let since = fract(frame.time * RADAR_RPM / 60.0 - atan2(q.x, q.y) / TWO_PI);
  let trail = exp(-5.0 * since);
  let beam = boatInvstep(0.0, 0.01, since);
  let rings = boatInvstep(0.012, 0.03, abs(fract(3.0 * r + 0.5) - 0.5));
  let heading = boatInvstep(0.004, 0.012, abs(q.x)) * step(0.0, q.y);

  let coast = boatFbm(vec3f(2.3 * q + vec2f(1.7, 0.4), 0.5), 3) + 0.35 * q.x;
  let land = boatLstep(0.18, 0.4, coast) * boatLstep(0.3, 0.45, r);
  let cell = floor(7.0 * q);
  let blips = step(0.93, cellHash(cell)) * boatInvstep(0.1, 0.3, length(fract(7.0 * q) - 0.5))
    * boatLstep(0.2, 0.3, r);
  let echoes = sat(land + blips) * (0.75 * trail + 0.25);

  let picture = vec3f(0.0, 0.012, 0.04)
    + vec3f(0.05, 0.22, 0.28) * (0.5 * rings + 0.6 * heading)
    + vec3f(1.0, 0.72, 0.12) * echoes
    + vec3f(0.15, 0.9, 0.35) * (0.8 * beam + 0.08 * trail);
  return 1.3 * (picture * boatInvstep(0.96, 0.99, r) + vec3f(0.01, 0.015, 0.02));
}

fn boatPlotter(uv: vec2f) -> vec3f {
  let q = uv * vec2f(1.35, 1.0);
  let shore = boatFbm(vec3f(2.6 * q + vec2f(3.1, 1.2), 2.2), 4) + 1.1 * (uv.x - 0.62);
  let land = boatLstep(0.0, 0.015, shore);
  let contours = boatInvstep(0.02, 0.05, abs(fract(9.0 * shore) - 0.5)) * (1.0 - land);
  let water = mix(vec3f(0.2, 0.42, 0.78), vec3f(0.62, 0.82, 0.97), boatLstep(-0.25, 0.0, shore));
  let track = boatInvstep(0.003, 0.007, abs(uv.x - 0.5 - 0.25 * (uv.y - 0.5))) * step(0.5, uv.y);
  let boat = boatInvstep(0.012, 0.022, distance(uv, vec2f(0.5)));
  let chart = mix(water, vec3f(0.88, 0.8, 0.55), land) * (1.0 - 0.35 * contours);
  // Its bright chart dims itself in the dusk, or one would see nothing else.
  let brightness = mix(0.3, 0.85, smoothstep(0.02, 0.12, frame.skyIrradiance.g));
  return brightness * (chart + vec3f(0.9, 0.1, 0.8) * track + vec3f(1.0, 0.35, 0.05) * boat);
}

// `x` is the pixel's place across the boat: every gauge reads something else.
fn boatGauge(uv: vec2f, x: f32) -> vec3f {
  let g = 2.0 * (uv - 0.5);
  let r = length(g);
  let angle = atan2(g.x, g.y);
  let ticks = boatInvstep(0.08, 0.15, abs(fract(24.0 * angle / TWO_PI) - 0.5))
    * boatLstep(0.72, 0.76, r) * boatInvstep(0.86, 0.9, r) * boatInvstep(2.3, 2.4, abs(angle));
  // The same all over the dial, or the needle would be bent. A dial's u runs to starboard.
  let middle = x + 0.042 * g.x;
  let reading = 0.06 * sin(0.7 * frame.time + 13.0 * middle) + 3.7 * middle + 0.3;
  let hand = vec2f(sin(reading), cos(reading));
  let along = dot(g, hand);
  let aside = abs(g.x * hand.y - g.y * hand.x);
  let needle = boatInvstep(0.025, 0.045, aside) * step(-0.1, along) * boatInvstep(0.68, 0.72, along);
  let print = vec3f(0.9, 0.95, 1.0) * ticks + vec3f(1.0, 0.45, 0.08) * needle;
  return print * (1.4 * frame.night + 0.25) + 0.004;
}
