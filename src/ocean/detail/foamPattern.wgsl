// A seamless mat of sea foam: ragged rafts with holes of three sizes, and fine bubbles. Every noise wraps
// its lattice at a whole number of cells, so the pattern continues across the tile's edges.

// Picked for the density of the mat.
const SEED = 377u;

// Two random numbers for a cell. From integers: the sine of a large angle differs from adapter to adapter.
fn hash2(cell: vec2f, cells: f32) -> vec2f {
  let period = i32(cells);
  let wrapped = vec2u((vec2i(cell) + period) % period);
  let h = pcg3(vec3u(wrapped, SEED));
  return vec2f(u32ToUnit(h.x), u32ToUnit(h.y));
}

// Distance to the nearest feature point.
fn worley(uv: vec2f, cells: f32) -> f32 {
  let p = uv * cells;
  let i = floor(p);
  let f = fract(p);
  var nearest = 8.0;
  for (var y = -1; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      let o = vec2f(f32(x), f32(y));
      nearest = min(nearest, length(o + hash2(i + o, cells) - f));
    }
  }
  return nearest;
}

fn vnoise(uv: vec2f, cells: f32) -> f32 {
  let p = uv * cells;
  let i = floor(p);
  let f = fract(p);
  let u = f * f * (3.0 - 2.0 * f);
  let a = hash2(i, cells).x;
  let b = hash2(i + vec2f(1.0, 0.0), cells).x;
  let c = hash2(i + vec2f(0.0, 1.0), cells).x;
  let d = hash2(i + 1.0, cells).x;
  return mix(mix(a, b, u.x), mix(c, d, u.x), u.y);
}

fn fractal(uv: vec2f, cells: f32, octaves: i32) -> f32 {
  var sum = 0.0;
  var weights = 0.0;
  var weight = 0.5;
  var n = cells;
  for (var o = 0; o < octaves; o++) {
    sum += weight * vnoise(uv, n);
    weights += weight;
    weight *= 0.5;
    n *= 2.0;
  }
  return sum / weights;
}

// 1 inside a hole around each feature point.
fn hole(inner: f32, outer: f32, distance: f32) -> f32 {
  return 1.0 - smoothstep(inner, outer, distance);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let uv = (vec2f(id.xy) + 0.5) / vec2f(textureDimensions(foamOut));
  let warp = vec2f(fractal(uv, 3.0, 4), fractal(uv + 0.43, 3.0, 4)) - 0.5;
  let flow = uv + 0.14 * warp;
  let density = fractal(flow, 4.0, 6);

  let large = hole(0.12, 0.28, worley(flow, 7.0) + 0.25 * (fractal(uv, 16.0, 3) - 0.5));
  let medium = hole(0.16, 0.30, worley(flow + 0.17, 19.0) + 0.3 * (fractal(uv, 32.0, 2) - 0.5));
  let small = hole(0.18, 0.32, worley(flow + 0.61, 47.0));
  let holes = sat(0.9 * large + 0.7 * medium + 0.45 * small);

  let bubbles = 0.8 * hole(0.08, 0.24, worley(uv + 0.33, 140.0))
    + 0.5 * hole(0.05, 0.2, worley(uv + 0.71, 260.0));
  let mat = sat(1.35 * density - 0.55 * holes + 0.08 * bubbles);
  textureStore(foamOut, id.xy, vec4f(mat, sat(bubbles), 0.0, 1.0));
}
