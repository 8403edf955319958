struct RockCover {
  albedo: vec3f,
  roughness: f32,
  relief: f32,
  // Under the open sky 1, in the joints less.
  ao: f32,
  // Weights of bare rock and of the scree round it.
  rock: f32,
  scree: f32,
}

// Steep faces, spurs and ridges go bare; gully floors keep their soil. streak runs down the fall line.
fn rockCoverAt(g: Ground, streak: f32, gully: f32) -> RockCover {
  var cover = RockCover(vec3f(0.2), 0.8, 0.0, 1.0, 0.0, 0.0);
  let cliff = smoothstep(0.28, 0.55, g.slope);
  let bare = 0.7 * g.rockMask +
    0.5 * smoothstep(0.3, 0.62, g.slope) +
    0.3 * smoothstep(0.55, 0.75, g.slope) +
    0.14 * smoothstep(0.5, 0.85, g.openness) -
    0.4 * gully +
    0.34 * (g.dM.a - 0.5) +
    0.22 * (g.dN.a - 0.5) +
    (streak - 0.5) * cliff;
  // The rock's own relief adds less than 0.2: below this not even scree can show, and rock is dear.
  if ((g.rockMask <= 0.06 && g.slope <= 0.3) || bare + 0.2 <= 0.28) {
    return cover;
  }

  // The height's own slope stands for that of the rock's layers.
  let pattern = terrainRockPattern(g.P, g.N, g.mcr, g.grad);
  let R = terrainRockLook(pattern, g.P, g.N, g.h, g.mcr, 0.5, 1.0, g.grad, vec2f(g.grad.dpdx.y, g.grad.dpdy.y));
  let value = bare + 0.35 * (R.height - 0.45);
  // Falls to nothing where the branch ends.
  let within = max(smoothstep(0.06, 0.18, g.rockMask), smoothstep(0.3, 0.42, g.slope));
  cover.rock = smoothstep(0.5, 0.68, value) * within;
  cover.scree = smoothstep(0.28, 0.52, value) * within * (1.0 - cover.rock);

  // Wet stains down the face and paler ribs between them.
  var basalt = R.albedo * BASALT;
  basalt *= 1.0 - 0.45 * smoothstep(0.5, 0.7, streak) * cliff;
  basalt *= 1.0 + 0.15 * cliff * (1.0 - smoothstep(0.25, 0.42, streak));
  // Soil in the joints makes the face read as fractured stone.
  let joints = 1.0 - smoothstep(0.22, 0.42, R.height + 0.25 * (g.dN.a - 0.5));
  basalt = mix(basalt, mix(GROUND_humusDark, GROUND_humusGreen, g.dF.g), 0.7 * joints);
  let ledges =
    smoothstep(0.4, 0.75, g.N.y + 0.6 * (g.dN.g - 0.45)) * smoothstep(0.25, 0.55, g.macroB + 0.4 * g.dM.g);
  let fringe = smoothstep(0.5, 0.58, value) *
    (1.0 - smoothstep(0.6, 0.8, value)) *
    smoothstep(0.3, 0.6, g.dM.a + 0.4 * g.dN.g);
  let moss = sat(max(0.75 * ledges, 0.8 * fringe) + 0.3 * R.moss + 0.25 * joints);
  cover.albedo = mix(basalt, mix(GROUND_mossDeep, GROUND_mossPale, g.dF.g), moss);
  cover.roughness = R.rough;
  // Craggier than a boulder, so that blocks and plates stand out from afar. On average no higher than the soil
  // beside it: the border would cast a step.
  cover.relief = 2.2 * R.hd + 0.6 * R.height - 0.6;
  cover.ao = 0.6 + 0.4 * smoothstep(0.2, 0.45, R.height);
  return cover;
}
