// This workgroup's part of one level. The levels below are all made of it, since waiting for each other after
// every level costs the threads more than adding a few texels twice.
var<workgroup> texels: array<vec4f, WG_X * WG_Y>;

fn blockMean(at: vec2u, side: u32) -> vec4f {
  var sum = vec4f(0.0);
  for (var y = 0u; y < side; y++) {
    for (var x = 0u; x < side; x++) {
      sum += texels[WG_X * (side * at.y + y) + side * at.x + x];
    }
  }
  return sum / f32(side * side);
}

#if FROM_LEVEL == 0
// Makes the first two levels on the way.
fn firstTexel(at: vec2u, layer: u32) -> vec4f {
  var sum = vec4f(0.0);
  for (var i = 0u; i < 4u; i++) {
    let to = 2u * at + vec2u(i & 1u, i >> 1u);
    let p = 2u * to;
    let upper = textureLoad(src0, p, layer, 0) + textureLoad(src0, p + vec2u(1u, 0u), layer, 0);
    let lower = textureLoad(src0, p + vec2u(0u, 1u), layer, 0) + textureLoad(src0, p + 1u, layer, 0);
    let mean = 0.25 * (upper + lower);
    textureStore(out1, to, layer, mean);
    sum += mean;
  }
#if TO_LEVEL > 1
  textureStore(out2, at, layer, 0.25 * sum);
#endif
  return 0.25 * sum;
}
#else
fn firstTexel(at: vec2u, layer: u32) -> vec4f {
  return textureLoad(src5, at, layer, 0);
}
#endif

@compute @workgroup_size(WG_X, WG_Y)
fn main(
  @builtin(global_invocation_id) id: vec3u,
  @builtin(local_invocation_id) local: vec3u,
  @builtin(workgroup_id) group: vec3u,
) {
  let at = local.xy;
  texels[WG_X * at.y + at.x] = firstTexel(id.xy, id.z);
  workgroupBarrier();
  LOWER_LEVELS
}
