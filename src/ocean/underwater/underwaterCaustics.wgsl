fn _uwCaustics(P: vec3f, depth: f32, water: UwMapSample) -> vec3f {
  let dx = lightDPdx.xz;
  let dy = lightDPdy.xz;
#if REFRACTION_CLIP
  return causticsSampleBakedMono(P, depth, water.slope, water.foam, dx, dy, water.detailK);
#else
  return causticsSampleBaked(P, depth, water.slope, water.foam, dx, dy, water.detailK);
#endif
}
