// Shades a pixel of the sea: prepares what both sides of the surface need, then looks from the air or from
// the water.

struct WaterPixel {
  P: vec3f,
  // Toward the camera.
  V: vec3f,
  // P in view space.
  posV: vec3f,
  uv: vec2f,
  lagXZ: vec2f,
  waveH: f32,
  depth: f32,
  groundH: f32,
  swash: WaterSwash,
  // Size of the pixel on the surface in metres.
  footprint: f32,
  // Change of the film's thickness from pixel to pixel.
  filmStep: f32,
  simState: vec4f,
  surf: WaterSurfaceFrag,
  foam: f32,
  sunLight: vec3f,
  // Shading normal on the viewer's side.
  N: vec3f,
  // Cosine between the view and the true normal: below 0 where the facet faces away.
  facing: f32,
  // Squared GGX roughness.
  alpha2: f32,
  // Slope of the waves too small to see.
  hiddenSlope: f32,
}

// Kept for the debug views.
struct WaterTrace {
  path: f32,
  behind: vec3f,
  reflection: f32,
  refracted: bool,
  // Refraction image at the refracted end point: coverage, anything drawn, behind the surface.
  sampled: vec3f,
}
var<private> waterTrace: WaterTrace;

fn waterHullHides(P: vec3f, uv: vec2f, front: bool) -> bool {
#if WATER_HULL
  if (mat.hullActive > 0.5 && front) {
    let size = textureDimensions(waterHullMask);
    let hull = textureLoad(waterHullMask, _waterTexel(uv, size), 0).x;
    return hull > 0.01 && distance(P, frame.cameraPos) > hull - 0.02;
  }
#endif
  return false;
}

fn waterSunLight(P: vec3f, pixel: vec2f) -> vec3f {
  var light = frame.sunColor * sunShadowPCF(P, vec3f(0.0, 1.0, 0.0), pixel);
#if WATER_CLOUDS
  light *= cloudsShadow(P.xz);
#endif
#if WATER_TERRAIN
  light *= terrainSunShadowAt(P);
#endif
  return light;
}

// Near the surface the side of the mesh tells, far from it (and in folds) the camera's height.
fn waterSeenFromBelow(surf: WaterSurfaceFrag, shoreN: vec3f, front: bool) -> bool {
  let above = frame.cameraPos.y - waterCameraHeight();
  var folded = surf.jacobian < 0.1;
#if WATER_SHORE
  folded = folded || normalize(shoreN).y < 0.35;
#endif
  if (abs(above) < 1.5 && !folded) {
    return !front;
  }
  return above < 0.0;
}

fn waterShade(in: FragInput, r: ptr<function, FragResult>) {
  let uv = in.pixel * frame.invResolution;
  let P = in.P;
  let footprint = max(length(fwidth(in.vs.vLagXZ)), 1e-4);
  if (waterHullHides(P, uv, in.front)) {
    discard;
  }

  var w: WaterPixel;
  w.P = P;
  w.V = normalize(frame.cameraPos - P);
  w.posV = (frame.view * vec4f(P, 1.0)).xyz;
  w.uv = uv;
  w.lagXZ = in.vs.vLagXZ;
  w.waveH = in.vs.vWaveH;
  w.depth = in.vs.vSeaDepth;
  w.footprint = footprint;
  w.groundH = -500.0;
#if WATER_TERRAIN
  w.groundH = terrainHeightAt(P.xz);
#endif
  w.sunLight = waterSunLight(P, in.pixel);
  w.swash = waterSwash(P, w.depth, w.groundH);
  w.filmStep = fwidth(w.swash.thickness);
#if WATER_SHORE_SIM
  w.simState = shoreSimSample(P.xz);
#endif
  // x: churned foam, y: a flat slick.
  var marks = vec2f(0.0);
#if WATER_WHALE
  marks = whaleWater(P.xz);
#endif
  // Churned foam is torn like that of the waves.
  let waveFoam = in.vs.vFoam + 0.95 * marks.x;
  w.surf = waterSurfaceFragment(
    w.lagXZ, footprint, w.depth, waveFoam, in.vs.vShoreN, in.vs.vShoreFoam + w.swash.foam,
    w.simState.x, w.simState, in.vs.vSurfMask, P,
  );
  w.foam = w.surf.foam;

  let below = waterSeenFromBelow(w.surf, in.vs.vShoreN, in.front);
  let up = normalize(mix(w.surf.normal, vec3f(0.0, 1.0, 0.0), 0.93 * marks.y));
  let side = select(up, -up, below);
  // A normal that faces away is pushed toward the viewer until it just grazes; it is never flipped.
  w.facing = dot(side, w.V);
  w.N = normalize(side + w.V * max(0.03 - w.facing, 0.0));

  // Mean square slope of a wind-roughened sea, as far as the pixel is too coarse to show it.
  let slope2 = (0.003 + 0.00512 * frame.windSpeed) * waterSurface.slopeScale;
  let hidden = slope2 * sat(log2(110.0 * footprint / PI) / 9.0) * w.surf.rough * w.surf.rough;
  w.hiddenSlope = sqrt(hidden);
  w.alpha2 = (mat.waterRoughness * mat.waterRoughness + 2.0 * hidden + 0.2 * w.foam + 0.03 * w.surf.aeration)
    * (1.0 - 0.9 * marks.y);

  var color: vec3f;
  if (below) {
    color = waterFromBelow(w);
  } else {
    color = waterFromAir(w);
  }
  color = min(color, vec3f(16000.0));
  if (mat.debugMode != 0) {
    color = waterDebugView(color, w, in, up);
  }
  (*r).color = vec4f(color, 1.0);
  (*r).mask = vec4f(select(0.0, 1.0, below), 1.0, 0.0, 1.0);
}
