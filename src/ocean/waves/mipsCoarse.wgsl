// Levels 6 to 8 of one texture, from the 8 × 8 texels of level 5.

fn mean(layer: u32, p: vec2u, side: u32) -> vec4f {
  var sum = vec4f(0.0);
  for (var i = 0u; i < side * side; i++) {
    sum += mipMid[2u * (layer * 64u + (p.y + i / side) * 8u + p.x + i % side) + MIP_TEXTURE];
  }
  return sum / f32(side * side);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  textureStore(out6, id.xy, id.z, mean(id.z, 2u * id.xy, 2u));
  if (all(id.xy < vec2u(2u))) {
    textureStore(out7, id.xy, id.z, mean(id.z, 4u * id.xy, 4u));
  }
  if (all(id.xy == vec2u(0u))) {
    textureStore(out8, id.xy, id.z, mean(id.z, vec2u(0u), 8u));
  }
}
