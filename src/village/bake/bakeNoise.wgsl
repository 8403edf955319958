// Noise on the unit square. Fed with whole-number frequencies, it repeats there without a seam.

const VLG_TAU: f32 = 6.283185307179586;

struct VlgOut {
  // Height, roughness, occlusion.
  fields: vec4f,
  // The texture's own four channels.
  albedo: vec4f,
}

fn vlgHashU(x: f32, y: f32, s: f32) -> u32 {
  return (u32(x) * 1597334677u) ^ (u32(y) * 3812015801u) ^ (u32(s) * 2654435761u + 1013904223u);
}

fn vlgPcg(seed: u32) -> f32 {
  let state = seed * 747796405u + 2891336453u;
  let word = ((state >> ((state >> 28u) + 4u)) ^ state) * 277803737u;
  let h = (word >> 22u) ^ word;
  // In halves: graphics cards round large integers in different ways, and all must draw the same village.
  return (f32(h >> 16u) * 65536.0 + f32(h & 0xffffu)) / 4294967296.0;
}

// Three numbers of ten bits each.
fn vlgHash3(x: f32, y: f32, s: f32) -> vec3f {
  let h = u32(vlgPcg(vlgHashU(x, y, s)) * 1073741824.0);
  return vec3f(vec3u(h, h >> 10u, h >> 20u) & vec3u(1023u)) / 1023.0;
}

// Wraps negative lattice indices too.
fn vlgWrapP(i: vec2f, per: vec2f) -> vec2f {
  return i - per * floor(i / per);
}

fn vlgGrad(gx: f32, gy: f32, s: f32, f: vec2f, ox: f32, oy: f32) -> f32 {
  return dot(vlgHash3(gx, gy, s).xy - 0.5, f - vec2f(ox, oy));
}

fn vlgPNoise(p: vec2f, per: vec2f, s: f32) -> f32 {
  let i = floor(p);
  let f = p - i;
  let u = f * f * f * (f * (f * 6.0 - 15.0) + 10.0);
  let a = vlgWrapP(i, per);
  let b = vlgWrapP(i + 1.0, per);
  let low = mix(vlgGrad(a.x, a.y, s, f, 0.0, 0.0), vlgGrad(b.x, a.y, s, f, 1.0, 0.0), u.x);
  let high = mix(vlgGrad(a.x, b.y, s, f, 0.0, 1.0), vlgGrad(b.x, b.y, s, f, 1.0, 1.0), u.x);
  return 3.4 * mix(low, high, u.y);
}

fn vlgPFbm(p: vec2f, per: vec2f, octaves: i32, s: f32, gain: f32) -> f32 {
  var sum = 0.0;
  var weights = 0.0;
  var weight = 1.0;
  var scale = 1.0;
  for (var o = 0; o < octaves; o++) {
    sum += weight * vlgPNoise(p * scale, per * scale, s + 17.0 * f32(o));
    weights += weight;
    weight *= gain;
    scale *= 2.0;
  }
  return sum / weights;
}

// Distances to the nearest and the second-nearest feature point, and the nearest one's random number.
fn vlgPWorley(p: vec2f, per: vec2f, s: f32, jitter: f32) -> vec4f {
  let i = floor(p);
  let f = p - i;
  var found = vec4f(9.0, 9.0, 0.0, 0.0);
  for (var y = -1; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      let o = vec2f(f32(x), f32(y));
      let cell = vlgWrapP(i + o, per);
      let h = vlgHash3(cell.x, cell.y, s);
      let d = length(o + 0.5 + (h.xy - 0.5) * jitter - f);
      if (d < found.x) {
        found = vec4f(d, found.x, h.z, 0.0);
      } else if (d < found.y) {
        found.y = d;
      }
    }
  }
  return found;
}

// From the nearest feature point to p, their distance, and the point's random number.
fn vlgPWorleyRel(p: vec2f, per: vec2f, s: f32, jitter: f32) -> vec4f {
  let i = floor(p);
  let f = p - i;
  var found = vec4f(0.0, 0.0, 9.0, 0.0);
  for (var y = -1; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      let o = vec2f(f32(x), f32(y));
      let cell = vlgWrapP(i + o, per);
      let h = vlgHash3(cell.x, cell.y, s);
      let rel = f - (o + 0.5 + (h.xy - 0.5) * jitter);
      let d = length(rel);
      if (d < found.z) {
        found = vec4f(rel, d, h.z);
      }
    }
  }
  return found;
}

fn vlgPn(X: f32, Y: f32, fx: f32, fy: f32, s: f32) -> f32 {
  return vlgPNoise(vec2f(X * fx, Y * fy), vec2f(fx, fy), s);
}

fn vlgPf(X: f32, Y: f32, fx: f32, fy: f32, octaves: i32, s: f32, gain: f32) -> f32 {
  return vlgPFbm(vec2f(X * fx, Y * fy), vec2f(fx, fy), octaves, s, gain);
}

fn vlgPw(X: f32, Y: f32, fx: f32, fy: f32, s: f32, jitter: f32) -> vec4f {
  return vlgPWorley(vec2f(X * fx, Y * fy), vec2f(fx, fy), s, jitter);
}

fn vlgPwr(X: f32, Y: f32, fx: f32, fy: f32, s: f32, jitter: f32) -> vec4f {
  return vlgPWorleyRel(vec2f(X * fx, Y * fy), vec2f(fx, fy), s, jitter);
}

fn vlgN01(n: f32) -> f32 {
  return n * 0.5 + 0.5;
}

// The sine of arguments up to some ten thousand. The cards' own ones differ in their last digits, which
// `vlgHf` would show.
fn vlgSin(x: f32) -> f32 {
  // 2π in three parts, so that the products with whole turns stay exact.
  let turns = round(x / VLG_TAU);
  var r = x - turns * 6.28125;
  r -= turns * 0.0019350051879882812;
  r -= turns * 3.019915981956753e-7;
  if (abs(r) > 0.25 * VLG_TAU) {
    r = sign(r) * 0.5 * VLG_TAU - r;
  }
  let q = r * r;
  let tail = 1.0 / 362880.0 - q / 39916800.0;
  return r * (1.0 - q * (1.0 / 6.0 - q * (1.0 / 120.0 - q * (1.0 / 5040.0 - q * tail))));
}

fn vlgHf(a: f32, b: f32) -> f32 {
  return fract(vlgSin(a * 12.9898 + b * 78.233) * 43758.5453);
}

// Rises from a to b and falls from c to d.
fn vlgBand(x: f32, a: f32, b: f32, c: f32, d: f32) -> f32 {
  return smoothstep(a, b, x) * (1.0 - smoothstep(c, d, x));
}

// Where an index repeats once per tile, so do the random properties drawn from it.
fn vlgMod(i: f32, n: f32) -> f32 {
  return i - n * floor(i / n);
}
