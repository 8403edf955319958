struct Seabed {
  color: vec3f,
  // Weights: megaripple fields, seagrass, rubble heads.
  rippled: f32,
  seagrass: f32,
  rubble: f32,
  blades: f32,
}

// Lays the seagrass's streaks along the surge.
fn surgeUv(xz: vec2f) -> vec2f {
  return vec2f(dot(xz, SWELL) / 2.6, dot(xz, SWELL_ACROSS) / 0.35);
}

// Pale coral sand with ripple fields, seagrass meadows, rubble heads and the reef flat.
fn seabedAt(g: Ground, underW: f32) -> Seabed {
  let depth = -g.h;
  let reefW = 1.0 - smoothstep(REEF_INNER, REEF_OUTER, distance(g.xz, REEF_CENTER) + 30.0 * (g.mcr - 0.5));
  let sand = mix(GROUND_seaSandShallow, GROUND_seaSandDeep, smoothstep(1.0, 9.0, depth)) *
    (1.0 + 0.14 * (g.dM.a - 0.5)) *
    (1.0 + 0.25 * (g.grain - 0.45));
  // Shell hash lies dark in the troughs.
  let rippled =
    smoothstep(0.42, 0.62, g.macroB + 0.35 * (g.dM.a - 0.5)) * smoothstep(0.9, 2.0, depth) * (1.0 - reefW);
  var color = sand * (1.0 + 0.22 * (g.megaripple - 0.55) * rippled * g.megarippleFade);

  let clumps = 0.5 * (g.dM.a - 0.5) + 0.4 * (g.dN.g - 0.45) + 0.3 * (g.macroB - 0.5);
  let seagrass = smoothstep(0.3, 0.55, g.gullyMask + clumps) * underW * smoothstep(0.3, 0.9, depth);
  let blades = terrainDetailGrad(surgeUv(g.xz), surgeUv(g.grad.dpdx.xz), surgeUv(g.grad.dpdy.xz)).g;
  var grass = mix(GROUND_seagrassDark, GROUND_seagrassPale, smoothstep(0.35, 0.75, blades));
  grass = mix(grass, GROUND_seagrassTips, 0.5 * smoothstep(0.55, 0.8, g.dM.g + 0.4 * (g.macroB - 0.5)));
  grass = mix(sand, grass, 0.65 + 0.35 * smoothstep(0.3, 0.85, g.gullyMask + 0.5 * clumps));
  grass = mix(grass, mix(grass, sand, 0.45), smoothstep(0.58, 0.8, g.macroB + 0.4 * (g.dM.a - 0.5)));
  color = mix(color, grass, seagrass);

  let rubble =
    smoothstep(0.3, 0.6, g.rubbleMask + 0.4 * (g.dN.r - 0.5) + 0.3 * (g.dM.a - 0.5)) * underW;
  var stones = mix(GROUND_rubbleDark, GROUND_rubblePale, smoothstep(0.3, 0.7, g.dN.r));
  stones = mix(stones, GROUND_algalTurf, 0.6 * smoothstep(0.5, 0.7, g.dF.g));
  stones = mix(stones, GROUND_pinkCrust, 0.6 * smoothstep(0.62, 0.74, g.dM.r));
  color = mix(color, stones, rubble);

  let flat = mix(GROUND_reefRubble, GROUND_reefCrust, smoothstep(0.45, 0.7, g.dM.r));
  color = mix(color, flat, 0.7 * reefW * smoothstep(0.4, 0.6, g.dN.r));
  return Seabed(color, rippled, seagrass, rubble, blades);
}

fn sandGrainRelief(g: Ground) -> f32 {
  return 0.003 * g.grain + 0.0015 * g.grainF;
}

fn sandRippleRelief(g: Ground, b: Seabed) -> f32 {
  let waves = 0.012 * g.ripple * g.rippleFade * (1.0 - smoothstep(-0.9, -0.3, g.h));
  let fields = 0.035 * g.megaripple * g.megarippleFade * b.rippled;
  return (waves + fields) * (1.0 - b.seagrass);
}

// Seagrass stands proud of the sand, rubble is knobbly.
fn seabedRelief(g: Ground, b: Seabed) -> f32 {
  return b.seagrass * (0.05 * b.blades + 0.08) + b.rubble * (0.07 * g.dN.r + 0.015 * g.dF.r);
}

fn seabedOcclusion(g: Ground, b: Seabed) -> f32 {
  return (1.0 - 0.3 * b.seagrass) * (1.0 - 0.35 * b.rubble * (1.0 - smoothstep(0.2, 0.55, g.dN.r)));
}

// The short way to the look of flat ground well under water; the long way gives the same there.
fn deepSeabedLook(g: Ground) -> GroundLook {
  let seabed = seabedAt(g, 1.0);
  var look: GroundLook;
  look.albedo = mix(seabed.color, wetColor(seabed.color), dampWeight(g, sandWeight(g, 1.0)));
  look.roughness = 0.75;
  look.relief = sandGrainRelief(g) + sandRippleRelief(g, seabed) + seabedRelief(g, seabed);
  look.ao = skyAbove(g) * seabedOcclusion(g, seabed);
  return look;
}
