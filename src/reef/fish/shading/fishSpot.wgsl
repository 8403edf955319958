// Where on which fish a fragment lies, and what its neighbours know of that.
struct FishSpot {
  part: i32,
  model: i32,
  seed: f32,
  // Metres.
  size: f32,
  // Way behind the snout, and the two places on the part; on the body the way down from the back, and the height.
  u: f32,
  t: f32,
  w: f32,
  // Rest place in lengths of the fish.
  at: vec3f,
  isBody: f32,
  cloudy: f32,
  wet: f32,
  dried: f32,
  blood: f32,

  back: vec3f,
  flank: vec3f,
  belly: vec3f,
  fin: vec3f,
  edge: vec3f,
  iris: vec3f,
  metal: f32,
  irid: f32,
  rough: f32,
  mouthTip: f32,
  eye: vec3f,
  gill: f32,
  lateral: f32,
  arch: f32,
  // z and y of the mouth's corner.
  corner: vec2f,

  noiseA: f32,
  noiseB: f32,
  // What a pixel covers of w and of one unit of the skin (m).
  pixelW: f32,
  pixel: f32,
  // Place on a scale from its covered front to its free margin, a number for each scale, and how well they show.
  scale: f32,
  scaleTone: f32,
  scales: f32,
  // The same, but for how plain the species' scales are.
  scaleFade: f32,
}

fn fishSpot(kind: vec4u, d: vec4f, at: vec3f, flags: vec4f, P: vec3f) -> FishSpot {
  var f: FishSpot;
  f.part = i32(kind.x);
  f.model = i32(kind.y);
  f.seed = bitcast<f32>(kind.z);
  f.size = bitcast<f32>(kind.w);
  f.u = d.x;
  f.t = d.z;
  f.w = d.w;
  f.at = at;
  f.isBody = f32(f.part == FISH_BODY);
  f.cloudy = flags.x;
  f.wet = flags.y;
  f.dried = flags.z;
  f.blood = flags.w;
  f.pixelW = fwidth(d.w);
  f.pixel = length(fwidth(P));

  let first = f.model * 8;
  let back = fishSkin.rows[first];
  let flank = fishSkin.rows[first + 1];
  let belly = fishSkin.rows[first + 2];
  let fin = fishSkin.rows[first + 3];
  let edge = fishSkin.rows[first + 4];
  let iris = fishSkin.rows[first + 5];
  let head = fishSkin.rows[first + 6];
  let line = fishSkin.rows[first + 7];
  f.back = back.xyz;
  f.metal = back.w;
  f.flank = flank.xyz;
  f.irid = flank.w;
  f.belly = belly.xyz;
  f.rough = belly.w;
  f.fin = fin.xyz;
  f.mouthTip = fin.w;
  f.edge = edge.xyz;
  f.iris = iris.xyz;
  f.eye = head.xyz;
  f.gill = head.w;
  f.lateral = line.x;
  f.arch = line.y;
  f.corner = line.zw;

  f.noiseA = fishVnoise(38.0 * at.zy + 17.0 * f.seed);
  f.noiseB = fishVnoise(11.0 * vec2f(at.z, f.t) + 5.0 * f.seed);
  layScales(&f, edge.w, iris.w);
  return f;
}

// Rows of scales, offset by half a scale, with arcs for margins.
fn layScales(f: ptr<function, FishSpot>, scaleSize: f32, visible: f32) {
  let size = max(scaleSize, 0.004);
  let z = (*f).at.z;
  let down = (*f).t;
  // Large scales stay in orderly rows.
  let order = mix(1.0, 0.3, smoothstep(0.015, 0.045, scaleSize));
  let warp = (0.35 * sin(23.0 * z + 31.0 * down) + 0.25 * sin(41.0 * z - 17.0 * down)) * order;
  let along = (0.5 - z) / size + warp;
  let around = down / (0.8 * size) + 0.6 * warp;
  let row = floor(around);
  let side = 2.0 * fract(around) - 1.0;
  (*f).scale = fract(along + 0.5 * row + 0.32 * side * side);
  (*f).scaleTone = cellHash(vec2f(floor(along + 0.5 * row), row)) - 0.5;
  let shown = 1.0 - smoothstep(0.25, 0.7, (*f).pixel / (size * (*f).size));
  (*f).scaleFade = select(shown, 0.0, scaleSize <= 0.001);
  (*f).scales = (*f).scaleFade * visible;
}

// Height of the skin (m).
fn fishRelief(f: FishSpot) -> f32 {
  if (f.part == FISH_BODY) {
    let rise = smoothstep(0.0, 0.9, f.scale) * (1.0 - smoothstep(0.9, 1.0, f.scale)) * f.scales;
    // The head stands proud of the gill cover's edge.
    let cover = smoothstep(-0.004, 0.004, f.at.z - fishOpercleEdge(f.gill, f.w)) * fishOpercleMask(f.w);
    let fine = 1.0 - smoothstep(0.3, 0.8, f.pixel / (0.004 * f.size));
    let grain = (fishVnoise(420.0 * vec2f(f.at.z, f.t)) - 0.5) * 0.00022 * fine;
    return (0.0016 * rise + 0.0025 * cover + grain) * f.size;
  }
  if (f.part <= FISH_FINLET) {
    return 0.0004 * (1.0 - smoothstep(0.0, 0.25, fishRayDistance(f.w))) * f.size;
  }
  return 0.0;
}
