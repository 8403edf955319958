// The most weather within each cell, with the neighbours that a filtered look-up at its edge reaches.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let cells = textureDimensions(scOut);
  if (any(id.xy >= cells)) {
    return;
  }
  let size = vec2i(textureDimensions(scWeatherMap));
  let scale = vec2f(size) / vec2f(cells);
  let low = vec2i(floor(vec2f(id.xy) * scale - 0.5));
  let high = vec2i(ceil(vec2f(id.xy + 1u) * scale - 0.5));
  var most = 0.0;
  for (var y = low.y; y <= high.y; y++) {
    for (var x = low.x; x <= high.x; x++) {
      most = max(most, textureLoad(scWeatherMap, (vec2i(x, y) + size) % size, 0).r);
    }
  }
  textureStore(scOut, id.xy, vec4f(min(1.0, most + 1.0 / 255.0), 0.0, 0.0, 1.0));
}
