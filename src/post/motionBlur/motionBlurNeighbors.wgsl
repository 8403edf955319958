// The motion that rules each tile and those around it, from where streaks may reach into it.
@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let count = vec2i(mbParams.tileCount);
  let tile = vec2i(id.xy);
  if (any(tile >= count)) {
    return;
  }
  var best = vec3f(0.0);
  var shortest = 1e8;
  for (var i = 0; i < 9; i++) {
    let offset = vec2i(i % 3, i / 3) - 1;
    let near = clamp(tile + offset, vec2i(0), count - 1);
    let m = mbTileMax[u32(near.y) * MB_MAX_TILES_X + u32(near.x)];
    shortest = min(shortest, m.w);
    // From a corner only streaks along the diagonal arrive.
    let isCorner = offset.x != 0 && offset.y != 0;
    let points = abs(dot(m.xy, vec2f(offset) * inverseSqrt(2.0))) > 0.7 * m.z;
    if (m.z > best.z && (!isCorner || points)) {
      best = m.xyz;
    }
  }
  mbNeighborMax[id.y * MB_MAX_TILES_X + id.x] = vec4f(best, shortest);
}
