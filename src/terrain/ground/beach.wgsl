struct BeachSand {
  color: vec3f,
  pebbles: f32,
  // Relief of the wind's ripples, in metres.
  windRipples: f32,
}

// Pale coral sand with drifts, footfall, the wrack line and ripples of the wind.
fn beachSandAt(g: Ground, z: Zones) -> BeachSand {
  let dry = smoothstep(0.8, 3.0, g.h);
  var sand = mix(GROUND_coralSand, GROUND_drySand, smoothstep(0.3, 0.72, g.mcr + 0.2 * dry));
  sand = mix(sand, GROUND_coarseSand, 0.45 * smoothstep(0.55, 0.8, g.dM.a + 0.6 * (g.macroB - 0.5)));
  sand *= 1.0 + 0.16 * (g.dM.a - 0.5);
  sand *= 1.0 + 0.1 * (g.dN.a - 0.5);
  sand *= 0.97 + 0.5 * (g.grain - GRAIN_MEAN) + 0.6 * (g.grainF - GRAIN_MEAN);
  let trodden = smoothstep(0.52, 0.7, g.dN.g + 0.6 * (g.dM.g - 0.5)) * dry;
  sand *= 1.0 - 0.07 * trodden;

  // What the last high water left: pebbles, shell grit, seaweed. Near by lie real ones.
  let line = g.h + 0.5 * (g.dM.a - 0.5);
  let wrackBand = smoothstep(1.15, 1.4, line) * (1.0 - smoothstep(1.7, 2.1, line));
  let density =
    0.2 * smoothstep(0.62, 0.85, g.macroB + 0.3 * g.dM.a) + wrackBand * smoothstep(0.3, 0.6, g.dM.g);
  let pebbles = smoothstep(0.66, 0.8, g.dF.b) *
    sat(density) *
    smoothstep(0.6, 0.9, g.sandMask) *
    z.land *
    smoothstep(16.0, 24.0, g.camDist) *
    (1.0 - smoothstep(28.0, 45.0, g.camDist));
  let shells = mix(GROUND_shellPale, GROUND_shellPink, smoothstep(0.45, 0.75, g.dM.r));
  sand = mix(sand, mix(shells, GROUND_pebbleDark, smoothstep(0.74, 0.82, g.dM.g)), 0.75 * pebbles);
  let seaweed = wrackBand * smoothstep(0.58, 0.72, g.dN.g) * smoothstep(0.4, 0.6, g.macroB) *
    smoothstep(20.0, 60.0, g.camDist);
  sand = mix(sand, GROUND_seaweed, 0.8 * seaweed);
  sand *= 1.0 - 0.07 * z.path;
  // Behind the beach it is mixed with earth.
  sand = mix(GROUND_sandySoil, sand, smoothstep(0.35, 0.95, g.sandMask + 0.3 * (g.dM.a - 0.5)));

  let ripple = pow(terWave(g.windPhase), 1.6);
  let blown = g.windFade *
    smoothstep(1.5, 2.2, g.h) *
    (1.0 - z.path) *
    (1.0 - 0.7 * trodden) *
    smoothstep(0.2, 0.5, g.macroB + 0.3 * g.dM.a);
  sand *= 1.0 + 0.12 * (ripple - 0.5) * blown;
  return BeachSand(sand, pebbles, 0.005 * ripple * blown);
}

// Thin wavy lines of grit where earlier waves ended.
fn swashMarks(g: Ground, albedo: vec3f, sandW: f32) -> vec3f {
  let line = (1.0 - smoothstep(0.0, 1.5 * g.swashWidth + 0.04, abs(fract(g.swashLevel) - 0.5))) *
    smoothstep(0.2, 0.4, g.h) *
    (1.0 - smoothstep(1.2, 1.6, g.h)) *
    smoothstep(0.45, 0.65, g.dM.g + 0.4 * (g.macroB - 0.5)) *
    sandW *
    (1.0 - smoothstep(0.8, 2.0, 10.0 * g.swashWidth));
  return mix(albedo * (1.0 - 0.3 * line), GROUND_swashGrit, 0.5 * line * smoothstep(0.6, 0.75, g.dF.b));
}
