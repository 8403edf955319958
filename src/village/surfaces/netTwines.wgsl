// Netting: its twines while they are wider than a pixel, and beyond that their mean.

struct NetLook {
  cover: f32,
  shade: f32,
  slope: vec2f,
  // 1 where single twines can no longer be seen.
  far: f32,
}

// Four meshes to a repeat.
fn netLook(uv: vec2f, mesh: f32) -> NetLook {
  let scale = 1.0 / (4.0 * max(mesh, 0.02));
  let px = (abs(vlmDUVdx) + abs(vlmDUVdy)) * scale;
  let far = smoothstep(0.05, 0.1, max(px.x, px.y));
  let net = vlmTap(vlgNet, uv * scale, vec2f(scale));
  return NetLook(net.r, mix(0.5, 1.05, net.g), vlmSlopeOf(net.ba) * (1.0 - far), far);
}
