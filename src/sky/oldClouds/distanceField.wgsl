// Carries the distances along one axis; the largest of the three axes' distances counts. The first pass finds cells
// that may hold cloud.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = vec3i(textureDimensions(src));
  var nearest = FARTHEST;
  for (var n = -REACH; n <= REACH; n++) {
    let cell = vec3i(id) + n * AXIS;
    if (cell.z < 0 || cell.z >= size.z) {
      continue;
    }
    let place = vec3i((cell.xy + size.xy) % size.xy, cell.z);
    let stored = round(255.0 * textureLoad(src, place, 0).r);
    let before = select(stored, select(FARTHEST, 0.0, stored < 0.5), IS_FIRST);
    nearest = min(nearest, max(before, f32(abs(n))));
  }
  textureStore(outTex, id, vec4f(nearest / 255.0, 0.0, 0.0, 1.0));
}
