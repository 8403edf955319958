const HZ_STEPS = 16;

fn hazeExtinction(h: f32) -> f32 {
  let marine = HZ_MARINE_SIGMA * exp(-h / HZ_MARINE_H);
  return (marine + HZ_AEROSOL_SIGMA * exp(-h / HZ_AEROSOL_H)) * hazeParams.density;
}

// The hills' shadow in the air. Filtered, where the ground takes four exact texels.
fn hazeTerrainSun(P: vec3f) -> f32 {
#if HZ_TERRAIN
  let s = textureSampleLevel(terrainSunShadowTex, smpLinearClamp, terrainUvOf(P.xz), 0.0).rg;
  let w = 0.35 + 0.012 * s.g;
  return mix(1.0, smoothstep(-w, w, P.y - s.r), terrainParams.sunBaked);
#else
  return 1.0;
#endif
}

// Of the light v that is left after the shadow maps, what hills and clouds let through.
fn hazeVisibilityRest(P: vec3f, v: f32) -> f32 {
  var lit = v;
  if (lit > 0.0) {
    lit *= hazeTerrainSun(P);
  }
#if HZ_CLOUDS
  if (lit > 0.0) {
    // Clouds are looked up where the ray of light meets the sea.
    let L = frame.sunDir;
    lit *= cloudsShadow(P.xz - L.xz * max(P.y, 0.0) / max(L.y, 0.08));
  }
#endif
  return lit;
}

// How much of the air's light is sunlit, how close the march comes to the exact sum, and the distance. The first
// two change gently where the distance jumps, so they can be taken at half the resolution.
fn fragment(in: FSIn) -> vec4f {
  let R = hazeRay(in.uv);
  if (!hazeIsOn() || hazeParams.shafts <= 0.0) {
    return vec4f(0.0, 0.0, 0.0, R.dist);
  }
  let reach = min(R.dist, HZ_MARCH_RANGE);
  let jitter = hazeNoise(in.pos.xy);
  var depth = 0.0;
  var lit = 0.0;
  var all = 0.0;
  var last = 0.0;
  for (var i = 0; i < HZ_STEPS; i++) {
    // Steps crowd toward the camera, where shafts are thin.
    let u = (f32(i) + jitter) / f32(HZ_STEPS);
    let t = u * u * reach;
    let P = frame.cameraPos + R.dir * t;
    let sigma = hazeExtinction(max(P.y - frame.seaLevel, 0.0));
    depth += sigma * (t - last);
    last = t;
    let light = sigma * exp(-depth) * u * reach * 2.0 / f32(HZ_STEPS);
    lit += light * hazeVisibilityRest(P, sunShadowHard(P));
    all += light;
  }
  let exact = hazeInScatter(max(frame.cameraPos.y - frame.seaLevel, 0.0), R.dir.y, reach);
  return vec4f(lit / max(all, 1e-12), all / max(exact, 1e-12), 0.0, R.dist);
}
