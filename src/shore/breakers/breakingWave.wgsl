// One wave across its crest. The phase u runs from -0.5 to 0.5 with the crest at 0 and the shore at the negative
// side; positions and displacements are metres along the wave's way, shoreward.

// Phase that the face of a breaking wave takes up in front of the crest.
const SHORE_FACE = 0.09;
// What `shoreCrestPath` answers for a ray that stays in the water.
const SHORE_NO_EXIT = 10000.0;

struct ShoreBreak {
  // Depth at which the wave breaks.
  db: f32,
  // Below 0 shoaling, up to 1 plunging, above 1 a bore.
  b: f32,
  // Shoaled amplitude.
  Ash: f32,
  // Sharpness of the crest.
  p: f32,
  meanP: f32,
  crestPeak: f32,
  // Levels of the crest and the trough.
  yc: f32,
  yt: f32,
  H: f32,
  wBore: f32,
  // How far ahead of the crest the lip lands.
  Xi: f32,
  // The bore's roller: its height, the levels of its top and foot, its way forward.
  Hb: f32,
  ycB: f32,
  ytB: f32,
  Xc: f32,
  // Length of the face, or of the roller's front.
  Wt: f32,
  // By which share the roller grows with each metre along the crest.
  lean: f32,
}

struct ShoreProfile {
  x: f32,
  y: f32,
  b: f32,
  foam: f32,
  // 1 on the clear face of a plunging wave.
  face: f32,
  // Relief of the roller in metres.
  roller: f32,
}

struct ShorePair {
  s0: vec4f,
  s1: vec4f,
}

fn shoreBreakParams(A: f32, d: f32) -> ShoreBreak {
  var P: ShoreBreak;
  P.db = pow(3.556 * A / shoreP.gamma, 0.8);
  P.b = (P.db - d) / (P.db * shoreP.breakSpan);
  P.Ash = A * pow(10.0 / clamp(d, 0.35, 10.0), 0.25);
  P.p = mix(1.0, 3.0, smoothstep(-2.5, 0.0, P.b));
  // The mean of the sharpened crest, so that the sea keeps its level.
  P.meanP = inverseSqrt((P.p + 0.25) * PI);
  P.crestPeak = 1.0 + 0.22 * smoothstep(-1.0, 0.3, P.b);
  P.yc = 2.0 * P.Ash * (1.0 - P.meanP) * P.crestPeak;
  P.yt = -2.0 * P.Ash * P.meanP * P.crestPeak;
  P.H = P.yc - P.yt;
  P.wBore = smoothstep(0.85, 1.35, P.b);
  P.Xi = 0.8 * P.H;
  P.Hb = min(0.6 * P.H, 0.75 * max(d, 0.0)) * (0.7 * smoothstep(0.0, 0.3, d) + 0.3);
  P.ycB = mix(P.yc, 0.6 * P.yt + P.Hb, P.wBore);
  P.ytB = mix(P.yt, 0.6 * P.yt, P.wBore);
  P.Xc = P.wBore * (P.Xi - 0.55 * P.Hb) * smoothstep(0.03, 0.3, P.Hb);
  let face = P.H * mix(0.25, 0.55, smoothstep(0.1, 0.9, P.b));
  P.Wt = mix(face, 0.6 * P.Hb + 0.08, P.wBore);
  return P;
}

// Height of wave m's bore there, over its mean.
fn shoreTowering(along: f32, m: f32) -> f32 {
  let broad = perlin2(vec2f(0.13 * along, 5.3 * m + 0.2 * frame.time));
  let narrow = perlin2(vec2f(0.45 * along, 3.7 * m + 0.5 * frame.time));
  return exp(0.7 * broad + 0.7 * narrow);
}

// A bore is no wall: here it towers and runs ahead, there it has sunk and lags behind.
fn shoreRagged(even: ShoreBreak, along: f32, m: f32) -> ShoreBreak {
  var P = even;
  if (P.wBore > 0.0) {
    let here = shoreTowering(along, m);
    P.lean = (shoreTowering(along + 0.3, m) / here - 1.0) / 0.3 * P.wBore;
    P.Hb *= here;
    P.ycB = mix(P.yc, 0.6 * P.yt + P.Hb, P.wBore);
    P.Xc += (here - 1.0) * P.Hb * P.wBore;
  }
  return P;
}

// White share of the face between the crest (s = 0) and the foot (s = 1), where it begins. It takes its time to climb,
// so that the white water tapers off toward the part of the wave that breaks last.
fn shoreFaceFill(b: f32, s: f32) -> f32 {
  let late = 1.1 * (1.0 - s);
  return smoothstep(0.9 + late, 1.2 + late, b);
}

// White water where the lip lands, at xi metres ahead of the crest's rest position.
fn shoreLanding(xi: f32, P: ShoreBreak) -> f32 {
  let spread = sat((P.b - 0.9) / 0.45);
  let reach = 0.25 * P.Xi + spread * (0.9 * P.Xi + 1.0);
  return smoothstep(0.86, 0.99, P.b) *
    (1.0 - smoothstep(0.6 * reach, reach, abs(xi - P.Xi))) *
    (1.0 - smoothstep(1.4, 1.9, P.b));
}

// All white water there: of the landing, then on the roller.
fn shoreWhitewater(xi: f32, lam: f32, P: ShoreBreak) -> f32 {
  let toe = P.Xc + P.Wt;
  var roller = shoreFaceFill(P.b, sat((xi - P.Xc) / max(P.Wt, 0.05)));
  if (xi > toe) {
    roller *= exp(-3.0 * (xi - toe));
  } else if (xi < P.Xc) {
    roller *= exp(-16.0 * (P.Xc - xi) / lam);
  }
  return sat(max(shoreLanding(xi, P), roller));
}

fn shoreProfile(u: f32, lam: f32, P: ShoreBreak, withFoam: bool) -> ShoreProfile {
  // The shoaling wave: its front steepens.
  let steep = smoothstep(-3.0, 0.0, P.b);
  let phase = u - 0.55 * steep * (1.0 - cos(SHORE_TAU * u)) / SHORE_TAU;
  let hump = max(0.5 * cos(SHORE_TAU * phase) + 0.5, 0.0);
  let yPre = 2.0 * P.Ash * (pow(hump, P.p) - P.meanP) * P.crestPeak;
  let xPre = P.Ash * (0.25 * steep + 0.1) * sin(SHORE_TAU * u);

  // The broken wave: a hollow face at first, a bulging roller later.
  var xBroken: f32;
  var yBroken: f32;
  var fx = 0.0;
  if (u < 0.0) {
    let angle = clamp(-u / SHORE_FACE, 0.0, 1.0) * SHORE_TAU * 0.25;
    fx = mix(1.0 - cos(angle), sin(angle), P.wBore);
    let fy = mix(1.0 - sin(angle), cos(angle), P.wBore);
    let trough = clamp((-u - SHORE_FACE) / (0.5 - SHORE_FACE), 0.0, 1.0);
    let onFace = u > -SHORE_FACE;
    xBroken = select(mix(P.Xc + P.Wt, 0.5 * lam, trough), P.Xc + P.Wt * fx, onFace) + u * lam;
    yBroken = select(P.ytB, P.ytB + (P.ycB - P.ytB) * fy, onFace);
  } else {
    let back = pow(max(0.5 * cos(SHORE_TAU * 0.85 * u) + 0.5, 0.0), P.p);
    xBroken = P.Xc * exp(-6.0 * u) * (1.0 - smoothstep(0.35, 0.5, u)) + xPre * (1.0 - P.wBore);
    yBroken = P.ytB + (P.ycB - P.ytB) * mix(back, exp(-7.0 * u), P.wBore);
  }

  let broken = smoothstep(-0.35, 0.25, P.b) * shoreP.curl;
  var profile: ShoreProfile;
  profile.x = mix(xPre, xBroken, broken);
  profile.y = mix(yPre, yBroken, broken);
  profile.b = P.b;
  if (withFoam) {
    let onFace = u < 0.0 && u > -SHORE_FACE;
    profile.foam = shoreWhitewater(profile.x - u * lam, lam, P);
    profile.face = select(0.0, smoothstep(-0.4, 0.0, P.b) * (1.0 - shoreFaceFill(P.b, fx)), onFace);
    let churn = select(select(0.0, 1.0, onFace), exp(-25.0 * u), u >= 0.0);
    profile.roller = churn * P.wBore * P.Hb * broken;
  }
  return profile;
}

fn shoreShape(u: f32, lam: f32, P: ShoreBreak) -> vec4f {
  let s = shoreProfile(u, lam, P, true);
  return vec4f(s.x, s.y, s.foam, s.b);
}

// The shape at u, and its displacement a little further on together with the face and the roller at u.
fn shoreShapePair(u: f32, du: f32, lam: f32, P: ShoreBreak) -> ShorePair {
  let s0 = shoreProfile(u, lam, P, true);
  let s1 = shoreProfile(u + du, lam, P, false);
  return ShorePair(vec4f(s0.x, s0.y, s0.foam, s0.b), vec4f(s1.x, s1.y, s0.face, s0.roller));
}

// For a fixed place: white water and height of the water that is there now, and the displacement of the water
// that rests there.
fn shoreWorld(u: f32, lam: f32, P: ShoreBreak, env: f32) -> vec4f {
  let resting = shoreProfile(u, lam, P, false);
  let present = shoreProfile(u + resting.x * env / lam, lam, P, false);
  return vec4f(shoreWhitewater(-u * lam, lam, P), present.y, resting.x, P.b);
}

fn shoreBore(P: ShoreBreak) -> vec4f {
  return vec4f(P.Hb, P.Wt, P.Xc, P.wBore);
}

fn shoreCrest(A: f32, d: f32) -> vec4f {
  let P = shoreBreakParams(A, d);
  return vec4f(P.b, P.H, P.ytB, P.Xi);
}

// A wave breaks as a whole: what counts is the depth at its crest, not at the point.
fn shoreBreakDepth(xz: vec2f, dir: vec2f, u: f32, lam: f32, d: f32) -> f32 {
  let atCrest = frame.seaLevel - terrainHeightAt(xz + dir * (u * lam));
  return mix(atCrest, d, smoothstep(0.3, 0.5, abs(u)));
}

// Metres of water that a refracted ray T crosses before it leaves through the back of a thin crest.
fn shoreCrestPath(p: vec2f, d: f32, T: vec3f) -> f32 {
  if (d >= 6.0 || shoreP.enabled <= 0.0) {
    return SHORE_NO_EXIT;
  }
  let ph = shorePhaseAt(p);
  let seaward = -dot(T.xz, ph.dir);
  let env = shoreEnvelope(d, ph.exposure);
  if (env <= 0.05 || seaward <= 0.05) {
    return SHORE_NO_EXIT;
  }
  let lam = shoreWavelength(d);
  let m = floor(ph.s + 0.5);
  let u = ph.s - m;
  let A = shoreWaveAmp(m, ph.along);
  let P = shoreBreakParams(A, shoreBreakDepth(p, ph.dir, u, lam, d));
  let s0 = shoreProfile(u, lam, P, false);
  let y0 = s0.y * env;
  if (y0 <= 0.2 * A || P.b <= -1.5) {
    return SHORE_NO_EXIT;
  }
  let xi0 = s0.x * env - u * lam;
  let slope = T.y / seaward;
  var lastGap = 0.0;
  var lastDistance = 0.0;
  var offset = 1.1;
  for (var i = 0; i < 3; i++) {
    let uk = min(u + offset / lam, 0.5);
    let sk = shoreProfile(uk, lam, P, false);
    let distance = abs(xi0 - (sk.x * env - uk * lam));
    let gap = y0 + slope * distance - sk.y * env;
    if (gap > 0.0) {
      let part = -lastGap / max(gap - lastGap, 0.0001);
      let path = mix(lastDistance, distance, sat(part));
      // Toward the limits of what counts as a thin crest the water thickens, so that they don't show.
      let thin = smoothstep(-1.5, -0.5, P.b) * smoothstep(0.2 * A, 0.5 * A, y0) * (1.0 - smoothstep(3.0, 7.4, path));
      return path / (seaward * max(thin, 0.001));
    }
    lastGap = gap;
    lastDistance = distance;
    offset *= 2.6;
  }
  return SHORE_NO_EXIT;
}
