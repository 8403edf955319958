// The inverse of `cloudsSample`: rows crowd toward the horizon.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = id.xy * u32(scf.pano.z) + vec2u(scf.pano.xy);
  let size = textureDimensions(scPano);
  if (any(texel >= size)) {
    return;
  }
  let uv = (vec2f(texel) + 0.5) / vec2f(size);
  let elevation = radians(uv.y * uv.y * 94.0 - 4.0);
  let azimuth = uv.x * TWO_PI;
  let dir = vec3f(cos(elevation) * cos(azimuth), sin(elevation), cos(elevation) * sin(azimuth));
  let cone = TWO_PI / f32(size.x);
  let m = scMarch(scf.position.xyz, dir, 0.5, cone, cone, 128u);
  textureStore(scPano, texel, vec4f(m.color, 1.0 - m.alpha));
}
