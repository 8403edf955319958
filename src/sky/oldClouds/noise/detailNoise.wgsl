@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let p = (vec3f(id) + 0.5) / vec3f(textureDimensions(outTex));
  textureStore(outTex, id, vec4f(sat3(vec3f(clCells(p, 4), clCells(p, 8), clCells(p, 16))), 1.0));
}
