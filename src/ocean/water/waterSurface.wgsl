// The open sea on its grid: displaced vertices, and the surface of each pixel. Every pattern is looked up
// at the rest position (lagXZ), so that it rides with the water.

// Beyond this depth no surf wave is felt.
const WATER_SHORE_DEEP = 26.0;

struct WaterSurfaceVertex {
  position: vec3f,
  // Rest position on the grid, before displacement.
  lagXZ: vec2f,
  height: f32,
  depth: f32,
  foam: f32,
  shoreN: vec3f,
  shoreFoam: f32,
  // x: 1 on the clear face of a plunging wave, y: relief of the whitewater roller in metres.
  surfMask: vec2f,
}

struct WaterSurfaceFrag {
  normal: vec3f,
  foam: f32,
  slopes: vec2f,
  // Change of area of the surface; below 0 it folds.
  jacobian: f32,
  rough: f32,
  aeration: f32,
#if SURF_FOAM
  foamInfo: SurfFoamInfo,
#endif
}

fn waterSurfaceVertex(node: vec4f, grid: vec2f) -> WaterSurfaceVertex {
  let vertex = waterGridVertex(node, grid);
  let xz = vertex.xy;
  let spacing = vertex.z;
#if TERRAIN
  let ground = terrainHeightAt(xz);
  let depth = frame.seaLevel - ground;
#else
  let ground = -500.0;
  let depth = 500.0;
#endif

  var total = vec3f(0.0);
  var foam = 0.0;
  for (var c = 0; c < OCEAN_CASCADES; c++) {
    let size = ocean.sizes[c].x;
    // Waves shorter than the mesh can carry are left out.
    let level = max(log2(spacing * OCEAN_FFT_SIZE / size) + 0.7, 0.0);
    let attenuation = waterSurfaceCascadeAttenuation(c, depth);
    let wave = textureSampleLevel(oceanDisplacement, smpLinearRepeat, xz / size, c, level);
    var cover = wave.w;
    if (level < 1.5) {
      cover = textureSampleLevel(oceanDisplacement, smpLinearRepeat, xz / size, c, 1.5).w;
    }
    total += wave.xyz * attenuation;
    foam += cover * WATER_FOAM_WEIGHTS[c] * attenuation;
  }
  total *= waterSurface.amplitude;

  var shoreN = vec3f(0.0, 1.0, 0.0);
  var shoreFoam = 0.0;
  var surfMask = vec2f(0.0);
#if SHORE
  var swashLevel = -1e4;
  if (depth < WATER_SHORE_DEEP) {
    let wave = shoreEvaluate(xz, depth, ground);
    total += wave.disp;
    shoreN = clamp(wave.nShore, vec3f(-1.0), vec3f(1.0));
    shoreFoam = wave.foam;
    surfMask = vec2f(wave.face, wave.roller);
    swashLevel = wave.swashLevel;
  }
#endif
#if WAKE
  total += wakeDisplacement(xz);
#endif
  let height = total.y;
  var y = frame.seaLevel + height;

#if SHORE
  // The thin sheet that runs up the sand becomes the surface where it lies higher than the waves.
  if (depth < WATER_SHORE_DEEP) {
    var slope = vec2f(0.0);
#if TERRAIN
    slope = terrainNormalRockLevel(xz, 0.0).xy;
#endif
    let gentle = 1.0 - smoothstep(0.25, 0.45, length(slope));
    let blend = 0.04;
    let sheet = sat((swashLevel - y) / blend * 0.5 + 0.5) * gentle;
    y = mix(y, swashLevel, sheet) + sheet * (1.0 - sheet) * blend;
    shoreN = normalize(mix(shoreN, vec3f(slope.x, 1.0, slope.y), sheet));
    total *= 1.0 - sheet;
    surfMask *= 1.0 - sheet;
  }
#endif
#if TERRAIN
  if (y < ground) {
    let hidden = select(ground - 0.06, min(ground - 2.0, frame.seaLevel - 1.0), depth < -3.0);
    y = min(y, hidden);
  }
#endif
  let position = vec3f(xz.x + total.x, y, xz.y + total.z);
  return WaterSurfaceVertex(position, xz, height, depth, foam, shoreN, shoreFoam, surfMask);
}

// Slopes of the finest cascade again, turned and shrunk, for ripples that its texels can't hold.
fn waterRipples(xz: vec2f, angle: f32, shrink: f32, footprint: f32) -> vec2f {
  let tile = ocean.sizes[OCEAN_CASCADES - 1].x / shrink;
  let level = max(log2(footprint * OCEAN_FFT_SIZE / tile), 0.0);
  let uv = rotate2(xz, angle) / tile;
  let slopes = textureSampleLevel(oceanDerivatives, smpLinearRepeat, uv, OCEAN_CASCADES - 1, level).xy;
  return rotate2(slopes, -angle);
}

fn waterSurfaceFragment(
  lagXZ: vec2f, footprint: f32, depth: f32, vertexFoam: f32, shoreN: vec3f, shoreFoam: f32,
  extraFoam: f32, simState: vec4f, surfMask: vec2f, P: vec3f,
) -> WaterSurfaceFrag {
  let sides = vec2f(length(dpdx(lagXZ)), length(dpdy(lagXZ)));
  var face = 0.0;
  var simFoam = 0.0;
#if SHORE
  face = sat(surfMask.x);
#endif
#if SHORE_SIM
  simFoam = extraFoam * (1.0 - 0.72 * face);
#endif
  var foamSum = simFoam;
  var aeration = 0.0;
  var rough = 1.0;
#if DETAIL
  let detail = seaDetailSample(lagXZ);
  rough = detail.rough;
#endif

  // Height slopes in xy, stretch of the horizontal map in zw.
  var d = vec4f(0.0);
  for (var c = 0; c < OCEAN_CASCADES; c++) {
    var weight = waterSurfaceCascadeAttenuation(c, depth);
#if DETAIL
    if (c >= OCEAN_CASCADES - 2) {
      weight *= rough;
    } else if (c == OCEAN_CASCADES - 3) {
      weight *= mix(1.0, rough, 0.4);
    }
#endif
    d += weight * textureSample(oceanDerivatives, smpAniso4Repeat, lagXZ / ocean.sizes[c].x, c);
  }
  d *= waterSurface.amplitude;
  let stretch = d.zw + 1.0;
  var slopes = d.xy / max(stretch, vec2f(0.2));
  let jacobian = stretch.x * stretch.y;

  let foamUV = lagXZ * waterSurface.foamScale;
  let layer = textureSample(waterFoamTex, smpAniso4Repeat, foamUV);
  let turned = vec2f(0.8 * foamUV.x - 0.6 * foamUV.y, 0.6 * foamUV.x + 0.8 * foamUV.y);
  let second = textureSample(waterFoamTex, smpAniso4Repeat, turned * 2.37 + vec2f(0.31, 0.77));

  let near = (1.0 - smoothstep(0.01, 0.04, footprint)) * rough;
  if (near > 0.002) {
    slopes += near * (0.55 * waterRipples(lagXZ, 0.63, 7.3, footprint)
      + 0.35 * waterRipples(lagXZ, 2.14, 3.1, footprint));
  }
#if WAKE
  let wake = wakeFragment(lagXZ);
  slopes += wake.slopes;
  // However thick, it stays torn.
  foamSum += 0.78 * (1.0 - exp(-1.4 * wake.foam));
  aeration += wake.aeration;
#endif

  var normal = normalize(vec3f(-slopes.x, 1.0, -slopes.y));
  var baseNormal = vec3f(0.0, 1.0, 0.0);
  var breaking = 0.0;
#if SHORE
  // The small waves ride on the surf wave's tilted surface.
  let tilted = clamp(shoreN, vec3f(-1.0), vec3f(1.0)) + vec3f(0.0, 0.001, 0.0);
  let unit = tilted / max(length(tilted), 1e-4);
  baseNormal = normalize(vec3f(unit.x, max(unit.y, 0.12), unit.z));
  let t = baseNormal + vec3f(0.0, 1.0, 0.0);
  let u = vec3f(slopes.x, 1.0, slopes.y) * normal.y;
  normal = normalize(t * dot(t, u) / t.y - u);
  breaking = shoreFoam;
#if SHORE_SIM
  foamSum += 0.55 * shoreFoam;
#else
  foamSum += shoreFoam;
#endif
  aeration += sat(0.45 * shoreFoam + 0.7 * simFoam) * (1.0 - face) * smoothstep(-0.1, 0.3, depth);
#endif

  var whitecaps = vertexFoam + sat((ocean.foamBias - 0.15 - jacobian) * 2.0);
#if DETAIL
  whitecaps = whitecaps * mix(0.5, 1.5, detail.gust) + 0.5 * detail.streak;
#endif
  let coverage = sat((foamSum + whitecaps) * waterSurface.foamCoverage);
  let pattern = 0.62 * layer.x + 0.38 * second.x;
  let threshold = 1.05 - 1.1 * coverage;
  let soft = 0.06 + 0.1 * footprint;
  let lace = smoothstep(threshold - soft, threshold + soft, pattern) * (0.25 * layer.y + 0.8);
  var foam = mix(lace, 0.85 * coverage, smoothstep(0.15, 1.2, footprint));

#if SURF_FOAM
  var args: SurfFoamArgs;
  args.coverage = coverage;
  args.foam = foam;
  // A grazing pixel is long, but the pattern blurs only with its short side, down to an eighth of the long one.
  args.footprint = max(min(sides.x, sides.y), 0.125 * max(sides.x, sides.y));
  args.depth = depth;
  args.bubbles = layer.y;
  args.lagXZ = lagXZ;
  args.normal = normal;
  args.baseNormal = baseNormal;
  args.fresh = breaking;
  args.sim = simFoam;
  args.simState = simState;
  args.roller = 0.0;
#if SHORE
  args.roller = surfMask.y;
#endif
  args.P = P;
  let foamInfo = surfFoamShading(args);
  foam = foamInfo.foam;
  return WaterSurfaceFrag(normal, foam, slopes, jacobian, rough, sat(aeration), foamInfo);
#else
  return WaterSurfaceFrag(normal, foam, slopes, jacobian, rough, sat(aeration));
#endif
}
