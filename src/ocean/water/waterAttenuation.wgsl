// Share of cascade c that is left over water of this depth: long waves fade far out, short ones near the
// waterline.
fn waterSurfaceCascadeAttenuation(c: i32, depth: f32) -> f32 {
  let shallow = WATER_FADE_FLOOR[c] * smoothstep(0.0, 0.6, depth);
  return mix(shallow, 1.0, smoothstep(0.0, WATER_FADE_DEPTH[c], depth));
}
