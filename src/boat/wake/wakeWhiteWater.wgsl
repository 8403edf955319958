// Foam, turbulence and bubbles. They stay where they were laid in the water, spread and fade; how fast varies
// with noise that lies still, so that the track tears into streaks and patches.

// Less than this is nothing: what spreads would else never end.
const WAKE_TRACE = 1e-6;

struct WakePlace {
  p: vec2f,
  // In the boat's frame.
  b: vec2f,
  depth: f32,
  wet: f32,
  height: f32,
  slope: f32,
  // As `wakeHeadAt` returns it.
  head: vec2f,
}

// Values of a cell and of its four neighbours.
struct WakeStar {
  here: vec4f,
  west: vec4f,
  east: vec4f,
  north: vec4f,
  south: vec4f,
}

struct WakeWhite {
  foam: f32,
  turbulence: f32,
  aeration: f32,
  // Upward push of eddies that reach the surface.
  boil: f32,
}

fn wakeLaplacian(s: WakeStar) -> vec4f {
  return s.west + s.east + s.north + s.south - 4.0 * s.here;
}

// 1 up to `inner` metres beside the keel's line, 0 from `outer` on.
fn wakeBand(x: f32, inner: f32, outer: f32) -> f32 {
  return 1.0 - smoothstep(inner, outer, abs(x));
}

// Foam, turbulence and bubbles that the propeller's race makes in a second.
fn wakeRace(at: WakePlace, blotch: f32) -> vec3f {
  let behind = WAKE_Z_AFT - at.b.y;
  let width = max(behind, 0.0) * 0.1 + wk.washW;
  if (wk.wash <= 0.0 || behind < -0.6 || behind > 9.0 || abs(at.b.x) > 1.6 * width) {
    return vec3f(0.0);
  }
  let time = frame.time;
  let strength = smoothstep(-0.6, 0.3, behind) * wk.wash * (wk.speed + 1.5);
  let foamy = strength * (1.0 - smoothstep(1.5, 7.0, behind)) * wakeBand(at.b.x, 0.3 * width, width);
  let streak = wakeNoise(vec2f(1.7 * at.b.x, 0.9 * time));
  let race = 0.9 * (1.0 - smoothstep(0.0, 7.0, behind));

  // Long streaks along her course.
  let along = dot(at.p, wk.boatRot.yx);
  let across = at.p.x * wk.boatRot.x - at.p.y * wk.boatRot.y;
  let streaks = 0.7 * wakeNoise(vec2f(0.12 * along, 0.9 * across))
    + 0.3 * wakeNoise(vec2f(0.3 * along, 1.9 * across) + 5.3);
  let mottle = clamp(3.2 * (streaks - 0.5), -0.85, 0.85) + 1.0;
  let torn = mix(mottle, 1.0, 0.7 * (1.0 - smoothstep(0.0, 3.0, behind)));
  let foam = foamy * (0.6 * streak * blotch + race + 0.08) * torn;

  let edge = width * (0.8 * wakeNoise(0.22 * at.p + 0.05 * time) + 0.8);
  let bubbles = strength * (1.0 - smoothstep(2.0, 9.0, behind)) * wakeBand(at.b.x, 0.2 * edge, edge)
    * (1.2 * race + 0.15) * (1.3 * blotch + 0.5 * streak + 0.1) * 0.55 * mottle * mottle;
  return vec3f(foam, 0.5 * foamy, bubbles);
}

// Spray of the bow that falls back beside the hull.
fn wakeBowSpray(at: WakePlace) -> f32 {
  if (wk.bow <= 0.0 || abs(at.b.x) > WAKE_HULL_X1 + 0.9 || at.b.y < -0.5 || at.b.y > 4.2) {
    return 0.0;
  }
  let beside = (1.0 - smoothstep(0.0, 0.03, at.head.x))
    * smoothstep(0.0, 0.03, wakeImmersionAt(vec2f(max(abs(at.b.x) - 0.9, 0.0), at.b.y)));
  let along = smoothstep(-0.5, 1.2, at.b.y) * (1.0 - smoothstep(3.2, 4.2, at.b.y));
  let bursts = 1.4 * wakeNoise(vec2f(1.5 * at.b.y, 3.0 * frame.time)) + 0.1;
  return beside * along * wk.bow * (wk.speed + 1.0) * bursts * 0.35;
}

fn wakeEddy(p: vec2f, turbulence: f32) -> f32 {
  let drift = vec2f(0.5, -0.35) * frame.time;
  return (wakeNoise(0.45 * p + drift) - 0.5) * min(turbulence, 1.5);
}

// What rises here sinks beside it: the sum over all cells is zero.
fn wakeBoil(p: vec2f, s: WakeStar) -> f32 {
  if (s.here.w + s.west.w + s.east.w + s.north.w + s.south.w <= 0.02) {
    return 0.0;
  }
  let x = vec2f(WAKE_CELL, 0.0);
  let around = wakeEddy(p - x, s.west.w) + wakeEddy(p + x, s.east.w)
    + wakeEddy(p - x.yx, s.north.w) + wakeEddy(p + x.yx, s.south.w);
  return around - 4.0 * wakeEddy(p, s.here.w);
}

// `bubbles` is the aeration here, and how much more of it surrounds the cell.
fn wakeWhiteWater(at: WakePlace, s: WakeStar, bubbles: vec2f) -> WakeWhite {
  let turbulence = s.here.w;
  let dt = wk.dt;
  // Steep crests, but not the steep trough that the hull presses.
  let breaking = sat((at.slope - 0.2) / 0.2) * (1.0 - smoothstep(0.0, 0.03, at.head.y));
  let surf = sat((at.height - 0.42 * at.depth) / max(0.3 * at.depth, 0.03)) * at.wet;
  let blotch = wakeNoise(0.45 * at.p + 0.13 * frame.time);
  let race = wakeRace(at, blotch);
  let bow = wakeBowSpray(at);

  let area = WAKE_CELL * WAKE_CELL;
  let spread = min(dt * (0.3 * turbulence + 0.04), 0.03) / area;
  let foam = max(s.here.z + wakeLaplacian(s).z * spread, 0.0);
  let mixing = min((0.35 * turbulence + 0.07) * dt / area, 0.2);
  let aeration = max(bubbles.x + bubbles.y * mixing, 0.0);
  let foamGain = (race.x + bow + 3.0 * breaking + 4.0 * surf) * wk.foamGain;
  let bubbleGain = (race.z + 0.6 * bow + 1.5 * breaking + 2.0 * surf) * wk.aerGain;

  var white: WakeWhite;
  white.boil = wakeBoil(at.p, s);
  white.turbulence = turbulence * exp(-dt / 6.0) + (race.y + 4.0 * breaking + 6.0 * surf) * dt;
  if (foam + aeration + foamGain + bubbleGain > WAKE_TRACE) {
    let lace = 0.65 * wakeNoise(0.17 * at.p + vec2f(13.1, 7.3)) + 0.35 * wakeNoise(0.55 * at.p + vec2f(3.7, 1.9));
    // Thick foam thins fast, the last of it lingers.
    let clearing = 2.6 * smoothstep(0.3, 0.72, lace) + 0.2;
    white.foam = foam * exp(-dt * (0.6 * foam * foam + clearing / 35.0)) + foamGain * dt;
    let rise = 1.3 * smoothstep(0.25, 0.75, 0.6 * lace + 0.4 * blotch) + 0.45;
    white.aeration = (aeration * exp(-dt * (0.06 * aeration + rise / 25.0)) + bubbleGain * dt);
  }
  white.foam = min(white.foam, 3.0);
  white.turbulence = select(0.0, min(white.turbulence, 3.0), white.turbulence > WAKE_TRACE);
  white.aeration = min(white.aeration, 3.0) * at.wet;
  return white;
}
