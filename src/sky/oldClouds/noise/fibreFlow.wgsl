// The ice's way through the upper wind, and where its fibres begin.

fn streamAt(q: vec2f) -> f32 {
  return 0.5 * clGnoise2(q, vec2i(3)) + 0.25 * clGnoise2(q + 0.37, vec2i(7)) + 0.1 * clGnoise2(q + 0.71, vec2i(15));
}

// The strongest of sparse soft points around a place, for two sizes of the points.
fn points(p: vec2f, cells: i32, chance: f32, sigma: vec2f, seed: i32) -> vec2f {
  let q = p * f32(cells);
  let i = vec2i(floor(q));
  let f = fract(q);
  var best = vec2f(0.0);
  for (var y = -1; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      let o = vec2i(x, y);
      let place = clHash2(i + o, vec2i(cells), seed);
      if (place.z >= chance) {
        continue;
      }
      let away = vec2f(o) + 0.8 * place.xy + 0.1 - f;
      let strength = 0.7 * clHash2(i + o, vec2i(cells), seed + 1).x + 0.3;
      best = max(best, exp(-dot(away, away) / (2.0 * sigma * sigma)) * strength);
    }
  }
  return best;
}

@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = vec2f(textureDimensions(outTex));
  let p = (vec2f(id.xy) + 0.5) / size;
  let dx = vec2f(1.0 / size.x, 0.0);
  let dy = vec2f(0.0, 1.0 / size.y);
  let curl = vec2f(streamAt(p + dy) - streamAt(p - dy), streamAt(p - dx) - streamAt(p + dx)) * 0.5 * size;
  // Downwind, gently curved.
  let flow = vec2f(1.0, 0.5 * clGnoise2(p + 0.13, vec2i(3))) + 0.05 * curl;

  let cluster = sat(1.6 * clGfbm(p, vec2i(5), 0.9) - 0.3);
  let fine = points(p, 110, 0.3 * cluster, vec2f(0.18), 2).x;
  let coarse = points(p, 44, 0.3 * cluster, vec2f(0.18), 4).x;
  // Hooked fibres hang from tufts, beside which the flow bends down.
  let tufts = points(p, 40, 0.4 * cluster, vec2f(0.1, 0.3), 6);
  textureStore(outTex, id.xy, vec4f(max(fine, 0.8 * coarse), atan2(flow.y, flow.x), tufts));
}
