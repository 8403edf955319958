// 0 where a cell may hold cloud: no place in it has more weather than its texels and their neighbours.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(outTex);
  let texels = vec2i(textureDimensions(weatherTex));
  var most = vec4f(0.0);
  for (var y = -1; y <= 2; y++) {
    for (var x = -1; x <= 2; x++) {
      let place = (2 * vec2i(id.xy) + vec2i(x, y) + texels) % texels;
      most = max(most, textureLoad(weatherTex, place, 0));
    }
  }
  let c = clamp(clCover(most.ra, layer.sdfCoverage), vec2f(0.0), vec2f(1.0));
  let small = select(-1.0, clSmallTop(c.x, most.g, most.b), c.x > 0.0);
  let big = select(-1.0, clBigTop(c.y, most.b), c.y > 0.0);
  let reaches = max(small, big) > f32(id.z) / f32(size.z);
  textureStore(outTex, id, vec4f(select(1.0, 0.0, reaches)));
}
