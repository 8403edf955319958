// A moving 4 by 4 dither: in any 16 successive frames a pixel passes through all 16 thresholds. No history smooths
// shadow maps, where the pattern would lie on the ground as a grid: there things change over whole, halfway.
fn lodFadeThreshold(pixel: vec2f) -> f32 {
#if PASS_DEPTH
  return 0.5;
#else
  let x = u32(floor(pixel.x)) + 3u * frame.frameIndex;
  let y = u32(floor(pixel.y)) + frame.frameIndex / 4u;
  let low = 8u * ((x ^ y) & 1u) + 4u * (y & 1u);
  let high = ((x ^ y) & 2u) + ((y >> 1u) & 1u);
  return (f32(low + high) + 0.5) / 16.0;
#endif
}

// Of two levels of detail drawn with the same fade, exactly one shows in each pixel.
fn lodFadeVisible(pixel: vec2f, fade: f32, outgoing: bool) -> bool {
  return (lodFadeThreshold(pixel) < fade) != outgoing;
}
