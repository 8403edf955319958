// The water that a breaking wave throws, stage by stage: the lip sheds drops and strands, bursts where it lands,
// blows a puff out of its tube, tumbles on as a roller and clashes with the backwash; a wind from the land tears
// spindrift off the crest.

struct BrkCtx {
  root: vec3f,
  // Shoreward, and along the crest.
  d3: vec3f,
  tg: vec3f,
  // Height of the crest above the trough, length of its front.
  Yi: f32,
  Wt: f32,
  // 0 plunging, 1 a bore.
  wB: f32,
  trough: f32,
  // From the crest to where the lip lands; the way that the lip flies in all, and the share of it so far.
  xr: f32,
  Xi: f32,
  q: f32,
  // Speed of the wave, its height and its roller's.
  c: f32,
  Hc: f32,
  Hb: f32,
  // Speed of the wind against the wave.
  offshore: f32,
  seed: u32,
  // One more than the crest's record.
  tag: f32,
}

// How far each stage is under way, times the power of the wave.
struct BrkStages {
  lipShed: f32,
  impact: f32,
  haze: f32,
  spit: f32,
  roller: f32,
  clash: f32,
  drift: f32,
}

struct BrkPN {
  p: vec3f,
  n: vec3f,
}

const BRK_UP = vec3f(0.0, 1.0, 0.0);
const BRK_GROUPS = 7u;

// A point of the wave's front between the crest (s = 0) and its foot (s = 1): hollow first, bulging as a bore.
fn breakersFacePoint(w: BrkCtx, s: f32) -> BrkPN {
  let sine = sin(s * 0.5 * PI);
  let cosine = cos(s * 0.5 * PI);
  let ahead = w.root + w.d3 * w.Wt * mix(1.0 - cosine, sine, w.wB);
  let height = w.trough + w.Yi * mix(1.0 - sine, cosine, w.wB);
  let n = w.d3 * w.Yi * mix(cosine, sine, w.wB) + BRK_UP * (w.Wt * mix(sine, cosine, w.wB) + 0.02);
  return BrkPN(vec3f(ahead.x, height, ahead.z), normalize(n));
}

// Where the lip lands: ahead of the wave, or low on its front.
fn breakersPlunge(w: BrkCtx, r: f32, onFace: f32) -> BrkPN {
  if (w.xr > w.Wt + 0.1) {
    let p = w.root + w.d3 * (w.xr + 0.5 * (r - 0.5));
    return BrkPN(vec3f(p.x, w.trough + 0.03, p.z), BRK_UP);
  }
  let face = breakersFacePoint(w, 0.55 + 0.45 * onFace);
  return BrkPN(face.p + 0.04 * face.n, face.n);
}

fn breakersTipAt(w: BrkCtx, r: f32) -> vec3f {
  return w.root + w.d3 * w.Xi * w.q * (0.88 + 0.12 * r) - BRK_UP * w.Yi * w.q * w.q;
}

// Each station covers its share of the crest.
fn breakersAlong(w: BrkCtx, r: f32) -> vec3f {
  return w.tg * (r - 0.5) * 1.15 * BRK_SPACING;
}

// Whole particles of this frame, which add up to the rate over time.
fn breakersCount(rate: f32, gain: f32, seed: u32, salt: u32) -> u32 {
  return u32(rate * gain + sprayRand(seed, salt));
}

// Running totals over the groups of a batch.
fn breakersCounts(w: BrkCtx, rates: array<f32, BRK_GROUPS>, gain: f32, salt: u32) -> array<u32, BRK_GROUPS> {
  var ends: array<u32, BRK_GROUPS>;
  var total = 0u;
  for (var i = 0u; i < BRK_GROUPS; i++) {
    total += breakersCount(rates[i], gain, w.seed, salt + i);
    ends[i] = total;
  }
  return ends;
}

fn breakersGroupOf(j: u32, ends: array<u32, BRK_GROUPS>) -> u32 {
  var group = 0u;
  while (group + 1u < BRK_GROUPS && j >= ends[group]) {
    group++;
  }
  return group;
}

fn breakersDrops(w: BrkCtx, stage: BrkStages, gain: f32) {
  let ends = breakersCounts(w, array(
    9.0 * stage.lipShed, 5.0 * stage.lipShed,
    240.0 * stage.impact, 90.0 * stage.impact,
    45.0 * stage.roller, 40.0 * stage.clash, 24.0 * stage.drift,
  ), gain, 1u);
  let total = ends[BRK_GROUPS - 1u];
  if (total == 0u) {
    return;
  }
  let base = sprayReserve(total);
  for (var j = 0u; j < total; j++) {
    let h = w.seed + 13u * j;
    let r0 = sprayRand(h, 11u);
    let r1 = sprayRand(h, 12u);
    let r2 = sprayRand(h, 13u);
    let r3 = sprayRand(h, 14u);
    let r4 = sprayRand(h, 15u);
    let sideways = w.tg * (r4 - 0.5);
    let group = breakersGroupOf(j, ends);
    var p: vec3f;
    var v: vec3f;
    // Radius of the smallest drops, and how much thicker than 5 mm strands get.
    var drop = 0.001;
    var strand = 0.0;
    switch group {
      case 0u, 1u: {
        p = breakersTipAt(w, r1);
        v = w.d3 * w.c * (1.05 + 0.2 * r2) - BRK_UP * w.q * sqrt(2.0 * SHORE_GRAVITY * w.Yi) * (0.7 + 0.3 * r3)
          + 0.6 * sideways;
        strand = select(0.0, 0.008, group == 1u);
      }
      case 2u, 3u: {
        let plunge = breakersPlunge(w, r1, r2);
        p = plunge.p;
        v = BRK_UP * sqrt(2.0 * SHORE_GRAVITY * w.Hc * (r3 * r3 + 0.3)) + plunge.n * 1.5 * r4
          + w.d3 * (w.c * (0.15 + 0.6 * r2) - 0.3) + 2.0 * sideways;
        strand = select(0.0, 0.016, group == 3u);
      }
      case 4u: {
        let face = breakersFacePoint(w, 0.7 * r1 * r1);
        p = face.p + 0.03 * face.n;
        v = w.d3 * w.c * (0.95 + 0.3 * r2) + BRK_UP * (0.6 + 1.6 * r3) * sqrt(w.Hb / 0.5) + 0.5 * face.n
          + 1.2 * sideways;
        drop = 0.0008;
      }
      case 5u: {
        let face = breakersFacePoint(w, 0.3 + 0.5 * r1);
        p = face.p + 0.03 * face.n;
        v = BRK_UP * (0.8 + 1.6 * r3) * sqrt(w.Hb / 0.4) + w.d3 * (2.0 * r2 - 0.6) + 1.5 * sideways;
      }
      default: {
        p = w.root + 0.04 * BRK_UP;
        v = -w.d3 * w.offshore * (0.35 + 0.3 * r2) + BRK_UP * (0.8 + 1.5 * r3) + 0.5 * sideways;
        drop = 0.0005;
      }
    }
    // Most drops are small.
    let radius = min(drop * pow(1.0 - 0.98 * r4, -0.7), 0.012);
    let isStrand = strand > 0.0;
    sprayWrite(
      spraySlot(base, j),
      p + breakersAlong(w, r0),
      v,
      select(radius, 0.005 + r4 * r4 * strand, isStrand),
      select(SPRAY_DROPLET, SPRAY_LIGAMENT, isStrand),
      2.5,
      w.tag + 0.999 * r0,
    );
  }
}

fn breakersClouds(w: BrkCtx, stage: BrkStages, gain: f32) {
  let ends = breakersCounts(w, array(
    110.0 * stage.impact, 10.0 * stage.spit, 7.0 * stage.roller, 2.0 * stage.clash, 0.0, 0.0, 0.0,
  ), gain, 21u);
  let total = ends[BRK_GROUPS - 1u];
  if (total == 0u) {
    return;
  }
  let base = sprayReserve(total);
  for (var j = 0u; j < total; j++) {
    let h = w.seed + 29u * j;
    let r0 = sprayRand(h, 41u);
    let r1 = sprayRand(h, 42u);
    let r2 = sprayRand(h, 43u);
    let r3 = sprayRand(h, 44u);
    let sideways = w.tg * (r1 - 0.5);
    var p: vec3f;
    var v: vec3f;
    var size: f32;
    var life = 0.5 + 0.3 * r3;
    switch breakersGroupOf(j, ends) {
      case 0u: {
        let plunge = breakersPlunge(w, r1, r3);
        size = sqrt(w.Hc) * (0.05 + 0.18 * r2 * r2 * r2);
        p = plunge.p + 0.4 * size * plunge.n + BRK_UP * 0.1 * r2 * w.Hc;
        v = BRK_UP * sqrt(2.0 * SHORE_GRAVITY * w.Hc * (0.35 + 0.95 * r3 * r3)) + 0.8 * plunge.n
          + w.d3 * w.c * (0.2 + 0.5 * r2) + 1.2 * sideways;
        life = 1.0 + 0.5 * r3;
      }
      case 1u: {
        let face = breakersFacePoint(w, 0.35 + 0.3 * r1);
        size = sqrt(w.Hc) * (0.05 + 0.14 * r2 * r2);
        p = face.p + 0.5 * size * face.n;
        v = 0.7 * w.c * w.d3 + 1.2 * face.n + 4.0 * sideways;
        life = 0.9;
      }
      case 2u: {
        // Lumps that the roller tosses over its crest and ahead.
        let face = breakersFacePoint(w, 0.4 * r1);
        size = sqrt(w.Hb / 0.5) * (0.04 + 0.13 * r2 * r2);
        p = face.p + 0.4 * size * face.n;
        v = (0.85 + 0.35 * r2) * w.c * w.d3 + BRK_UP * (0.4 + 1.7 * r3 * r3) * sqrt(w.Hb / 0.5);
      }
      default: {
        let face = breakersFacePoint(w, 0.3 + 0.5 * r1);
        size = 0.05 + 0.08 * r2 * r2;
        p = face.p + 0.5 * size * face.n;
        v = BRK_UP * (0.8 + 1.2 * r3) * sqrt(w.Hb / 0.4) + w.d3 * (r2 - 0.3);
      }
    }
    sprayWrite(spraySlot(base, j), p + breakersAlong(w, r0), v, size, SPRAY_SPRAY, life, w.tag + 0.999 * r0);
  }
}

// A thin wisp that trails the lip.
fn breakersWisp(w: BrkCtx, stage: BrkStages, gain: f32) {
  let total = breakersCount(1.6 * stage.lipShed, gain, w.seed, 33u);
  if (total == 0u) {
    return;
  }
  let base = sprayReserve(total);
  for (var j = 0u; j < total; j++) {
    let h = w.seed + 23u * j;
    let r0 = sprayRand(h, 61u);
    let r1 = sprayRand(h, 62u);
    let r2 = sprayRand(h, 63u);
    let p = breakersTipAt(w, 0.4 * r1) + BRK_UP * 0.1 * r2 + breakersAlong(w, r0);
    let v = w.d3 * w.c * (0.85 + 0.2 * r1) + BRK_UP * (0.3 + 0.8 * r2);
    let size = (0.1 + 0.2 * r2 * r2) * sqrt(w.Hc);
    sprayWrite(spraySlot(base, j), p, v, size, SPRAY_MIST, 0.7 + 0.8 * r1, w.tag + 0.999 * r0);
  }
}

// What hangs in the air over the burst and behind the roller.
fn breakersMist(w: BrkCtx, stage: BrkStages, gain: f32) {
  let burst = breakersCount(5.0 * stage.haze + 3.0 * stage.spit, gain, w.seed, 31u);
  let total = burst + breakersCount(4.5 * stage.roller, gain, w.seed, 32u);
  if (total == 0u) {
    return;
  }
  let base = sprayReserve(total);
  for (var j = 0u; j < total; j++) {
    let h = w.seed + 17u * j;
    let r0 = sprayRand(h, 51u);
    let r1 = sprayRand(h, 52u);
    let r2 = sprayRand(h, 53u);
    let r3 = sprayRand(h, 54u);
    var p: vec3f;
    var v: vec3f;
    var size: f32;
    var life: f32;
    if (j < burst) {
      let plunge = breakersPlunge(w, r1, r3);
      p = plunge.p + 0.2 * plunge.n + BRK_UP * 0.4 * r2 * w.Hc;
      v = w.d3 * w.c * (0.4 + 0.3 * r1) + BRK_UP * (0.4 + 0.9 * r3);
      size = sqrt(w.Hc) * (0.45 + 0.3 * r3);
      life = 2.5 + 1.5 * r3;
    } else {
      let face = breakersFacePoint(w, 0.3 * r1);
      p = face.p + 0.15 * face.n + BRK_UP * 0.35 * r2 * r2 * w.Hb;
      v = w.d3 * w.c * (0.65 + 0.3 * r1) + BRK_UP * (0.15 + 0.4 * r2);
      size = (0.18 + 0.35 * r3 * r3) * sqrt(max(w.Hb, 0.2) / 0.6);
      life = 1.2 + 3.0 * r3 * r3;
    }
    sprayWrite(spraySlot(base, j), p + breakersAlong(w, r0), v, size, SPRAY_MIST, life, w.tag + 0.999 * r0);
  }
}

fn breakersStages(w: BrkCtx, b: f32, depth: f32) -> BrkStages {
  let E = pow(w.Hc, 1.7);
  let Eb = pow(min(w.Hb, 2.0) / 0.6, 1.7);
  let roller = Eb * smoothstep(1.05, 1.3, b) * smoothstep(0.06, 0.25, w.Hb);
  return BrkStages(
    E * smoothstep(0.5, 0.75, b) * (1.0 - smoothstep(0.86, 0.93, b)),
    E * smoothstep(0.87, 0.92, b) * (1.0 - smoothstep(1.0, 1.14, b)),
    E * smoothstep(0.9, 1.0, b) * (1.0 - smoothstep(1.2, 1.5, b)),
    E * smoothstep(0.98, 1.08, b) * (1.0 - smoothstep(1.15, 1.3, b)),
    roller,
    roller * smoothstep(0.1, 0.2, depth) * (1.0 - smoothstep(0.35, 0.7, depth)),
    w.Hc * smoothstep(9.0, 15.0, w.offshore) * smoothstep(-0.4, 0.1, b) * (1.0 - smoothstep(0.75, 0.9, b)),
  );
}

fn breakersEmit(
  i: u32, slot: u32, root: vec3f, dir: vec2f, b: f32, H: f32, trough: f32, c: f32, m: f32, depth: f32, bore: vec4f,
) {
  let reach = breakersP.emitRange;
  let near = 1.0 - smoothstep(0.35 * reach, reach, distance(root, breakersP.cameraPos));
  // From a rate per second to this frame's share.
  let gain = breakersP.spray * near * frame.dt;
  if (gain <= 0.0) {
    return;
  }
  let Xi = 0.8 * H;
  let w = BrkCtx(
    root,
    vec3f(dir.x, 0.0, dir.y),
    vec3f(-dir.y, 0.0, dir.x),
    max(root.y - trough, 0.05),
    bore.y,
    bore.w,
    trough,
    Xi - bore.z,
    Xi,
    clamp(b / 0.9, 0.0, 1.0),
    c,
    clamp(H, 0.15, 3.0),
    max(bore.x, 0.0),
    max(-dot(frame.windDir, dir), 0.0) * frame.windSpeed,
    7919u * i + 31u * u32(m - 64.0 * floor(m / 64.0)),
    f32(2u * i + slot + 1u),
  );
  let stage = breakersStages(w, b, depth);
  // Drops and strands are by far the most: the budget keeps them from overrunning the ring.
  breakersDrops(w, stage, gain * breakersP.budget);
  breakersClouds(w, stage, gain);
  breakersWisp(w, stage, gain);
  breakersMist(w, stage, gain);
}
