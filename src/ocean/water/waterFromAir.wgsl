// The sea seen from the air: what it reflects, what lies under it along the refracted ray, the sun's glint
// and the foam.

// What a wave mirrors of the next one: the height of the sky that it shows, and how much of that light is left.
const WATER_NEXT_WAVE_RISE = 0.35;
const WATER_NEXT_WAVE_SHARE = 0.4;

// What the refracted ray ends on.
struct WaterFloor {
  color: vec3f,
  uv: vec2f,
  depth: f32,
}

// Water between the surface and the terrain along the refracted ray T, in metres.
fn waterColumn(w: WaterPixel, T: vec3f) -> f32 {
  var column = 400.0;
#if WATER_TERRAIN
  let down = max(-T.y, 0.04);
  column = max(w.P.y - w.groundH, 0.0) / down;
  if (column < 100.0) {
    let first = w.P.y - terrainHeightAt(w.P.xz + T.xz * min(column, 200.0));
    let middle = 0.5 * (column + max(first, 0.0) / down);
    column = max(w.P.y - terrainHeightAt(w.P.xz + T.xz * min(middle, 200.0)), 0.0) / down;
  }
#endif
  return clamp(column, 0.0, 400.0);
}

// Metres to what stands straight behind the surface: a hull or a pile there ends the refracted ray before the
// terrain does.
fn waterClearance(w: WaterPixel) -> f32 {
  let depth = _waterSceneDepthAt(w.uv);
  if (depth <= 0.0) {
    return 400.0;
  }
  return length(w.posV) * max(viewDepth(depth) / max(-w.posV.z, 1e-3) - 1.0, 0.0);
}

#if WATER_REFRACTION
// The refraction image at device coordinates, where the surface is `surface` metres deep in the view; x of the
// second result: coverage, y: anything drawn, z: behind the surface.
fn waterRefracted(ndc: vec2f, surface: f32, bed: ptr<function, WaterFloor>) -> vec3f {
  let uv = _waterRefrUV(ndc);
  let color = textureSampleLevel(waterRefrColor, smpLinearClamp, uv, 0.0);
  let size = textureDimensions(waterRefrDepth);
  let depth = textureLoad(waterRefrDepth, min(vec2u(uv * vec2f(size)), size - 1u), 0).x;
  // The colour mixes four texels: at the rim of a float or a pile above the water, some of them show it.
  let corner = vec2u(max(uv * vec2f(size) - 0.5, vec2f(0.0)));
  var nearest = 0.0;
  for (var i = 0u; i < 4u; i++) {
    let texel = min(corner + vec2u(i & 1u, i >> 1u), size - 1u);
    nearest = max(nearest, textureLoad(waterRefrDepth, texel, 0).x);
  }
  let behind = viewDepth(nearest) > min(WATER_BEHIND + surface, WATER_FAR);
  if (color.a > 0.5 && depth > 0.0 && behind) {
    (*bed).color = color.rgb / color.a;
    (*bed).depth = depth;
  }
  return vec3f(color.a, select(0.0, 1.0, depth > 0.0), select(0.0, 1.0, behind));
}
#endif

// Finds the floor at the end of the refracted ray: in the refraction image, else in the opaque scene.
fn waterFloor(w: WaterPixel, end: vec3f) -> WaterFloor {
  let clear = frame.viewProjNoJitter * vec4f(end, 1.0);
  let ndc = clear.xy / max(clear.w, 1e-4);
  let uvR = vec2f(0.5 * ndc.x + 0.5, 0.5 - 0.5 * ndc.y);
  let onScreen = all(uvR > vec2f(0.0)) && all(uvR < vec2f(1.0));
  let depthR = _waterSceneDepthAt(uvR);
  let open = onScreen && w.posV.z + viewDepth(depthR) > WATER_BEHIND;
  var bed = WaterFloor(vec3f(0.0), w.uv, 0.0);
  var found = false;

#if WATER_REFRACTION
  let clip = frame.viewProj * vec4f(end, 1.0);
  // The bent ray ends lower in the picture, where the surface is nearer. From high enough one can tell how near, and
  // whether what stands there is a coral under water or a hull above it.
  let rise = frame.cameraPos.y - w.P.y;
  let nearer = clip.w * rise / max(frame.cameraPos.y - end.y, 1e-3);
  let surface = mix(-w.posV.z, min(nearer, -w.posV.z), smoothstep(0.4, 1.0, rise));
  waterTrace.sampled = waterRefracted(clip.xy / max(clip.w, 1e-4), surface, &bed);
  let covered = waterTrace.sampled.x > 0.5 && waterTrace.sampled.y > 0.5;
  if (covered && waterTrace.sampled.z > 0.5) {
    bed.uv = uvR;
    found = true;
  } else if (covered) {
    // Something stands in front of the surface there: look straight behind this pixel instead.
    let straight = waterRefracted(vec2f(2.0 * w.uv.x - 1.0, 1.0 - 2.0 * w.uv.y), -w.posV.z, &bed);
    found = straight.x > 0.5 && straight.y > 0.5 && straight.z > 0.5;
  }
#endif

  waterTrace.refracted = found;
  let uvO = select(w.uv, uvR, open);
  if (!found) {
    let color = textureSampleLevel(waterSceneColor, smpLinearClamp, uvO, 0.0).rgb;
    return WaterFloor(color, uvO, select(_waterSceneDepthAt(w.uv), depthR, open));
  }
  // Only the opaque scene shows the ripples of wet sand under a thin film.
  let film = 1.0 - smoothstep(0.04, 0.3, w.swash.thickness);
  if (film > 0.0) {
    bed.color = mix(bed.color, textureSampleLevel(waterSceneColor, smpLinearClamp, uvO, 0.0).rgb, film);
  }
  return bed;
}

// Light that comes through the water toward the viewer, the floor's and the water's own.
fn waterTransmitted(w: WaterPixel, N: vec3f) -> vec3f {
  let up = vec3f(0.0, 1.0, 0.0);
  let L = frame.sunDir;
  let refracted = refract(-w.V, N, 1.0 / WATER_IOR);
  let T = normalize(vec3f(refracted.x, min(refracted.y, -0.08), refracted.z));
  let toFloor = waterColumn(w, T);
  let column = min(toFloor, waterClearance(w));
  var crest = 1e4;
#if WATER_SHORE
  crest = shoreCrestPath(w.lagXZ, w.depth, T);
#endif
  var bed = waterFloor(w, w.P + T * min(column, 80.0));
  if (crest < column) {
    bed.color = skyReflectionRadiance(normalize(vec3f(T.x, max(abs(T.y), 0.03), T.z)));
  }
  // A post or a rock on the floor ends the path early. The image's texels are two pixels wide, and the floor
  // itself must not count as such an object for their sake.
  let object = viewPositionFromViewZ(bed.uv, -viewDepth(bed.depth));
  let free = distance(object, w.posV) + 2.0 * w.footprint;
  let path = min(clamp(min(toFloor, free), 0.0, 400.0), crest);
  waterTrace.path = path;
  waterTrace.behind = bed.color;

  let bubbles = w.surf.aeration;
  var absorb = frame.waterAbsorption;
  var scatter = frame.waterScattering + 1.6 * bubbles;
#if WATER_SHORE
  var sand = 1.0;
#if WATER_SHORE_SIM
  sand = 1.8 * sat(2.5 * w.simState.x) + 0.45;
#endif
  let medium = shoreSurfMedium(w.P.xz, w.depth);
  absorb += medium.absorb * sand;
  scatter += medium.scatter * sand;
#endif
  let extinct = absorb + scatter;

  // Scattering along the ray, integrated analytically: the light fades with depth on its way in, too.
  let Ls = -refract(-L, up, 1.0 / WATER_IOR);
  let descent = max(-T.y, 0.15);
  let kSun = extinct * (1.0 + descent / max(Ls.y, 0.1));
  let kSky = extinct * (1.0 + descent / 0.75);
  let phase = 0.7 * waterPhaseHG(dot(T, Ls), 0.86) + 0.3 / (4.0 * PI);
  let back = scatter * mix(mat.backscatter, 0.06, sat(2.0 * bubbles));
  let albedo = 1.32 * back / (absorb + back);
  let sun = w.sunLight * (1.0 - fresnelDielectric(max(L.y, 0.02), WATER_IOR));
  let fromSun = sun * (scatter * phase + albedo * extinct * INV_PI) * (1.0 - exp(-kSun * path)) / kSun;
  let fromSky = frame.skyIrradiance * (0.25 * scatter + albedo * extinct) * (1.0 - exp(-kSky * path)) / kSky;

  // Sunlight that enters a thin crest from behind leaves through its face.
  let toViewer = normalize(w.V.xz + 1e-5);
  let toSun = normalize(L.xz + 1e-5);
  let behindCrest = pow(sat(0.4 - 0.6 * dot(toViewer, toSun)), 2.5);
  let thin = sat(0.9 * w.waveH + 0.1) * (sat(4.0 * (1.0 - N.y)) + 0.25);
  let glow = w.sunLight * vec3f(0.12, 0.55, 0.45) * 0.06 * behindCrest * thin * mat.sss * smoothstep(0.0, 0.25, L.y);

  let seen = bed.color * exp(-extinct * path) * (1.0 - 0.3 * w.swash.lip);
  return seen + fromSun + fromSky + glow;
}

fn waterFromAir(w: WaterPixel) -> vec3f {
  let L = frame.sunDir;
  let swash = w.swash;

  // Surface tension curves the leading edge of the sheet down to the sand.
  var slope = vec2f(0.0);
#if WATER_TERRAIN
  slope = terrainNormalRockLevel(w.P.xz, 0.0).xy;
#endif
  let edge = max((1.0 - smoothstep(0.0, 0.006, swash.thickness)) * swash.uprush, swash.lip);
  let uphill = normalize(vec2f(1e-5, 0.0) - slope);
  let N = normalize(w.N + vec3f(uphill.x, 0.0, uphill.y) * 0.7 * edge * edge);
  let NdV = max(dot(N, w.V), 1e-4);
  let F = fresnelDielectric(NdV, WATER_IOR);

  // Waves too small to see tilt the mirror up, where the sky is darker.
  let mirrored = reflect(-w.V, N);
  let lift = 1.3 * w.hiddenSlope * (1.0 - max(mirrored.y, 0.0));
  // A ray that hardly rises meets the next wave, which is water as well, and mirrors the sky far above the
  // horizon's glow.
  let open = max(smoothstep(-0.1, 0.09, mirrored.y), 1.0 - smoothstep(0.06, 0.25, swash.thickness));
  let rise = mix(WATER_NEXT_WAVE_RISE, max(mirrored.y, 0.004) + lift, open);
  let sky = skyReflectionRadiance(normalize(vec3f(mirrored.x, rise, mirrored.z)));
  let transmitted = waterTransmitted(w, N);
  var reflected = mix(transmitted + WATER_NEXT_WAVE_SHARE * sky, sky, open);
  if (mirrored.y < 0.45 && F > 0.05 && mat.ssr > 0.5) {
    let Rv = normalize((frame.view * vec4f(mirrored, 0.0)).xyz);
    if (Rv.z < 0.5) {
      let scene = _waterSSR(w.posV, Rv, w.P.y, mirrored.y);
      // A bright beach would glitter in single pixels: facets that face away are hidden behind their own
      // wave, and waves too small to see spread the mirror image.
      let weight = scene.a * smoothstep(-0.02, 0.08, w.facing)
        * (1.0 - 0.6 * smoothstep(0.04, 0.12, w.hiddenSlope));
      reflected = mix(reflected, scene.rgb, weight);
      waterTrace.reflection = weight;
    }
  }
  reflected *= mat.reflectionStrength;

  let H = normalize(L + w.V);
  let NdL = max(dot(N, L), 0.0);
  let glint = _waterDGGX(max(dot(N, H), 0.0), w.alpha2) * _waterVSmithGGX(NdL, NdV, w.alpha2)
    * fresnelDielectric(max(dot(w.V, H), 0.0), WATER_IOR) * NdL;
  // Unclamped it would leave the range of half floats.
  let sun = w.sunLight * min(glint, 400.0);

#if WATER_SURF_FOAM
  let foamLight = surfFoamLight(w.surf.foamInfo, N, L, w.V, w.sunLight);
#else
  let foamLight = 0.85 * (w.sunLight * (0.75 * NdL + 0.25) * INV_PI + 0.95 * frame.skyIrradiance);
#endif

  // A narrow band just behind the edge mirrors the sky.
  let rim = smoothstep(0.0, 0.025, swash.front) * (1.0 - smoothstep(0.035, 0.1, swash.front)) * swash.uprush;
  let water = mix(transmitted, reflected, F) + sun + 0.22 * rim * sky;
  let shaded = mix(water, foamLight * mat.foamIntensity + 0.05 * sun, sat(w.foam));

  // Toward the horizon the depth changes by metres from pixel to pixel, which is no edge of a film.
  // Nor is the foot of a wave below the waterline.
  let widest = mix(0.25, 0.02, smoothstep(0.0, 0.06, w.depth));
  let cover = smoothstep(0.0, clamp(1.5 * w.filmStep, 0.004, widest), swash.thickness);
  if (cover >= 1.0) {
    return shaded;
  }
  let contact = smoothstep(-0.16, -0.005, swash.front) * (1.0 - cover) * swash.uprush;
  let sand = textureSampleLevel(waterSceneColor, smpLinearClamp, w.uv, 0.0).rgb * (1.0 - 0.3 * contact);
  return mix(sand, shaded, cover);
}
