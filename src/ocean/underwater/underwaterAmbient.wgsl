// Under water the light from all around is dim and blue-green.
fn hookAmbientModulation(P: vec3f, N: vec3f) -> vec3f {
#if UNDERWATER_LIGHTING && !IS_WATER
  if (P.y < frame.seaLevel + uwReach()) {
    let depth = max(uwMapLookup(P.xz, false).mean - P.y, 0.0);
    // The sky's light comes down askew. What the water itself scatters reaches deeper.
    let sky = 0.85 * exp(-(frame.waterAbsorption + frame.waterScattering) * 1.2 * depth);
    let glow = vec3f(0.0, 0.02, 0.04) * exp(-0.1 * depth);
    return mix(vec3f(1.0), sky + glow, smoothstep(0.0, 0.1, depth));
  }
#endif
  return vec3f(1.0);
}
