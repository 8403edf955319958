// How far a little light spills over the edge of a lamp's cone, as a cosine.
const LOCAL_LIGHTS_SPILL = 0.55;
// Up to this squared distance the flashlight lights all things alike (m²).
const FLASHLIGHT_NEAR = 6.0;

// Full inside the inner cone, and a weak spill far outside the outer one.
fn localLightsSpotProfile(cd: f32, cosInner: f32, cosOuter: f32) -> f32 {
  let m = smoothstep(cosOuter, cosInner, cd);
  return max(m * m, 0.05 * smoothstep(cosOuter - LOCAL_LIGHTS_SPILL, cosOuter, cd));
}

// How the flashlight weakens with the squared distance. The light of its wide reflector grows no stronger within a few
// metres, or whatever one swims up to would burn out.
fn flashlightFalloff(d2: f32) -> f32 {
  return inverseSqrt(d2 * d2 + FLASHLIGHT_NEAR * FLASHLIGHT_NEAR);
}

// What water leaves of a lamp's light on the straight way to P.
fn _localLightsThroughWater(lamp: vec3f, P: vec3f, way: f32) -> vec3f {
  let under = sat((frame.seaLevel - min(P.y, lamp.y)) / max(abs(lamp.y - P.y), 0.001));
  return exp(-(frame.waterAbsorption + frame.waterScattering) * way * under);
}

// Whether the light of a lamp under a roof finds its way out to P: over the walls, and below the roof.
fn _localLightsLeavesShelter(i: i32, lamp: vec3f, P: vec3f, N: vec3f) -> f32 {
  let size = localLights.shelterSize[i];
  if (size.x <= 0.0) {
    return 1.0;
  }
  let place = localLights.shelter[i];
  let turn = mat2x2f(place.z, place.w, -place.w, place.z);
  // Thin walls and roofs have a side in the light and one in the dark.
  let seen = P + 0.05 * N;
  let start = turn * (lamp.xz - place.xy);
  let d = turn * (seen.xz - lamp.xz);
  let rise = seen.y - lamp.y;
  // How much of the way lies before each wall, and before the roof.
  let toWalls = (select(-size.xy, size.xy, d > vec2f(0.0)) - start) / (d + select(vec2f(-1e-5), vec2f(1e-5), d > vec2f(0.0)));
  let toWall = min(toWalls.x, toWalls.y);
  let approach = rise - size.w * d.y;
  let toRoof = select(1e6, (size.z + size.w * start.y - lamp.y) / max(approach, 1e-5), approach > 1e-5);
  if (min(toWall, toRoof) >= 1.0) {
    return 1.0;
  }
  let tops = localLights.shelterWalls[i];
  let top = select(select(tops.w, tops.z, d.y > 0.0), select(tops.y, tops.x, d.x > 0.0), toWalls.x < toWalls.y);
  return select(0.0, smoothstep(-0.03, 0.06, lamp.y + toWall * rise - top), toWall < toRoof);
}

fn hookLocalLights(s: Surface, P: vec3f, N: vec3f, V: vec3f, acc: ptr<function, LightAccum>) {
#if !IS_WATER
  let diffuseColor = s.albedo * (1.0 - s.metalness);
  let f0 = mix(vec3f(0.04 * s.specularIntensity), s.albedo, s.metalness);
  let f90 = mix(s.specularIntensity, 1.0, s.metalness);
  let rough = clamp(s.roughness, 0.03, 1.0);
  for (var i = 0; i < localLights.count; i++) {
    let lamp = localLights.pos[i];
    let d = lamp.xyz - P;
    let d2 = dot(d, d);
    if (d2 >= lamp.w) {
      continue;
    }
    let way = sqrt(max(d2, 1e-6));
    let L = d / way;
    let x = d2 / lamp.w;
    let window = sat(1.0 - x * x);
    let spot = localLightsSpotProfile(dot(-L, localLights.dir[i].xyz), localLights.col[i].w, localLights.dir[i].w)
      * _localLightsLeavesShelter(i, lamp.xyz, P, N);
    // The 0.15 m² keep a lamp from burning a spot onto the post that it hangs on.
    let isFlashlight = i == 0 && localLights.flashOn > 0.5;
    let falloff = select(1.0 / (d2 + 0.15), flashlightFalloff(d2), isFlashlight);
    let color = localLights.col[i].rgb * _localLightsThroughWater(lamp.xyz, P, way)
      * (window * window * spot * falloff);
    let irradiance = max(dot(N, L), 0.0) * color;
    (*acc).directDiffuse += irradiance * diffuseColor * INV_PI;
#if !LOCAL_LIGHTS_CHEAP
    (*acc).directSpecular += irradiance * BRDF_GGX(L, V, N, f0, f90, rough);
#if SHEEN
    (*acc).directSpecular += irradiance * BRDF_Sheen(L, V, N, s.sheenColor, max(s.sheenRoughness, 0.07));
#endif
#endif
  }
#endif
}
