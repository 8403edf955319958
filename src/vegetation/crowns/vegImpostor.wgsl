// One group of crowns as its pictures were taken.
struct CrownGroup {
  radius: f32,
  // Half its width and half its height.
  rh: f32,
  hv: f32,
  centerY: f32,
  firstVariant: f32,
}

fn impostorGroup(isShrub: bool) -> CrownGroup {
  if (isShrub) { return SHRUB_GROUP; }
  return TREE_GROUP;
}

// The two atlases' texels for one point of a crown, and where in its picture that is, in metres.
struct CrownTexel {
  a: vec4f,
  b: vec4f,
  place: vec2f,
}

// A line of sight in the crown's own space: from O along D, with D's change from pixel to pixel.
struct CrownRay {
  O: vec3f,
  D: vec3f,
  dDx: vec3f,
  dDy: vec3f,
}

// What picture ij shows where the ray passes the crown's middle.
fn vegImpSample(ij: vec2f, ray: CrownRay, variant: f32, radius: f32) -> CrownTexel {
  let d = vegOctDecode(2.0 * ij.x / 5.0 - 1.0, 2.0 * ij.y / 5.0 - 1.0);
  let right = normalize(cross(VEG_UP, d));
  let up = cross(d, right);
  let facing = dot(ray.D, d);
  let t = -dot(ray.O, d) / facing;
  let hit = ray.O + ray.D * t;
  let place = vec2f(dot(hit, right), dot(hit, up));
  let at = place / radius;
  // The gradients are worked out, as neighbouring pixels may read other pictures.
  let hitDx = t * (ray.dDx - ray.D * (dot(ray.dDx, d) / facing));
  let hitDy = t * (ray.dDy - ray.D * (dot(ray.dDy, d) / facing));
  let frames = vec2f(6.0 * VARIANT_COUNT, -6.0);
  let scale = 0.5 / (frames * radius);
  let ddx = vec2f(dot(hitDx, right), dot(hitDx, up)) * scale;
  let ddy = vec2f(dot(hitDy, right), dot(hitDy, up)) * scale;
  let uv = vec2f(0.0, 1.0) + (vec2f(6.0 * variant, 0.0) + ij + 0.5 * at + 0.5) / frames;
  let seen = select(0.0, 1.0, abs(at.x) < 1.0 && abs(at.y) < 1.0);
  return CrownTexel(
    textureSampleGrad(vegImpA, smpLinearClamp, uv, ddx, ddy) * seen,
    textureSampleGrad(vegImpB, smpLinearClamp, uv, ddx, ddy) * seen,
    place,
  );
}

// Pictures have their leaves in different places: mixed they would blur. As one walks round a crown, tuft after tuft
// changes over to the next one, from afar almost at once.
const NEAR_CHANGE = 8.0;
const FAR_CHANGE = 12.0;

fn impostorTexel(ray: CrownRay, variant: f32, radius: f32, isFar: bool) -> CrownTexel {
  let v = normalize(ray.O);
  // From below one sees the lowest pictures.
  let place = (vegOctEncode(normalize(vec3f(v.x, max(v.y, 0.02), v.z))) * 0.5 + 0.5) * 5.0;
  let cell = floor(clamp(place, vec2f(0.0), vec2f(4.999)));
  let f = place - cell;
  let isUpper = f.x + f.y > 1.0;
  let corners = vec3f(abs(1.0 - f.x - f.y), select(f, 1.0 - f.yx, isUpper));
  let weights = pow(corners, vec3f(select(NEAR_CHANGE, FAR_CHANGE, isFar)));
  let P = ray.O + ray.D;
  let tuft = vegNoise(2.0 * vec2f(dot(P, normalize(cross(VEG_UP, v))), P.y) + 50.0);
  let chance = tuft * (weights.x + weights.y + weights.z);
  var ij = cell + select(vec2f(0.0), vec2f(1.0), isUpper);
  if (chance >= weights.x) {
    ij = cell + select(vec2f(0.0, 1.0), vec2f(1.0, 0.0), chance < weights.x + weights.y);
  }
  return vegImpSample(ij, ray, variant, radius);
}

// Leaves to a metre, the finest that are drawn.
const LEAF_GRAIN = 5.0;

// Leaves or tufts finer than the pictures hold, from below 0 in the gaps to above. They keep their places in a
// picture, and coarser ones take over before a pixel is half as wide as they are.
fn impostorLeaves(place: vec2f, ray: CrownRay) -> f32 {
  let pixel = max(length(ray.dDx), length(ray.dDy));
  let level = clamp(log2(2.0 * LEAF_GRAIN * pixel), 0.0, 2.0);
  let grain = LEAF_GRAIN * exp2(-floor(level));
  let fine = vegNoise(grain * place) - 0.5;
  let coarse = vegNoise(0.5 * grain * place) - 0.5;
  return 1.5 * mix(fine, coarse, fract(level)) * (1.0 - smoothstep(0.5, 1.0, pixel));
}

// Shrunken pictures hold mixed leaves and gaps; a lower bar keeps far crowns from thinning out.
fn impostorThreshold(ray: CrownRay, radius: f32) -> f32 {
  let pixel = max(length(ray.dDx), length(ray.dDy)) / (2.0 * radius);
  return mix(0.42, 0.2, sat(0.4 * log2(max(pixel * CELL_SIZE, 1.0))));
}

// World to crown: without the instance's yaw and size.
fn impostorLocal(v: vec3f, yaw: f32, size: vec3f) -> vec3f {
  let c = cos(yaw);
  let s = sin(yaw);
  return vec3f(v.x * c - v.z * s, v.y, v.x * s + v.z * c) / size;
}

// A crown's normal back in the world; `stretch` is the instance's height against its width.
fn impostorWorldNormal(n: vec3f, yaw: f32, stretch: f32) -> vec3f {
  let c = cos(yaw);
  let s = sin(yaw);
  return normalize(vec3f(n.x * c + n.z * s, n.y / stretch, n.z * c - n.x * s));
}
