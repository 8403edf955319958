// Where there is cirrus, over hundreds of kilometres.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let p = (vec2f(id.xy) + 0.5) / vec2f(textureDimensions(outTex));
  let broad = clGfbm(p, vec2i(2, 3), 0.31);
  let streets = clGfbm(p, vec2i(4, 14), 0.59);
  let patches = 0.7 * clGfbm(p, vec2i(10, 14), 0.83) + 0.3 * clGfbm(p, vec2i(28, 40), 0.21);
  textureStore(outTex, id.xy, vec4f(sat3(vec3f(broad, streets, patches)), 1.0));
}
