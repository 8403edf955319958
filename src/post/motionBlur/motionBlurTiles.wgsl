const THREADS = WG_X * WG_Y;

// The longest streak so far, its squared length, and that of the shortest.
var<workgroup> streaks: array<vec4f, THREADS>;

fn longer(a: vec4f, b: vec4f) -> vec4f {
  return vec4f(select(a.xyz, b.xyz, b.z > a.z), min(a.w, b.w));
}

// The longest and the shortest motion in a tile, of which each thread looks at two by two pixels.
@compute @workgroup_size(WG_X, WG_Y)
fn main(
  @builtin(workgroup_id) tile: vec3u,
  @builtin(local_invocation_id) thread: vec3u,
  @builtin(local_invocation_index) index: u32,
) {
  let corner = vec2f(tile.xy) * MB_TILE + 2.0 * vec2f(thread.xy) + 0.5;
  var streak = vec4f(0.0, 0.0, -1.0, 1e8);
  for (var i = 0u; i < 4u; i++) {
    let uv = (corner + vec2f(f32(i & 1u), f32(i >> 1u))) / mbParams.outSize;
    let v = mbStreakAt(uv, mbDepthAt(uv));
    let length2 = dot(v, v);
    streak = longer(streak, vec4f(v, length2, length2));
  }
  streaks[index] = streak;
  workgroupBarrier();
  for (var stride = 64u; stride > 0u; stride >>= 1u) {
    if (index < stride && index + stride < THREADS) {
      streaks[index] = longer(streaks[index], streaks[index + stride]);
    }
    workgroupBarrier();
  }
  if (index == 0u) {
    let all = streaks[0];
    mbTileMax[tile.y * MB_MAX_TILES_X + tile.x] = vec4f(all.xy, sqrt(all.zw));
  }
}
