// The last known crests of the waves along the beach. Each station keeps two of them, by the parity of the wave's
// number, so that a wave stands in the same slot all along its crest.

struct BreakerCrest {
  // Top of the crest, and a point on the wave's back 0.4 m behind it.
  root: vec3f,
  back: vec3f,
  // Unit direction of travel in the x-z plane.
  dir: vec2f,
  // Below 0 shoaling, up to 1 plunging, above 1 a bore.
  b: f32,
  H: f32,
  // Height of the water ahead.
  trough: f32,
  // Of the wave, from 1; 0 without one.
  id: f32,
}

fn breakersCrestAt(station: u32, slot: u32) -> BreakerCrest {
  let at = 6u * station + 3u * slot;
  let root = breakersCrest[at];
  let back = breakersCrest[at + 1u];
  let way = breakersCrest[at + 2u];
  return BreakerCrest(root.xyz, back.xyz, way.xy, root.w, back.w, way.z, way.w);
}
