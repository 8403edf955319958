// A photographer's grey sweep with one softbox, whose azimuth is the frame's debug.x.
fn studioEnvSpecular(R: vec3f, roughness: f32) -> vec3f {
  let sweep = mix(vec3f(0.035, 0.04, 0.045), vec3f(0.55, 0.57, 0.6), smoothstep(-0.35, 0.85, R.y));
  let azimuth = atan2(R.x, R.z) - frame.debug.x;
  let width = 0.35 + 1.6 * roughness;
  let height = smoothstep(-0.05, 0.3, R.y) * (1.0 - smoothstep(0.55, 0.98, R.y));
  let box = exp(-azimuth * azimuth / (width * width)) * height;
  return (sweep + box * vec3f(2.4, 2.35, 2.25) / (1.0 + 3.0 * roughness)) * frame.envIntensity;
}

fn studioEnvDiffuse(N: vec3f) -> vec3f {
  return mix(vec3f(0.05, 0.055, 0.06), vec3f(0.3, 0.31, 0.33), 0.5 * N.y + 0.5) * frame.envIntensity;
}

fn _envSpecular(R: vec3f, roughness: f32) -> vec3f {
#if STUDIO_LIGHTING
  return studioEnvSpecular(R, roughness);
#else
  return hookEnvSpecular(R, roughness);
#endif
}

#if RECEIVE_SHADOWS && UNDERWATER_LIGHTING && !IS_WATER && !STUDIO_LIGHTING
// Looks up from several of the places where light may have entered the water, and from more of them where a shadow
// ends: the history hardly smooths what one sees through moving water or under its moving net of light. The water
// stands at this level.
fn _shadowInWater(P: vec3f, N: vec3f, pixel: vec2f, level: f32) -> f32 {
  const TAPS = 6;
  const ROUNDS = 3;
  var lit = 0.0;
  var taps = 0.0;
  for (var round = 0; round < ROUNDS; round++) {
    for (var i = 0; i < TAPS; i++) {
      // So many pixels shift the hook's noise by an even share.
      let shift = (f32(i) + f32(round) / f32(ROUNDS)) / f32(TAPS) / 3.555;
      lit += sunShadowHard(hookShadowPosition(P, N, pixel + vec2f(shift, 0.0)));
    }
    taps += f32(TAPS);
    if (lit == 0.0 || lit == taps) {
      break;
    }
  }
  lit /= taps;
#if !REFRACTION_CLIP
  // What stands in the water itself. What stands above it would cast a second shadow: its light is bent. Off the
  // surface, for the casters are coarse.
  let entry = P + frame.sunDir * (level - P.y) / max(frame.sunDir.y, 0.1);
  lit *= mix(0.2, 1.0, sunShadowBetween(P + 0.12 * frame.sunDir, entry, N, pixel));
#endif
  return lit;
}
#endif

// The key light as it arrives at the surface: modulated and shadowed.
fn _keyLight(s: Surface, P: vec3f, N: vec3f, dotNL: f32, pixel: vec2f) -> vec3f {
#if STUDIO_LIGHTING
  return frame.sunColor;
#else
  if (dotNL <= 0.0 && all(s.translucency <= vec3f(0.0))) {
    return vec3f(0.0);
  }
  var color = frame.sunColor * hookDirectModulation(P, N);
#if MATERIAL_SUN_MODULATION
  color *= materialSunModulation(P, N);
#endif
  if (all(color <= vec3f(0.0))) {
    return vec3f(0.0);
  }
#if !RECEIVE_SHADOWS
  return color;
#else
  let shadowP = hookShadowPosition(P, N, pixel);
#if UNDERWATER_LIGHTING && !IS_WATER
  if (shadowP.y > P.y) {
    return color * _shadowInWater(P, N, pixel, shadowP.y);
  }
#endif
#if REFRACTION_CLIP
  return color * sunShadowHard(shadowP);
#else
  // A thin surface lit from behind is looked up on its lit side: on the other it would shade itself.
  return color * sunShadow(shadowP, select(-N, N, dotNL > 0.0), pixel);
#endif
#endif
#endif
}

// Radiance from P towards the unit vector V.
fn shadeSurface(s: Surface, P: vec3f, V: vec3f, pixel: vec2f) -> vec3f {
  lightDPdx = dpdx(P);
  lightDPdy = dpdy(P);

  let N = s.normal;
  let rough = clamp(s.roughness, 0.03, 1.0);
  let diffuseColor = s.albedo * (1.0 - s.metalness);
  let specF0 = mix(vec3f(0.04 * s.specularIntensity), s.albedo, s.metalness);
  let specF90 = mix(s.specularIntensity, 1.0, s.metalness);
  var acc: LightAccum;

  let L = frame.sunDir;
  let dotNL = sat(dot(N, L));
  let lightColor = _keyLight(s, P, N, dotNL, pixel);
  let irradiance = dotNL * lightColor;
  acc.directDiffuse += irradiance * diffuseColor * INV_PI;
  acc.directSpecular += irradiance * BRDF_GGX(L, V, N, specF0, specF90, rough);
#if SHEEN
  acc.directSpecular += irradiance * BRDF_Sheen(L, V, N, s.sheenColor, max(s.sheenRoughness, 0.07));
#endif
  // Without the angle's cosine, so that leaves glow when lit from behind.
  acc.directDiffuse += s.translucency * lightColor;

#if !STUDIO_LIGHTING
  hookLocalLights(s, P, N, V, &acc);
#endif

  // Rough surfaces reflect from nearer their normal.
  let R = normalize(mix(reflect(-V, N), N, rough * rough));
#if STUDIO_LIGHTING
  let envIrr = studioEnvDiffuse(N) * PI * s.envIntensity;
#else
  let envIrr = hookEnvDiffuse(N) * PI * s.envIntensity;
#endif
  let radiance = _envSpecular(R, rough) * s.envIntensity;
  var single = vec3f(0.0);
  var multi = vec3f(0.0);
  multiscatter(N, V, specF0, specF90, rough, &single, &multi);
  let scattered = single + multi;
  let diffuseMS = diffuseColor * (1.0 - max(scattered.r, max(scattered.g, scattered.b)));
  acc.indirectSpecular += radiance * single + multi * envIrr * INV_PI;
  acc.indirectDiffuse += diffuseMS * envIrr * INV_PI;
#if !STUDIO_LIGHTING
  acc.indirectDiffuse += hookBounce(P, N) * diffuseColor;
#endif

  let specAO = sat(pow(sat(dot(N, V)) + s.ao, exp2(-16.0 * rough - 1.0)) - 1.0 + s.ao);
#if STUDIO_LIGHTING
  let amb = vec3f(1.0);
#else
  let amb = hookAmbientModulation(P, N);
#endif
  acc.indirectDiffuse *= s.ao * amb;
  acc.indirectSpecular *= specAO * amb;

  var color = acc.directDiffuse + acc.directSpecular + acc.indirectDiffuse + acc.indirectSpecular;
#if SHEEN
  color += s.sheenColor * envIrr * INV_PI * 0.5 * s.ao * amb;
#endif
#if CLEARCOAT
  let ccN = s.clearcoatNormal;
  let ccRough = clamp(s.clearcoatRoughness, 0.03, 1.0);
  let ccSpec = sat(dot(ccN, L)) * lightColor * BRDF_GGX(L, V, ccN, vec3f(0.04), 1.0, ccRough);
  let Fcc = F_Schlick(vec3f(0.04), 1.0, sat(dot(ccN, V))) * s.clearcoat;
  let ccRad = _envSpecular(reflect(-V, ccN), ccRough) * amb * specAO;
  color = color * (1.0 - Fcc) + ccSpec * s.clearcoat + ccRad * Fcc;
#endif
  return color + s.emissive;
}
