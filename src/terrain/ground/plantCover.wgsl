// How much of each cover the ground wears.
struct Zones {
  notRock: f32,
  land: f32,
  sand: f32,
  path: f32,
  jungle: f32,
  laterite: f32,
  scree: f32,
}

struct PlantCover {
  ground: vec3f,
  dirt: vec3f,
  // Metres.
  groundRelief: f32,
  screeRelief: f32,
  dirtRelief: f32,
  clump: f32,
  turf: f32,
  canopy: f32,
  // Crown height, 0..1.
  crown: f32,
}

// Where blades of grass grow in full, as groundcoverMask.ts decides it; on sandier ground they stand in bare earth.
fn turfWeight(g: Ground, z: Zones) -> f32 {
  let cover = smoothstep(TURF_LOW, TURF_HIGH, g.h) * (1.0 - smoothstep(0.2, 0.5, g.sandMask));
  // Sand and turf shun each other; where all is one or the other, nothing is frayed.
  return smoothstep(0.4, 0.8, cover - 6.0 * g.patches * cover * (1.0 - cover));
}

// Tall grass from afar: its tones are those of the blades that grow near the camera.
fn lawnColor(g: Ground, z: Zones, tone: vec3f, clump: f32, comb: f32) -> vec3f {
  // Contrast grows with the distance, as the blades fade out.
  var lawn = tone * (1.0 + mix(0.34, 0.95, smoothstep(40.0, 140.0, g.camDist)) * (clump - 0.5));
  lawn *= 1.0 + 0.22 * (g.dF.g - 0.4);
  let tussocks = 0.72 + 0.35 * smoothstep(0.25, 0.55, 0.5 * g.dN.g + 0.5 * g.dM.g);
  lawn *= mix(1.0, tussocks, smoothstep(50.0, 160.0, g.camDist));
  lawn *= 1.0 + 0.3 * (comb - 0.5);

  // From above, dark soil shows between the clumps; at a low angle only the pale sides of the blades.
  let facing = sat(dot(g.N, normalize(frame.cameraPos - g.P)));
  let gaps = smoothstep(0.3, 0.95, facing) * (1.0 - smoothstep(0.3, 0.62, clump));
  lawn = mix(lawn, MEADOW_soil, 0.45 * gaps);
  lawn = mix(lawn, terrainSaturation(1.12 * lawn, 1.15), 0.6 * (1.0 - smoothstep(0.1, 0.45, facing)));
  if (lawnShows(z)) {
    let strength = max(0.1 * frame.windSpeed, 0.03);
    let gust = terGustAt(g.xz, mat.gustOffset) * sat(0.5 * strength);
    lawn = mix(lawn, lawn * vec3f(1.25, 1.22, 1.06) + 0.01, 0.6 * gust);
  }
  return lawn;
}

fn awayFrom(g: Ground) -> f32 {
  return distance(frame.cameraPos.xz, g.xz);
}

// 0 where the ground is seen among the blades.
fn fromAfar(g: Ground) -> f32 {
  return smoothstep(GRASS_FADE_START, GRASS_FADE_END, awayFrom(g));
}

// What lies between the blades: shaded earth, what sprouts there, and a mat of dead straw.
fn thatchColor(g: Ground, earth: vec3f, tone: vec3f, comb: f32) -> vec3f {
  let crumbs = 1.0 + 2.5 * (g.grain - GRAIN_MEAN) + 2.5 * (g.grainF - GRAIN_MEAN);
  let sprouts = smoothstep(-0.2, 0.06, g.patches);
  let thatch = mix(0.45 * earth, 0.42 * tone * crumbs, 0.75 * sprouts);
  let straw = smoothstep(0.56, 0.74, comb) * (1.0 - smoothstep(0.5 * GRASS_FADE_START, GRASS_FADE_START, awayFrom(g)));
  return mix(thatch, 0.4 * MEADOW_straw, 0.6 * straw);
}

fn meadowColor(g: Ground, z: Zones, earth: vec3f, clump: f32, comb: f32) -> vec3f {
  let detail = 0.65 * g.dM.a + 0.35 * g.dN.a;
  let tone = terrainMeadowTone(g.macroA, g.macroB, g.slope, g.N.z, detail, true).tone;
  return mix(thatchColor(g, earth, tone, comb), lawnColor(g, z, tone, clump, comb), fromAfar(g));
}

// Worn ways and all ground that is too sandy or too low for turf: sandier toward the beach, redder in the forest.
fn bareEarth(g: Ground, z: Zones) -> vec3f {
  let blown = max(g.sandMask, 0.6 * (1.0 - smoothstep(TURF_LOW, TURF_HIGH + 1.5, g.h)));
  let sandy = smoothstep(0.1, 0.6, blown + g.patches);
  var earth = mix(mix(GROUND_dirt, GROUND_dirtPale, g.dM.a), GROUND_sandySoil, sandy);
  earth = mix(earth, GROUND_forestDirt, 0.7 * z.jungle);
  earth *= 1.0 + 1.5 * (g.grain - GRAIN_MEAN) + 1.8 * (g.grainF - GRAIN_MEAN);
  // Grit, and crumbs of dry leaves where less sand has blown.
  earth = mix(earth, GROUND_pathGrit, 0.5 * smoothstep(0.72, 0.82, max(g.dN.b, g.dF.b)));
  let litter = smoothstep(0.48, 0.58, g.dF.g) * (1.0 - smoothstep(-0.05, 0.15, g.patches));
  return mix(earth, GROUND_litterDark, 0.6 * litter);
}

fn lawnShows(z: Zones) -> bool {
  return z.jungle < 1.0 && z.land > 0.0 && z.sand < 1.0;
}

fn forestFloor(g: Ground, gully: f32) -> vec3f {
  // Humus with moss and seedlings on it in patches, crumbs, and fallen leaves over both.
  let sprouts = smoothstep(-0.1, 0.14, g.patches + 0.8 * (g.dM.a - 0.5) + 0.4 * (g.dN.a - 0.5));
  let crumbs = 1.0 + 1.6 * (g.grain - GRAIN_MEAN) + 1.8 * (g.grainF - GRAIN_MEAN);
  var floor = mix(GROUND_litterDark, GROUND_forestFloor, sprouts) * crumbs;
  let litter = mix(GROUND_litterDark, GROUND_litterPale, g.dF.g);
  floor = mix(floor, litter, 0.8 * smoothstep(0.5, 0.66, max(g.dN.g, g.dF.g)));
  floor = mix(floor, GROUND_gullyFloor, 0.3 * gully);
  // From afar the floor gives way to the colour of what grows on it.
  var cover = mix(GROUND_coverDark, GROUND_coverPale, smoothstep(0.3, 0.7, g.mcr));
  cover = mix(cover, GROUND_coverDry, 0.45 * smoothstep(0.66, 0.84, g.macroB + 0.2 * g.dM.a));
  floor = mix(floor, cover, 0.8 * smoothstep(40.0, 160.0, g.camDist));
  return floor * (1.0 + 0.3 * (g.mcr - 0.5));
}

// Along and across the wind, in streaks of that length and width.
fn windUv(xz: vec2f, streak: vec2f) -> vec2f {
  let wind = frame.windDir;
  return vec2f(dot(xz, wind), dot(xz, vec2f(-wind.y, wind.x))) / streak;
}

fn plantCoverAt(g: Ground, z: Zones, streak: f32, gully: f32) -> PlantCover {
  var cover: PlantCover;
  cover.clump = 0.6 * g.dM.a + 0.4 * g.dN.g;
  let dx = g.grad.dpdx.xz;
  let dy = g.grad.dpdy.xz;
  // The wind combs the meadow; among the blades the streaks are single straws that lie in swirls.
  let isNear = awayFrom(g) < GRASS_FADE_START;
  let combed = select(vec2f(7.5, 0.9), vec2f(0.45, 0.05), isNear);
  let lodged = g.xz + select(0.0, 0.5, isNear) * vec2f(g.dN.a, g.dM.a);
  var comb = 0.5;
  if (lawnShows(z)) {
    let uv = windUv(lodged, combed) + vec2f(0.31, 0.77);
    comb = terrainDetailGrad(uv, windUv(dx, combed), windUv(dy, combed)).a;
  }
  cover.turf = turfWeight(g, z);
  let earth = bareEarth(g, z);
  let lawn = mix(earth, meadowColor(g, z, earth, cover.clump, comb), cover.turf);
  var jungle = forestFloor(g, gully);

  // A carpet of crowns where trees are too far or the ground too steep for them.
  cover.canopy = z.jungle *
    max(smoothstep(0.2, 0.4, g.slope), smoothstep(90.0, 260.0, g.camDist)) *
    smoothstep(25.0, 70.0, g.camDist) *
    z.notRock *
    (1.0 - 0.7 * z.scree);
  if (cover.canopy > 0.0) {
    let crowns = terrainDetailGrad(turnCrowns(g.xz) / 61.0, turnCrowns(dx) / 61.0, turnCrowns(dy) / 61.0).a;
    let treeUv = turnTrees(g.xz) / 13.0 + 0.37 + g.bend;
    let trees = terrainDetailGrad(treeUv, turnTrees(dx) / 13.0, turnTrees(dy) / 13.0).a;
    cover.crown = smoothstep(0.32, 0.7, 0.45 * crowns + 0.4 * trees + 0.15 * g.dM.a);
    let leaves = mix(GROUND_canopyGreen, GROUND_canopyPale, g.macroB);
    let hanging = 1.0 + 0.5 * (streak - 0.5) * smoothstep(0.3, 0.5, g.slope);
    jungle = mix(jungle, mix(GROUND_canopyGap, leaves, cover.crown) * hanging, cover.canopy);
  }
  var ground = mix(lawn, jungle, z.jungle);

  // Humus, stones and moss round the bare rock, with plants creeping in.
  let creepIn = smoothstep(0.4, 0.75, g.dM.a + 0.5 * (g.dN.g - 0.45) + 0.3 * (g.macroB - 0.5));
  var scree =
    mix(GROUND_screeDark, GROUND_screePale, smoothstep(0.45, 0.75, g.dM.r + 0.3 * (g.dN.r - 0.5)));
  let screeMoss = smoothstep(0.45, 0.7, g.dM.g + 0.5 * (g.dN.g - 0.45));
  scree = mix(scree, mix(GROUND_screeMoss, GROUND_mossPale, g.dF.g), 0.7 * screeMoss);
  ground = mix(ground, scree, z.scree * (1.0 - 0.7 * creepIn));
  let laterite = mix(GROUND_laterite, GROUND_lateritePale, g.dM.a) * (1.0 + 0.3 * (g.dN.g - 0.4));
  cover.ground = mix(ground, laterite, z.laterite);

  // Grass creeps in and keeps a strip between the ruts.
  let creep = smoothstep(0.45, 0.7, g.dN.g + 0.5 * (g.dF.g - 0.45)) * (1.0 - smoothstep(0.5, 0.9, g.pathMask));
  cover.dirt = mix(earth, lawn, 0.8 * creep);

  // Crowns of a pixel or two would glitter against the sun.
  let crownRelief = 2.5 * cover.crown * cover.canopy * (1.0 - 0.9 * smoothstep(0.4, 2.4, g.grad.pixel));
  // Leaves lie flat, and turf is too soft for deep pits.
  let soil = 0.4 * min(g.dN.g, 0.38);
  // Earth is smooth where it is trodden hard.
  let loose = mix(0.001, 0.004, smoothstep(0.4, 0.65, g.dM.a));
  let crumbs = loose * g.grain + 0.0012 * g.grainF + 0.002 * g.dF.g;
  let sward = 0.12 * (0.6 * g.dM.a + 0.4 * soil) + 0.045 * min(g.dM.g, 0.38) + 0.03 * comb * fromAfar(g);
  cover.groundRelief =
    0.035 * soil + crumbs + crownRelief + sward * cover.turf * (1.0 - z.jungle);
  cover.screeRelief = 0.04 * g.dN.b + 0.06 * g.dM.r;
  cover.dirtRelief = crumbs + 0.012 * g.dN.b + 0.01 * soil;
  return cover;
}
