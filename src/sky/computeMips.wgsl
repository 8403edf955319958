// This workgroup's part of the newest level.
var<workgroup> texels: array<vec4f, WG_X * WG_Y>;

// Halves the shared texels to `width` squared; the invocations below it return their new texel.
fn halve(at: vec2u, width: u32) -> vec4f {
  let inside = all(at < vec2u(width));
  var mean = vec4f(0.0);
  if (inside) {
    let i = 2u * (2u * width * at.y + at.x);
    mean = 0.25 * (texels[i] + texels[i + 1u] + texels[i + 2u * width] + texels[i + 2u * width + 1u]);
  }
  workgroupBarrier();
  if (inside) {
    texels[width * at.y + at.x] = mean;
  }
  workgroupBarrier();
  return mean;
}

#if FROM_LEVEL == 0
fn firstTexel(at: vec2u, layer: u32) -> vec4f {
  let p = 2u * at;
  let upper = textureLoad(src0, p, layer, 0) + textureLoad(src0, p + vec2u(1u, 0u), layer, 0);
  let lower = textureLoad(src0, p + vec2u(0u, 1u), layer, 0) + textureLoad(src0, p + 1u, layer, 0);
  let mean = 0.25 * (upper + lower);
  textureStore(out1, at, layer, mean);
  return mean;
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
