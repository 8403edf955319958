fn fishRow(pattern: f32, k: i32) -> vec4f {
  return fishSkin.rows[clamp(i32(pattern), 0, 20) * 8 + k];
}

fn fishPartOf(d: vec4f) -> i32 {
  return i32(floor(d.y + 0.01));
}

fn fishJawOf(d: vec4f) -> f32 {
  return max(fract(d.y + 0.01) - 0.01, 0.0) / 0.9;
}

// Part, model, and the bits of seed and length: what must not vary across a triangle, not even in its last digit.
fn fishKind(d: vec4f, modelAndSeed: f32, size: f32) -> vec4u {
  let model = floor(modelAndSeed);
  return vec4u(u32(fishPartOf(d)), u32(model), bitcast<u32>(modelAndSeed - model), bitcast<u32>(size));
}

fn fishVnoise(p: vec2f) -> f32 {
  let i = floor(p);
  let f = fract(p);
  let w = f * f * (3.0 - 2.0 * f);
  return mix(
    mix(cellHash(i), cellHash(i + vec2f(1.0, 0.0)), w.x),
    mix(cellHash(i + vec2f(0.0, 1.0)), cellHash(i + vec2f(1.0, 1.0)), w.x),
    w.y,
  );
}

// The gill cover bulges backward at half the body's height h and sweeps forward under the throat.
fn fishOpercleEdge(zOp: f32, h: f32) -> f32 {
  return zOp - 0.028 * (1.0 - h * h) + 0.07 * (1.0 - smoothstep(-1.0, -0.35, h));
}

fn fishOpercleMask(h: f32) -> f32 {
  return smoothstep(-0.98, -0.9, h) * (1.0 - smoothstep(0.45, 0.62, h));
}

fn fishBand(x: f32, center: f32, width: f32, soft: f32) -> f32 {
  return 1.0 - smoothstep(width, width + soft, abs(x - center));
}

// How far swimming moves a vertex, in lengths of the fish.
fn fishSwimOffset(ph: f32, d: vec4f, p: vec3f, env: f32, amp: f32, bend: f32, eagle: bool) -> vec3f {
  let part = fishPartOf(d);
  if (part == FISH_DISC) {
    // An eagle ray flaps its wings; waves run along the margin of a stingray.
    return vec3f(0.0, sin(ph - select(8.0, 1.2, eagle) * d.x) * pow(d.z, 1.6) * amp, 0.0);
  }
  if (part == FISH_FLIPPER) {
    let isFront = d.w < 1.5;
    let stroke = select(vec2f(0.07 * sin(ph), 0.0), vec2f(0.3 * sin(ph), 0.14 * cos(ph)), isFront);
    return vec3f(0.0, stroke) * d.z;
  }
  if (part > FISH_WHIP) {
    return vec3f(0.0);
  }
  // A wave runs from the head to the tail, and the pectoral fins scull.
  let wave = sin(ph - 5.6 * d.x) * env * amp + bend;
  let flap = select(0.0, sin(0.7 * ph + 1.3) * d.z * 0.035, part == FISH_PECTORAL);
  return vec3f(wave + flap * sign(p.x), 0.0, 0.0);
}

// An eye at r, in its radii.
fn fishEyeCol(r: f32, ang: f32, irisC: vec3f, cloudy: f32) -> vec3f {
  let streak = 0.5 + 0.5 * sin(26.0 * ang);
  var c = irisC * min(1.0, 0.36 / max(dot(irisC, vec3f(0.3, 0.59, 0.11)), 0.001));
  c *= mix(0.6, 1.05, streak) * (0.5 + 0.45 * smoothstep(0.55, 0.72, r));
  c = mix(c, vec3f(0.025, 0.025, 0.028), smoothstep(0.8, 0.97, r));
  c = mix(c, vec3f(0.004, 0.005, 0.007), 1.0 - smoothstep(0.5, 0.56, r));
  return mix(c, vec3f(0.42, 0.44, 0.46), cloudy * 0.55 * (1.0 - smoothstep(0.7, 1.0, r)));
}

// The membranes of dead fins are thin and torn: their rays cover every pixel, the skin between them not all.
fn fishFinCovers(part: i32, d: vec4f, pixel: vec2f) -> bool {
  if (part < FISH_DORSAL1 || part > FISH_PELVIC) {
    return true;
  }
  let ray = 1.0 - smoothstep(0.07, 0.14, fishRayDistance(d.w));
  let coverage = max(mix(0.9, 0.55, smoothstep(0.25, 1.0, d.z)), ray);
  return interleavedGradientNoise(pixel + 5.588238 * f32(frame.frameIndex % 64u)) < coverage;
}

// To the nearest ray of a fin, in gaps between rays.
fn fishRayDistance(w: f32) -> f32 {
  return abs(fract(w + 0.5) - 0.5);
}
