// The thin sheet in which a wave runs up the sand and drains back. Distances are metres up the beach face.

struct ShoreRunup {
  // Time since the latest wave reached the shoreline, in periods.
  tau: f32,
  // How far the sheet reaches now.
  Rt: f32,
  // Where the point itself lies.
  inland: f32,
  // The farthest that this wave gets.
  RhMax: f32,
  // Progress of the uprush and of the backwash.
  su: f32,
  sb: f32,
  isUp: bool,
}

fn shoreSwashRunup(sh: vec4f, along: f32, groundH: f32) -> ShoreRunup {
  let ss = (frame.time - sh.w) / shoreP.period + shoreWobble(along);
  let m = floor(ss);
  var r: ShoreRunup;
  r.tau = ss - m;
  r.inland = max(groundH - frame.seaLevel, 0.0) / SHORE_BEACH_SLOPE;
  // About the wave's height, laid on the slope.
  let A = shoreWaveAmp(m, along);
  r.RhMax = 2.1 * A * shoreP.runup * sat(1.4 * length(sh.yz)) / SHORE_BEACH_SLOPE;
  r.su = sat(r.tau / SHORE_SWASH_UP);
  r.sb = sat((r.tau - SHORE_SWASH_UP) / SHORE_SWASH_DOWN);
  r.isUp = r.tau < SHORE_SWASH_UP;
  let reached = select(1.0 - pow(r.sb, 1.6), 1.0 - pow(1.0 - r.su, 1.5), r.isUp);
  let Rh = reached * r.RhMax - 0.3;
  let lobes = 0.5 * sin(0.61 * along + 2.3 * m) +
    0.3 * sin(1.73 * along + 5.1 * m) +
    0.2 * sin(4.3 * along + 1.7 * m);
  // The waterline stays wet between the waves.
  r.Rt = max(Rh + lobes * (0.07 * max(Rh, 0.0) + 0.35), 0.35) * shoreP.enabled;
  return r;
}

// For a film of t metres at p: its thickness cut off at the sheet's front, the distance to the front, tau and the
// run-up. Away from the sheet, t and a far front.
fn shoreSwashEdge(p: vec2f, t: f32) -> vec4f {
  let away = vec4f(t, 1000.0, 0.0, 0.0);
  if (t >= 0.3) {
    return away;
  }
  let above = terrainHeightAt(p) - frame.seaLevel;
  let w = smoothstep(-0.8, -0.4, above) * (1.0 - smoothstep(0.15, 0.3, t));
  if (w <= 0.0) {
    return away;
  }
  let ph = shorePhaseAt(p);
  let r = shoreSwashRunup(ph.sh, ph.along, above + frame.seaLevel);
  let front = r.Rt - r.inland;
  return vec4f(mix(t, min(t, 0.08 * front), w), front / max(w, 0.001), r.tau, r.Rt * w);
}

fn shoreSwashClip(p: vec2f, t: f32) -> f32 {
  return shoreSwashEdge(p, t).x;
}
