@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = id.xy * u32(scf.pano.z) + vec2u(scf.pano.xy);
  let size = textureDimensions(scPano);
  if (any(texel >= size)) {
    return;
  }
  let dir = cloudsPanoramaDir(texel, size);
  let cone = TWO_PI / f32(size.x);
  let m = scMarch(scf.position.xyz, dir, 0.5, cone, cone, 128u);
  textureStore(scPano, texel, vec4f(m.color, 1.0 - m.alpha));
}
