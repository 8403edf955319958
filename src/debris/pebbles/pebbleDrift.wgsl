fn _pebbleNoise(xz: vec2f) -> f32 {
  return textureSampleLevel(terrainDetailTex, smpLinearRepeat, xz / 9.0, 4.0).a;
}

// From a pebble's slot to where it has been washed: up the slope of a noise, by no more than PEBBLE_DRIFT. z tells
// how many others gather there, 0 to 1.
fn pebbleDrift(slot: vec2f) -> vec3f {
  let step = 0.3;
  let here = _pebbleNoise(slot);
  let rise = vec2f(_pebbleNoise(slot + vec2f(step, 0.0)), _pebbleNoise(slot + vec2f(0.0, step))) - here;
  let way = 2.5 * rise;
  return vec3f(way * min(1.0, PEBBLE_DRIFT / max(length(way), 1e-5)), smoothstep(0.4, 0.6, here));
}
