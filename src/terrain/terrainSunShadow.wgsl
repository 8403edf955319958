// For each column of air over the island: the height up to which the hills hide the sun, and the hill's distance.
@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(id.xy >= vec2u(SIZE))) {
    return;
  }
  let xz = terrainParams.origin + (vec2f(id.xy) + 0.5) / f32(SIZE) * terrainParams.size;
  let L = terrainParams.sunBake;
  let across = max(length(L.xz), 0.0001);
  let dir = L.xz / across;
  let rise = L.y / across;
  var horizon = -10000.0;
  var distance = 0.0;
  var t = START;
  var step = STEP;
  for (var i = 0; i < STEPS; i++) {
    let uv = (xz + dir * t - terrainParams.origin) / terrainParams.size;
    // A sample is about as wide as the step to the next one.
    let level = log2(max(step * PER_TEXEL, 1.0));
    let hidden = textureSampleLevel(terrainShadowHeights, smpLinearClamp, uv, level).r - t * rise;
    if (hidden > horizon) {
      horizon = hidden;
      distance = t;
    }
    step *= GROWTH;
    t += step;
  }
  textureStore(terrainSunShadowOut, id.xy, vec4f(horizon, distance, 0.0, 1.0));
}
