fn hookDirectModulation(P: vec3f, N: vec3f) -> vec3f {
#if IS_WATER
  // The water shades its own sunlight.
  return vec3f(1.0);
#else
  return vec3f(cloudsShadow(P.xz));
#endif
}
