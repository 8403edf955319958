// The billows of whole clouds, and two smooth fields that stir their details.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let p = (vec3f(id) + 0.5) / vec3f(textureDimensions(outTex));
  let billows = clBillows(p, 4);
  // Gradient noise breaks the billows' regularity and leaves their round tops.
  let lift = sat(0.9 * clPerlinFbm(p, 4) + 0.5);
  let shape = billows + 0.5 * lift * (1.0 - billows);
  let stir = 0.7 * vec2f(clGnoise(p + 0.31, 4), clGnoise(p + 0.67, 4)) + 0.5;
  textureStore(outTex, id, sat4(vec4f((shape - 0.42) / 0.5, stir, 1.0)));
}

fn sat4(v: vec4f) -> vec4f {
  return clamp(v, vec4f(0.0), vec4f(1.0));
}
