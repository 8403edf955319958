const SHADOW_STEPS = 16;

// Follows the key light from the sea up through the clouds.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = cloudsShadowTexel(id.xy, scf.shadow.w);
  let size = textureDimensions(scShadow);
  if (any(texel >= size)) {
    return;
  }
  let xz = cloudsShadowPlace(texel, size, scf.shadow);
  let L = vec3f(frame.sunDir.x, max(frame.sunDir.y, 0.08), frame.sunDir.z);
  let start = scs.shell.x / L.y;
  let step = scs.shell.y / L.y / f32(SHADOW_STEPS);
  var depth = 0.0;
  for (var i = 0; i < SHADOW_STEPS && depth <= 12.0; i++) {
    let p = vec3f(xz.x, 0.0, xz.y) + L * (start + (f32(i) + 0.5) * step);
    depth += scLightDensity(p, scs.shell.w, vec2f(2.0), false) * scs.shell.z * step;
  }
  // Some light is scattered through even the thickest cloud.
  textureStore(scShadow, texel, vec4f(0.8 * exp(-depth) + 0.2 * exp(-0.25 * depth), 0.0, 0.0, 1.0));
}
