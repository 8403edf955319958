// Noise over 0 to 1 that repeats after a whole number of cells.

// Three numbers between 0 and 1 for a cell; each seed gives others.
fn clHash3(cell: vec3i, period: i32, seed: i32) -> vec3f {
  let wrapped = ((cell % period) + period) % period;
  let h = ihash3(wrapped + vec3i(0, 0, seed << 12u));
  return vec3f(u32ToUnit(h.x), u32ToUnit(h.y), u32ToUnit(h.z));
}

fn clHash2(cell: vec2i, period: vec2i, seed: i32) -> vec3f {
  let wrapped = ((cell % period) + period) % period;
  let h = ihash3(vec3i(wrapped, seed));
  return vec3f(u32ToUnit(h.x), u32ToUnit(h.y), u32ToUnit(h.z));
}

// It leads with the second power, not the third: the noises reach past the corners' values, and everything that
// is made of them counts on that.
fn clFade(f: vec3f) -> vec3f {
  return f * f * (f * (6.0 * f - 15.0) + 10.0);
}

// Distance to the nearest feature point, in cells.
fn clWorley3(p: vec3f, cells: i32) -> f32 {
  let q = p * f32(cells);
  let i = floor(q);
  let f = q - i;
  var nearest = 1000.0;
  for (var z = -1; z <= 1; z++) {
    for (var y = -1; y <= 1; y++) {
      for (var x = -1; x <= 1; x++) {
        let o = vec3i(x, y, z);
        let away = vec3f(o) + clHash3(vec3i(i) + o, cells, 0) - f;
        nearest = min(nearest, dot(away, away));
      }
    }
  }
  return sqrt(nearest);
}

fn clGrad3(i: vec3i, f: vec3f, o: vec3i, cells: i32) -> f32 {
  return dot(2.0 * clHash3(i + o, cells, 1) - 1.0, f - vec3f(o));
}

fn clGnoise(p: vec3f, cells: i32) -> f32 {
  let q = p * f32(cells);
  let i = vec3i(floor(q));
  let f = fract(q);
  let u = clFade(f);
  var rows: array<f32, 4>;
  for (var row = 0; row < 4; row++) {
    let o = vec3i(0, row & 1, row >> 1u);
    rows[row] = mix(clGrad3(i, f, o, cells), clGrad3(i, f, o + vec3i(1, 0, 0), cells), u.x);
  }
  return mix(mix(rows[0], rows[1], u.y), mix(rows[2], rows[3], u.y), u.z);
}

// High around the feature points.
fn clBillows(p: vec3f, cells: i32) -> f32 {
  return 1.0 - clCells(p, cells);
}

fn clCells(p: vec3f, cells: i32) -> f32 {
  return 0.625 * clWorley3(p, cells) + 0.25 * clWorley3(p, 2 * cells) + 0.125 * clWorley3(p, 4 * cells);
}

fn clPerlinFbm(p: vec3f, cells: i32) -> f32 {
  return 0.5 * clGnoise(p, cells) + 0.25 * clGnoise(p, 2 * cells) + 0.125 * clGnoise(p, 4 * cells);
}

fn clVnoise2(p: vec2f, cells: vec2i) -> f32 {
  let q = p * vec2f(cells);
  let i = vec2i(floor(q));
  let u = clFade(vec3f(fract(q), 0.0));
  return mix(
    mix(clHash2(i, cells, 0).x, clHash2(i + vec2i(1, 0), cells, 0).x, u.x),
    mix(clHash2(i + vec2i(0, 1), cells, 0).x, clHash2(i + 1, cells, 0).x, u.x),
    u.y,
  );
}

fn clGh(i: vec2i, f: vec2f, o: vec2i, cells: vec2i) -> f32 {
  let angle = clHash2(i + o, cells, 1).x * TWO_PI;
  return dot(vec2f(cos(angle), sin(angle)), f - vec2f(o));
}

fn clGnoise2(p: vec2f, cells: vec2i) -> f32 {
  let q = p * vec2f(cells);
  let i = vec2i(floor(q));
  let f = fract(q);
  let u = clFade(vec3f(f, 0.0));
  return mix(
    mix(clGh(i, f, vec2i(0, 0), cells), clGh(i, f, vec2i(1, 0), cells), u.x),
    mix(clGh(i, f, vec2i(0, 1), cells), clGh(i, f, vec2i(1, 1), cells), u.x),
    u.y,
  );
}

// About 0 to 1.
fn clGfbm(p: vec2f, cells: vec2i, seed: f32) -> f32 {
  let sum = 0.55 * clGnoise2(p + seed, cells)
    + 0.3 * clGnoise2(p + 1.7 * seed, 2 * cells)
    + 0.15 * clGnoise2(p + 2.3 * seed, 4 * cells);
  return 1.6 * sum + 0.5;
}
