const STEP = 0.35;

@compute @workgroup_size(WG_X)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (id.x >= SLOTS) {
    return;
  }
  let p = queryInputs[id.x].xy;
  let height = waterQueryHeightAtXZ(p);
  let east = waterQueryHeightAtXZ(p + vec2f(STEP, 0.0));
  let south = waterQueryHeightAtXZ(p + vec2f(0.0, STEP));
  let normal = normalize(vec3f((height - east) / STEP, 1.0, (height - south) / STEP));
#if TERRAIN
  let ground = terrainHeightAt(p);
#else
  let ground = -500.0;
#endif
  queryResults[id.x] = vec4f(height, normal.x, normal.z, ground);
}
