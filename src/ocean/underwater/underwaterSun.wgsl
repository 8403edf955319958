// Factor on the sunlight of a surface: what water, clouds and hills leave of it.

fn _uwThroughWater(P: vec3f) -> vec3f {
#if UNDERWATER_LIGHTING
  if (P.y >= frame.seaLevel + uwReach()) {
    return vec3f(1.0);
  }
#if UNDERWATER_LIGHTING == 2
  let water = uwMapLookup(P.xz, true);
  let depth = water.height - P.y;
#else
  let depth = uwMapLookup(P.xz, false).mean - P.y;
#endif
  if (depth <= 0.0) {
    return vec3f(1.0);
  }
  let way = depth / max(-waterSunRay(vec3f(0.0, 1.0, 0.0)).y, 0.15);
  var light = exp(-(frame.waterAbsorption + frame.waterScattering) * way);
#if UNDERWATER_LIGHTING == 2
  light *= _uwCaustics(P, depth, water);
#endif
  return mix(vec3f(1.0), light, smoothstep(0.0, 0.08, depth));
#else
  return vec3f(1.0);
#endif
}

fn hookDirectModulation(P: vec3f, N: vec3f) -> vec3f {
#if IS_WATER
  // The water shades its own sunlight.
  return vec3f(1.0);
#else
  var light = _uwThroughWater(P) * _uwCloudShadow(P.xz);
#if !HILL_SHADOW_SELF
  light *= _uwHillShadow(P);
#endif
  return light;
#endif
}
