// Adds the cirrus, and finds the distance at which a block moves across the picture: that of the nearest cloud.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(highOut);
  if (any(id.xy >= size)) {
    return;
  }
  let rd = cloudsTracedDir(id.xy);
  var high = vec4f(0.0, 0.0, 0.0, 1.0);
  if (rd.y > -0.01) {
    high = cloudsHigh(rd, layer.camTan.y * 2.0 / layer.viewSize.y);
  }
  textureStore(highOut, id.xy, high);

  var nearest = vec2f(1e9, 0.0);
  for (var i = 0; i < 9; i++) {
    let place = clamp(vec2i(id.xy) + vec2i(i % 3, i / 3) - 1, vec2i(0), vec2i(size) - 1);
    let d = textureLoad(traceDepth, place, 0).rg;
    if (d.g > 0.15 && d.r < nearest.r) {
      nearest = d;
    }
  }
  if (nearest.g == 0.0) {
    nearest = textureLoad(traceDepth, id.xy, 0).rg;
  }
  textureStore(motionOut, id.xy, vec4f(nearest, 0.0, 1.0));
}
