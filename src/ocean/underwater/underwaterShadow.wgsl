// The sunlight of a submerged surface is shadowed where its ray enters the water.
fn hookShadowPosition(P: vec3f, N: vec3f, pixel: vec2f) -> vec3f {
#if UNDERWATER_LIGHTING && !IS_WATER
  if (P.y >= frame.seaLevel + uwReach()) {
    return P;
  }
#if UNDERWATER_LIGHTING == 2
  let water = uwMapLookup(P.xz, true);
  let height = water.height;
  let surfaceN = normalize(vec3f(-water.slope.x, 1.0, -water.slope.y));
#else
  let height = uwMapLookup(P.xz, false).mean;
  let surfaceN = vec3f(0.0, 1.0, 0.0);
#endif
  let depth = height - P.y;
  if (depth <= 0.0) {
    return P;
  }
  let toSun = -waterSunRay(surfaceN);
  let entry = P + toSun * depth / max(toSun.y, 0.15);
  // Ripples blur the shadow, the more the deeper it falls. The noise moves every frame, to be averaged.
  let noise = interleavedGradientNoise(pixel + f32(frame.frameIndex % 64u) * 5.588238);
  let radius = sqrt(fract(1.618034 * noise + 0.31)) * min(0.07 * depth, 0.5);
  let angle = TWO_PI * noise;
  return entry + vec3f(cos(angle), 0.0, sin(angle)) * radius;
#else
  return P;
#endif
}
