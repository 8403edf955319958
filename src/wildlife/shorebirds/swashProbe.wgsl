@compute @workgroup_size(WG_X) fn main(@builtin(global_invocation_id) id: vec3u) {
  let i = id.x;
  if (i >= SWASH_POINTS || swashIn[i].w <= 0.5) {
    return;
  }
  let xz = swashIn[i].xy;
  let ground = terrainHeightAt(xz);
  let s = shoreEvaluateNoNormal(xz, frame.seaLevel - ground, ground);
  swashOut[i] = vec4f(s.runup, s.inland, s.dRdt, s.tau);
}
