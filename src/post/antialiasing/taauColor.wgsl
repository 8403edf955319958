fn taauToYCoCg(c: vec3f) -> vec3f {
  return vec3f(dot(c, vec3f(0.25, 0.5, 0.25)), dot(c, vec3f(0.5, 0.0, -0.5)), dot(c, vec3f(-0.25, 0.5, -0.25)));
}

fn taauFromYCoCg(c: vec3f) -> vec3f {
  return vec3f(c.x + c.y - c.z, c.x + c.z, c.x - c.y - c.z);
}

// Bright light must not outweigh all else in a mean.
fn taauTonemap(c: vec3f) -> vec3f {
  return c / (max(0.0, max(c.r, max(c.g, c.b))) + 1.0);
}

fn taauTonemapInverse(c: vec3f) -> vec3f {
  return c / max(0.0001, 1.0 - max(c.r, max(c.g, c.b)));
}

fn taauMinDivMax(a: f32, b: f32) -> f32 {
  let highest = max(a, b);
  return select(min(a, b) / highest, 0.0, highest == 0.0);
}

// The Lanczos kernel with two lobes, from the squared distance.
fn taauLanczos2Sq(distanceSq: f32) -> f32 {
  let x2 = min(distanceSq, 4.0);
  let a = 0.4 * x2 - 1.0;
  let b = 0.25 * x2 - 1.0;
  return (1.5625 * a * a - 0.5625) * b * b;
}

// How bright a pixel looks, spread so that a ratio means the same in shade and sun.
fn taauLockLuma(rgb: vec3f) -> f32 {
  let l = luminance(taauTonemap(rgb));
  let lightness = select(116.0 * pow(l, 1.0 / 3.0) - 16.0, l * (24389.0 / 27.0), l <= 216.0 / 24389.0);
  return pow(max(lightness * 0.01, 0.0), 1.0 / 6.0);
}
