@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(id.xy >= SIZE)) {
    return;
  }
  let at = (vec2f(id.xy) + 0.5) / vec2f(SIZE);
  let made = vlgGen(at.x, at.y);
#if HAS_FIELDS
  textureStore(vlgOutFields, id.xy, made.fields);
#endif
#if HAS_ALBEDO
  textureStore(vlgOutAlbedo, id.xy, made.albedo);
#endif
}
