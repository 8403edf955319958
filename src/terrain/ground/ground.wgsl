// The detail texture's channels: r rock relief, g soil, b sand grain, a broad noise.

// What every part of the ground's look is made from, taken once per fragment in uniform control flow. The looks
// lie in branches: there a texture is read with `grad`, scaled and turned as the coordinates are.
struct Ground {
  P: vec3f,
  xz: vec2f,
  // Height above the sea.
  h: f32,
  // Normal of the terrain map.
  N: vec3f,
  slope: f32,
  camDist: f32,
  grad: RockGrad,
  // Way along a steep face, and its screen derivatives.
  along: f32,
  alongStep: vec2f,
  rockMask: f32,
  // 1 under the open sky.
  openness: f32,
  sandMask: f32,
  pathMask: f32,
  // Gullies on land, seagrass in the sea.
  gullyMask: f32,
  // The scarp on land, rubble in the sea.
  rubbleMask: f32,
  // Broad variation: 173 m, 47 m, and both.
  macroA: f32,
  macroB: f32,
  mcr: f32,
  bend: vec2f,
  // Detail over 1.9, 6.7 and 0.63 m.
  dN: vec4f,
  dM: vec4f,
  dF: vec4f,
  // Sand grain without its pebbles.
  grain: f32,
  grainF: f32,
  // Frays the borders of sand, earth and turf: about 0, down to the single grain.
  patches: f32,
  // Ripples across the swell, 0.75 and 0.16 m apart, and how much of them the pixel can show.
  megaripple: f32,
  megarippleFade: f32,
  ripple: f32,
  rippleFade: f32,
  // The same of the wind's ripples on dry sand, 0.105 m apart.
  windPhase: f32,
  windFade: f32,
  // Height in steps of the marks that waves leave, and its change over a pixel.
  swashLevel: f32,
  swashWidth: f32,
}

struct GroundLook {
  albedo: vec3f,
  roughness: f32,
  ao: f32,
  // Bump height in metres.
  relief: f32,
  meadow: f32,
}

// What the grain of sand is without its pebbles, on average and from afar.
const GRAIN_MEAN: f32 = 0.45;

fn terDetail(uv: vec2f) -> vec4f {
  return textureSample(terrainDetailTex, smpAniso4Repeat, uv);
}

// Sine accuracy is not guaranteed far from zero: the wave must not leave 0..1.
fn terWave(phase: f32) -> f32 {
  return max(0.5 + 0.5 * sin(phase), 0.0);
}

fn groundAt(P: vec3f) -> Ground {
  var g: Ground;
  g.P = P;
  g.xz = P.xz;
  g.h = P.y;
  let normalRock = terrainNormalRock(g.xz);
  let splat = terrainSplat(g.xz);
  g.N = normalize(vec3f(
    normalRock.x,
    sqrt(max(1.0 - dot(normalRock.xy, normalRock.xy), 0.0025)),
    normalRock.y,
  ));
  g.slope = 1.0 - g.N.y;
  g.camDist = distance(frame.cameraPos, P);
  let dx = dpdx(P);
  let dy = dpdy(P);
  g.grad = RockGrad(dx, dy, max(length(dx), length(dy)));
  g.along = dot(g.xz, normalize(vec2f(-g.N.z, g.N.x) + vec2f(0.0001, 0.0)));
  g.alongStep = vec2f(dpdx(g.along), dpdy(g.along));
  g.rockMask = normalRock.z;
  g.openness = normalRock.w;
  g.sandMask = splat.r;
  g.pathMask = splat.g;
  g.gullyMask = splat.b;
  g.rubbleMask = splat.a;
  g.macroA = terDetail(turnMacroA(g.xz) / 173.0).a;
  g.macroB = terDetail(turnMacroB(g.xz) / 47.0).a;
  g.mcr = 0.6 * g.macroA + 0.4 * g.macroB;
  g.dN = terDetail(g.xz / 1.9);
  let middle = turnMiddle(g.xz) / 6.7 + 0.21;
  g.dM = terDetail(middle);
  // From a hill, straight tiles would show as a grid: far away the broad noise bends them.
  g.bend = 1.2 * vec2f(g.macroB, g.macroA + g.macroB);
  let far = smoothstep(60.0, 160.0, g.camDist);
  if (far > 0.0) {
    let gx = turnMiddle(g.grad.dpdx.xz) / 6.7;
    let gy = turnMiddle(g.grad.dpdy.xz) / 6.7;
    g.dM = mix(g.dM, terrainDetailGrad(middle + g.bend, gx, gy), far);
  }
  g.dF = terDetail(turnFine(g.xz) / 0.63 + 0.53);
  g.grain = min(g.dN.b, 0.62);
  g.grainF = min(g.dF.b, 0.62);
  // Farther off the small tiles would show as a grid.
  let small = 0.25 * (g.dM.a + g.dN.a - 1.0) * (1.0 - smoothstep(8.0, 30.0, g.camDist));
  g.patches = 0.6 * (g.macroB - 0.5) + 0.25 * (g.macroA - 0.5) + small + 0.5 * (g.grainF - GRAIN_MEAN);

  let along = dot(g.xz, SWELL);
  let phase2 = along * (TWO_PI / 0.75) + 16.0 * g.dM.a + 24.0 * g.macroB;
  g.megarippleFade = 1.0 - smoothstep(0.5, 2.0, fwidth(phase2));
  g.megaripple = pow(terWave(phase2), 1.4);
  let phase3 = along * (TWO_PI / 0.16) + 26.0 * g.dM.a + 5.0 * g.dN.a;
  g.rippleFade = 1.0 - smoothstep(0.6, 2.2, fwidth(phase3));
  g.ripple = pow(terWave(phase3), 1.5);
  g.windPhase =
    dot(g.xz, frame.windDir) * (TWO_PI / 0.105) + 24.0 * g.dM.a + 7.0 * g.dN.a + 30.0 * g.macroB;
  g.windFade = 1.0 - smoothstep(0.6, 2.2, fwidth(g.windPhase));
  g.swashLevel = (g.h + 0.18 * g.dM.a + 0.05 * g.dN.a) / 0.13;
  g.swashWidth = fwidth(g.swashLevel) + 0.0001;
  return g;
}

// How much of the sky that its slope faces the ground sees: the map also counts what the slope itself hides, which
// the light of its normal already leaves out.
fn skyAbove(g: Ground) -> f32 {
  return min(g.openness / (0.5 + 0.5 * g.N.y), 1.0);
}

// Loose sand; notRock keeps it off bare rock. Its edge is ragged down to the single grain.
fn sandWeight(g: Ground, notRock: f32) -> f32 {
  return smoothstep(0.42, 0.62, g.sandMask + g.patches) * notRock;
}

// The same without its grain, which would turn the step from turf to sand into a grater.
fn sandReliefWeight(g: Ground, notRock: f32) -> f32 {
  return smoothstep(0.3, 0.72, g.sandMask + 0.35 * (g.mcr - 0.5)) * notRock;
}

// Ground without its turf, with borders frayed by the soil.
fn wornWeight(g: Ground, soil: f32) -> f32 {
  return smoothstep(0.28, 0.62, g.pathMask + 0.4 * (soil - 0.45) + 0.25 * (g.dM.a - 0.5));
}

// Sand stays damp below the berm, and dries in patches.
fn dampWeight(g: Ground, sandW: f32) -> f32 {
  let mottle = smoothstep(0.3, 0.7, g.dM.a + 0.6 * (g.dN.g - 0.45) + 0.4 * (g.macroB - 0.5));
  return (1.0 - smoothstep(0.5, 1.7, g.h + 0.3 * g.dM.a)) * sandW * mix(0.22, 0.5, mottle);
}

fn wetColor(c: vec3f) -> vec3f {
  return terrainSaturation(c * mat.wetDarken, 1.15) * vec3f(0.97, 0.98, 1.0);
}
