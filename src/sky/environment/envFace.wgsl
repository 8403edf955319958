@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(outCube).x;
  if (any(id.xy >= vec2u(size))) {
    return;
  }
  let dir = envCubeDir(envFace.index, id.xy, size);
  // Sunlit ground lies below the horizon: without it all shaded sides would be too dark.
  let ground = GROUND_ALBEDO * INV_PI * frame.sunColor * sat(frame.sunDir.y) * smoothstep(0.0, 0.1, -dir.y);
  let color = skyBehindClouds(dir, skyBackground(dir, REFLECTION_STAR_FACTOR) + ground);
  textureStore(outCube, id.xy, envFace.index, vec4f(color, 1.0));
}
