@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let xz = (vec2f(id.xy) + 0.5) * TEXEL + mapOrigin();
  let waves = underwaterLongWaves(xz, TEXEL);
  textureStore(uwOutA, id.xy, vec4f(waves.height - frame.seaLevel, waves.slope, sat(waves.foam)));
  textureStore(uwOutB, id.xy, vec4f(underwaterMeanLevel(xz) - frame.seaLevel, focusAt(xz), 0.0, 1.0));
}
