// Where clouds stand, and how tall they grow. The wind blows along x.

fn square(cells: i32) -> vec2i {
  return vec2i(cells);
}

// The strongest cell of cloud around a point, and how large that cell is. Cells stand where `meso` allows them.
fn blobs(p: vec2f, cells: vec2i, meso: f32, seed: i32) -> vec2f {
  let q = p * vec2f(cells);
  let i = vec2i(floor(q));
  let f = fract(q);
  var best = vec2f(0.0);
  for (var y = -1; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      let o = vec2i(x, y);
      let place = clHash2(i + o, cells, seed);
      let size = place.z;
      let need = clHash2(i + o, cells, seed + 1).x;
      let away = distance(vec2f(o) + 0.6 * place.xy + 0.2, f);
      let on = smoothstep(need - 0.15, need + 0.15, meso + 0.12);
      let value = sat(1.0 - away / (0.4 * size * size + 0.34)) * on;
      if (value > best.x) {
        best = vec2f(value, size);
      }
    }
  }
  return best;
}

@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let p = (vec2f(id.xy) + 0.5) / vec2f(textureDimensions(outTex));
  let meso = 0.6 * clVnoise2(p, square(4)) + 0.3 * clVnoise2(p, square(8)) + 0.1 * clVnoise2(p, square(16));
  // Irregular footprints, and streets that wind.
  let bend = vec2f(clVnoise2(p, square(24)), clVnoise2(p + 0.37, square(24))) - 0.5;
  let pw = p + 0.03 * bend;
  let street = 0.5 * sin(TWO_PI * 11.0 * pw.y + 6.0 * clVnoise2(p, square(3))) + 0.5;
  let small = blobs(pw, vec2i(15, 19), 0.7 * meso + 0.22 * street - 0.16, 2);
  let big = blobs(pw, vec2i(6, 8), meso - 0.1, 4);
  let turrets = 0.65 * clVnoise2(pw, square(80)) + 0.35 * clVnoise2(pw + 0.5, square(160));
  let top = (0.35 * small.y + 0.4) * (0.5 * clVnoise2(p, square(12)) + 0.75);
  textureStore(outTex, id.xy, vec4f(small.x, sat(top), sat(turrets), big.x));
}
