@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(id.xy >= textureDimensions(traceOut))) {
    return;
  }
  let jitter = fract(interleavedGradientNoise(vec2f(id.xy)) + cloudsTrace.frameNoise);
  let m = cloudsMarch(cloudsTracedDir(id.xy), jitter);
  textureStore(traceOut, id.xy, vec4f(m.L, m.T));
  // Kilometres fit into half floats.
  textureStore(depthOut, id.xy, vec4f(m.depth * 0.001, 1.0 - m.T, 0.0, 1.0));
}
