@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  var weights = array<f32, 5>(1.0, 4.0, 6.0, 4.0, 1.0);
  let last = vec2i(textureDimensions(gbRaw)) - 1;
  var sum = vec4f(0.0);
  for (var y = -2; y <= 2; y++) {
    for (var x = -2; x <= 2; x++) {
      let texel = clamp(vec2i(id.xy) + vec2i(x, y), vec2i(0), last);
      sum += textureLoad(gbRaw, texel, 0) * weights[x + 2] * weights[y + 2] / 256.0;
    }
  }
  textureStore(gbMapOut, id.xy, sum);
}
