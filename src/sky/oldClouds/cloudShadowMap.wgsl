const SHADOW_STEPS = 8;

// Follows the key light from the sea up through the clouds.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = cloudsShadowTexel(id.xy, layer.shadow.w);
  let size = textureDimensions(outTex);
  if (any(texel >= size)) {
    return;
  }
  let ground = cloudsShadowPlace(texel, size, layer.shadow) - layer.camXZ;
  let height = max(frame.sunDir.y, 0.08);
  let start = layer.bottom / height;
  let step = (layer.top - layer.bottom) / height / f32(SHADOW_STEPS);
  var sum = 0.0;
  for (var i = 0; i < SHADOW_STEPS; i++) {
    sum += clMeanDensityAt(vec3f(ground.x, 0.0, ground.y) + frame.sunDir * (start + (f32(i) + 0.5) * step));
  }
  // Much of the light that a cloud takes from the beam still comes down.
  textureStore(outTex, texel, vec4f(exp(-0.5 * sum * layer.densityScale * step), 0.0, 0.0, 1.0));
}
