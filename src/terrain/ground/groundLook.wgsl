// Meadow weight of the current fragment, for the key light.
var<private> terMeadowW: f32 = 0.0;

// Tall grass shades itself when the sun is low.
fn materialSunModulation(P: vec3f, N: vec3f) -> vec3f {
  let grass = mix(1.0, 0.62 + 0.35 * smoothstep(-0.05, 0.45, frame.sunDir.y), terMeadowW);
  return vec3f(terrainSunShadowAt(P) * grass);
}

fn _gustNoise(uv: vec2f) -> f32 {
  return textureSampleLevel(terrainDetailTex, smpLinearRepeat, uv, 0.0).a;
}

// Gusts of 35 and 15 m that travel downwind.
fn terGustAt(xz: vec2f, offset: vec2f) -> f32 {
  let p = xz - offset;
  return smoothstep(0.46, 0.6, 0.62 * _gustNoise(p / 140.0) + 0.38 * _gustNoise(p / 61.0 + 0.37));
}

// How wet the ground is, and the foam stranded on it.
fn terWetFoam(xz: vec2f, h: f32, pixel: f32) -> vec2f {
#if HAS_WETNESS
  return terrainWetness(xz, h, pixel);
#else
  return vec2f(1.0 - smoothstep(0.0, 0.5, h), 0.0);
#endif
}

// Dry land, shore and shallows.
fn landLook(g: Ground) -> GroundLook {
  // Rock flutes, hanging plants and slides run down the fall line of steep slopes.
  var streak = 0.5;
  if (g.slope > 0.28) {
    var side = vec2f(pow4(g.N.x), pow4(g.N.z));
    side /= side.x + side.y + 1e-5;
    let scale = vec2f(1.0 / 9.3, 1.0 / 37.0);
    let a = terrainDetailGrad(g.P.zy * scale, g.grad.dpdx.zy * scale, g.grad.dpdy.zy * scale);
    let b = terrainDetailGrad(
      g.P.xy * scale + vec2f(0.5, 0.3),
      g.grad.dpdx.xy * scale,
      g.grad.dpdy.xy * scale,
    );
    streak = a.a * side.x + b.a * side.y;
  }
  let gully = g.gullyMask * smoothstep(-0.5, 0.5, g.h);
  let rock = rockCoverAt(g, streak, gully);

  let underW = 1.0 - smoothstep(-0.6, 0.12, g.h);
  var z: Zones;
  z.notRock = 1.0 - rock.rock;
  z.land = 1.0 - underW;
  z.scree = rock.scree;
  z.sand = sandWeight(g, z.notRock);
  let paths = z.notRock * z.land * (1.0 - 0.85 * smoothstep(50.0, 220.0, g.camDist));
  z.path = wornWeight(g, g.dN.g) * paths;
  z.jungle =
    sat(smoothstep(9.0, 24.0, g.h + 18.0 * (g.mcr - 0.5)) + smoothstep(0.18, 0.36, g.slope) + 0.6 * gully);
  z.laterite = smoothstep(0.64, 0.72, 1.0 - streak + 0.4 * g.patches) *
    smoothstep(0.3, 0.42, g.slope) *
    smoothstep(0.52, 0.66, g.mcr) *
    z.notRock *
    0.85;

  let beach = beachSandAt(g, z);
  var sand = beach.color;
  var seabed: Seabed;
  if (underW > 0.0) {
    seabed = seabedAt(g, underW);
    sand = mix(sand, seabed.color, underW);
  }
  let plants = plantCoverAt(g, z, streak, gully);
  let meadow = plants.turf * (1.0 - z.jungle) * (1.0 - z.path) * z.notRock * (1.0 - z.sand) * z.land * (1.0 - z.scree);
  let sandy = max(z.sand, underW * z.notRock);
  var albedo = mix(plants.ground, plants.dirt, z.path);
  albedo = mix(albedo, sand, sandy);
  albedo = mix(albedo, rock.albedo, rock.rock);

  let scarpW = sat(1.6 * g.rubbleMask) * z.land * z.notRock;
  var scarp: ScarpFace;
  if (scarpW > 0.003) {
    scarp = scarpAt(g);
    albedo = mix(albedo, scarp.soil, scarpW);
  }

  // The swash wets the sand, which drains in rills and dries in patches.
  let wetFoam = terWetFoam(g.xz, g.h, length(abs(g.grad.dpdx.xz) + abs(g.grad.dpdy.xz)));
  let wet = sat(wetFoam.x) * (1.0 - 0.8 * z.jungle) * z.land;
  let mottle = smoothstep(0.25, 0.75, g.dM.a + 0.5 * (g.dN.g - 0.45));
  let dryEdge = smoothstep(0.0, 0.6, wet) * (1.0 - smoothstep(0.6, 1.0, wet));
  let wetK = max(wet, dampWeight(g, z.sand)) * (1.0 - 0.6 * dryEdge * mottle) * z.notRock;
  let rills = smoothstep(0.2, 0.9, wet) * smoothstep(0.05, 0.6, g.h) * z.sand;
  var rill = 0.5;
  if (rills > 0.0) {
    // Long downhill. Two fixed directions are blended: turned with the slope, the pattern would curl into rings.
    let slope = g.N.xz * g.N.xz;
    let along = vec2f(1.0 / 3.2, 1.0 / 0.3);
    let dx = g.grad.dpdx.xz;
    let dy = g.grad.dpdy.xz;
    let alongX = terrainDetailGrad(g.xz * along, dx * along, dy * along).a;
    let alongZ = terrainDetailGrad(g.xz.yx * along, dx.yx * along, dy.yx * along).a;
    rill = mix(alongZ, alongX, slope.x / (slope.x + slope.y + 1e-6));
  }
  albedo = mix(albedo, wetColor(albedo) * (1.0 + 0.25 * (rill - 0.5) * rills), wetK);
  albedo = swashMarks(g, albedo, z.sand);

  var foam = sat(wetFoam.y) * z.land * z.notRock;
  if (foam > 0.0) {
    let gx = turnLace(g.grad.dpdx.xz) / 0.9;
    let gy = turnLace(g.grad.dpdy.xz) / 0.9;
    let lace = terrainDetailGrad(turnLace(g.xz) / 0.9, gx, gy).r;
    foam *= 0.3 + 0.7 * (1.0 - smoothstep(0.18, 0.42, lace));
    albedo = mix(albedo, GROUND_foamLace, foam);
  }

  var look: GroundLook;
  look.albedo = albedo;
  look.meadow = meadow;
  var rough = mix(0.88, 0.93, z.sand);
  rough = mix(rough, 0.9, z.path);
  rough = mix(rough, rock.roughness, rock.rock);
  // A film of water: glossy while fresh, satin as it drains.
  rough = mix(rough, mix(0.42, 0.16, wet), wetK);
  rough = mix(rough, 0.7, foam);
  rough = mix(rough, 0.75, underW);
  look.roughness = mix(rough, 0.94, scarpW);

  let grains = sandGrainRelief(g) + 0.004 * beach.pebbles + beach.windRipples;
  let sandRelief = (grains + sandRippleRelief(g, seabed)) * (1.0 - 0.6 * wet) + 0.006 * rill * rills;
  var relief = mix(plants.groundRelief, plants.screeRelief, z.scree);
  // Turf stands higher than dirt: every leaf on the border would cast it as a step.
  relief = mix(relief, plants.dirtRelief, wornWeight(g, 0.45) * paths);
  let smoothed = max(sandReliefWeight(g, z.notRock), underW * z.notRock);
  relief = mix(relief, sandRelief + seabedRelief(g, seabed), smoothed);
  relief = mix(relief, rock.relief, rock.rock);
  look.relief = mix(relief, scarp.relief, scarpW);

  let litter = mix(1.0, 0.7 + 0.5 * g.dN.g, z.jungle * (1.0 - z.sand) * z.notRock * z.land);
  let tussocks = mix(1.0, 0.65 + 0.35 * smoothstep(0.2, 0.7, plants.clump), meadow);
  let crowns = mix(1.0, 0.4 + 0.6 * smoothstep(0.15, 0.6, plants.crown), plants.canopy);
  look.ao = skyAbove(g) * litter * tussocks * crowns * mix(1.0, rock.ao, rock.rock) * seabedOcclusion(g, seabed);
  return look;
}

fn isDeepSeabed(g: Ground) -> bool {
#if REFRACTION_CLIP
  // That image is half as large and seen through moving water.
  return g.h < 0.4 && g.rockMask < 0.05;
#else
  return g.h < -0.8 && g.rockMask < 0.05 && g.slope < 0.18;
#endif
}
