// The surf: every wave of a regular swell follows the arrival times of the shore field. All of it is a function
// of place and time, so that everybody who asks sees the same waves.

// Extra scattering and absorption of the water, per metre.
struct ShoreMedium {
  scatter: vec3f,
  absorb: vec3f,
}

struct ShorePhase {
  // Arrival time, direction times exposure, arrival time at the shoreline.
  sh: vec4f,
  T: f32,
  // Unit direction of travel, shoreward.
  dir: vec2f,
  exposure: f32,
  // Metres along the crest.
  along: f32,
  // Wave number: the crest of wave m passes at s = m.
  s: f32,
}

struct ShoreBar {
  k: f32,
  rip: f32,
}

// Random number of a whole wave number, which may be negative. The surf's sounds repeat it on the CPU.
fn shoreHash1(x: f32) -> f32 {
  return u32ToUnit(pcg(bitcast<u32>(i32(x))));
}

// The sand bar along the beach, cut by rip channels about every hundred metres.
fn shoreBar(along: f32) -> ShoreBar {
  let warp = 1.4 * sin(0.021 * along + 1.9) + 0.9 * sin(0.009 * along + 0.3);
  let width = 0.8 + 0.08 * sin(0.017 * along + 4.1);
  let rip = smoothstep(width, 0.985, sin(0.059 * along + warp));
  let bar = 0.9 + 0.14 * (0.6 * sin(0.031 * along + 7.3) + 0.4 * sin(0.083 * along + 1.1));
  return ShoreBar(bar * (1.0 - 0.58 * rip), rip);
}

// Bends the crests; in periods.
fn shoreWobble(along: f32) -> f32 {
  return 0.07 * sin(0.029 * along + 0.7) +
    0.035 * sin(0.083 * along + 2.1) +
    0.022 * sin(0.19 * along + 0.4) +
    0.011 * sin(0.37 * along + 2.6) +
    0.045 * shoreBar(along).rip;
}

// Amplitude of wave m: sets of seven, each wave with peaks and sags of its own along the crest.
fn shoreWaveAmp(m: f32, along: f32) -> f32 {
  let group = 0.6 * abs(sin(m * SHORE_SET_STEP)) + 0.55;
  let random = 2.0 * (shoreHash1(m) - 0.5);
  let warp = 1.6 * sin(0.016 * along + 0.9 * m);
  let long = sin(0.062 * along + 1.7 * m + warp);
  let middle = sin(0.13 * along + 4.1 * m + 1.3 - 0.7 * warp);
  let short = 0.6 * sin(0.29 * along + 2.3 * m + 0.5 * warp) + 0.4 * sin(0.47 * along + 5.9 * m + 0.8);
  let crest = 0.6 * long + 0.4 * middle + 0.28 * short;
  let varied = 1.0 + shoreP.variation * (0.5 * random + 0.7 * crest);
  return max(shoreP.amplitude * group * varied * shoreBar(along).k, 0.02);
}

fn shorePhaseAt(xz: vec2f) -> ShorePhase {
  let sh = terrainShoreSample(xz);
  let exposure = length(sh.yz);
  let dir = sh.yz / max(exposure, 0.0001);
  let along = dir.x * xz.y - dir.y * xz.x;
  let s = (frame.time - sh.x) / shoreP.period + shoreWobble(along);
  return ShorePhase(sh, sh.x, dir, exposure, along, s);
}

// Length of the waves over this depth.
fn shoreWavelength(depth: f32) -> f32 {
  return shoreP.period * sqrt(SHORE_GRAVITY * clamp(depth, 0.3, 25.0));
}

// The share of the shore's waves that a point gets.
fn shoreEnvelope(depth: f32, exposure: f32) -> f32 {
  return (1.0 - smoothstep(13.0, 26.0, depth)) * sat(1.4 * exposure) * shoreP.enabled;
}

// Direction of travel in xy, exposure in z.
fn shoreDirAt(xz: vec2f) -> vec3f {
  if (shoreP.dirOn > 0.5) {
    let side = f32(textureDimensions(shoreDirTex).x);
    let f = clamp((xz - shoreP.dirMin) / shoreP.dirSize * side - 0.5, vec2f(0.0), vec2f(side - 1.001));
    let i = vec2i(f);
    let t = fract(f);
    let d00 = textureLoad(shoreDirTex, i, 0).xyz;
    let d10 = textureLoad(shoreDirTex, i + vec2i(1, 0), 0).xyz;
    let d01 = textureLoad(shoreDirTex, i + vec2i(0, 1), 0).xyz;
    let d11 = textureLoad(shoreDirTex, i + vec2i(1, 1), 0).xyz;
    return mix(mix(d00, d10, t.x), mix(d01, d11, t.x), t.y);
  }
  let e = terrainShoreSample(xz).yz;
  let exposure = length(e);
  return vec3f(e / max(exposure, 0.0001), sat(1.4 * exposure));
}

// Breaking waves stir up sand and fine bubbles, which turn the water milky and turquoise.
fn shoreSurfMedium(xz: vec2f, depth: f32) -> ShoreMedium {
  var k = 0.0;
  if (depth > -0.2 && depth < 4.5) {
    k = (1.0 - smoothstep(1.2, 4.5, depth)) *
      smoothstep(-0.2, 0.15, depth) *
      shoreDirAt(xz).z *
      shoreP.turbidity *
      shoreP.enabled;
  }
  return ShoreMedium(vec3f(0.9, 1.0, 0.85) * k, vec3f(0.1, 0.2, 0.62) * k);
}
