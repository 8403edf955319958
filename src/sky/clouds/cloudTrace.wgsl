// One pixel of each block of the history is traced per frame.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(id.xy >= textureDimensions(scOutColor))) {
    return;
  }
  let dir = scRay(scSourceUV(vec2f(id.xy)));
  // The golden ratio spreads the first steps of the following frames evenly.
  let noise = textureLoad(scBlue, id.xy % textureDimensions(scBlue), 0).r;
  let dither = fract(noise + scf.clock.x * 0.61803398875);
  let cone = 2.0 * scf.position.w / vec2f(scf.viewport.y, scf.viewport.w);
  let maxSteps = u32(scf.march.y);
  let m = scMarch(scf.position.xyz, dir, dither, cone.x, cone.y, maxSteps);
  textureStore(scOutColor, id.xy, vec4f(m.color, m.alpha));
  // Kilometres fit into half floats.
  textureStore(scOutMeta, id.xy, vec4f(m.depth * 0.001, 1.0, f32(m.steps) / f32(maxSteps), 0.0));
}
