// The inverse of `cloudsSample`: rows crowd toward the horizon.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = id.xy * vec2u(layer.pano.zw) + vec2u(layer.pano.xy);
  let size = textureDimensions(outTex);
  if (any(texel >= size)) {
    return;
  }
  let rd = cloudsPanoramaDir(texel, size);
  let m = cloudsMarch(rd, hash21(vec2f(texel)));
  textureStore(outTex, texel, clOver(vec4f(m.L, m.T), cloudsHigh(rd, TWO_PI / f32(size.x))));
}
