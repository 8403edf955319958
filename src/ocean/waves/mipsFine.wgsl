// Levels 1 to 5 of one texture. A workgroup covers 32 × 32 texels of level 0, a thread 4 × 4 of them; the
// threads meet only once, since waiting costs more than adding a few values twice.

var<workgroup> level2: array<vec4f, 64>;

fn source(layer: u32, p: vec2u) -> vec4f {
  return mipSrc[2u * ((layer * FFT_N + p.y) * FFT_N + p.x) + MIP_TEXTURE];
}

// Mean of the square of `side` × `side` values of level 2 that starts at p.
fn mean(p: vec2u, side: u32) -> vec4f {
  var sum = vec4f(0.0);
  for (var i = 0u; i < side * side; i++) {
    sum += level2[(p.y + i / side) * 8u + p.x + i % side];
  }
  return sum / f32(side * side);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(local_invocation_id) local: vec3u, @builtin(workgroup_id) group: vec3u) {
  let layer = group.z;
  let texel = group.xy * 8u + local.xy;
  var sum = vec4f(0.0);
  for (var i = 0u; i < 4u; i++) {
    let p = 2u * texel + vec2u(i & 1u, i >> 1u);
    let value = 0.25 * (source(layer, 2u * p) + source(layer, 2u * p + vec2u(1u, 0u))
      + source(layer, 2u * p + vec2u(0u, 1u)) + source(layer, 2u * p + 1u));
    textureStore(out1, p, layer, value);
    sum += value;
  }
  textureStore(out2, texel, layer, 0.25 * sum);
  level2[local.y * 8u + local.x] = 0.25 * sum;
  workgroupBarrier();

  if (all(local.xy < vec2u(4u))) {
    textureStore(out3, group.xy * 4u + local.xy, layer, mean(2u * local.xy, 2u));
  }
  if (all(local.xy < vec2u(2u))) {
    textureStore(out4, group.xy * 2u + local.xy, layer, mean(4u * local.xy, 4u));
  }
  if (all(local.xy == vec2u(0u))) {
    let value = mean(vec2u(0u), 8u);
    textureStore(out5, group.xy, layer, value);
    mipMid[2u * (layer * 64u + group.y * 8u + group.x) + MIP_TEXTURE] = value;
  }
}
