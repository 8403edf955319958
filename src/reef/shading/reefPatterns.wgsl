// Metres that a pixel covers. To be asked before any branch.
fn reefPixel(P: vec3f) -> f32 {
  return 0.7 * length(fwidth((frame.view * vec4f(P, 1.0)).xyz));
}

// 1 while a pattern of that spacing can be seen, 0 once it would flicker.
fn reefFade(spacing: f32, px: f32) -> f32 {
  return 1.0 - smoothstep(0.25, 0.6, px / spacing);
}

// The same for relief, which has to go sooner: its slope is measured from one pixel to the next.
fn reefReliefFade(spacing: f32, px: f32) -> f32 {
  return reefFade(0.45 * spacing, px);
}

// Shifts a colour to warm or cool.
fn reefHue(c: vec3f, n: f32, amount: f32) -> vec3f {
  return c * (1.0 + vec3f(n, 0.5 * n, -0.5 * n) * amount);
}

// Bumps about `spacing` metres apart, 0 to 1.
fn reefPolyps(p: vec3f, spacing: f32) -> f32 {
  let q = p * PI / spacing;
  let w = q + 1.4 * sin(0.47 * q.yzx) + 1.1 * sin(0.29 * q.zxy + 1.7);
  return abs(sin(w.x) * sin(w.y) * sin(w.z));
}

// Distance to the middle of the cell that a point is in, in cells, and the cell's random number.
fn reefCells(p: vec3f, size: f32) -> vec2f {
  let q = p / size;
  let h = mx_cell_noise_float3(floor(q));
  let middle = vec3f(h, fract(7.13 * h), fract(3.71 * h)) * 0.3 + 0.35;
  return vec2f(distance(fract(q), middle), h);
}

// Four noises at once, each about −1 to 1, with eight cells to a unit of p.
fn reefVol(p: vec3f) -> vec4f {
  return (textureSampleLevel(reefNoise, smpLinearRepeat, p, 0.0) - 0.5) * 2.55;
}

// The normal of a surface that is raised by `height` metres.
fn reefBump(P: vec3f, N: vec3f, height: f32) -> vec3f {
  let dpx = dpdx(P);
  let dpy = dpdy(P);
  let r1 = cross(dpy, N);
  let r2 = cross(N, dpx);
  let det = dot(dpx, r1);
  let slope = sign(det) * (dpdx(height) * r1 + dpdy(height) * r2);
  return normalize(abs(det) * N - slope);
}
