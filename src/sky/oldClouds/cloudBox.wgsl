// The range of the colours just traced around each block.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(minOut);
  if (any(id.xy >= size)) {
    return;
  }
  var low = vec4f(10000.0);
  var high = vec4f(-10000.0);
  for (var i = 0; i < 9; i++) {
    let place = clamp(vec2i(id.xy) + vec2i(i % 3, i / 3) - 1, vec2i(0), vec2i(size) - 1);
    let c = clOver(textureLoad(traceTex, place, 0), textureLoad(highTrace, place, 0));
    low = min(low, c);
    high = max(high, c);
  }
  textureStore(minOut, id.xy, low);
  textureStore(maxOut, id.xy, high);
}
