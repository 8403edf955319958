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

// The two atlases' texels for one point of a crown.
struct CrownTexel {
  a: vec4f,
  b: vec4f,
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
  let at = vec2f(dot(hit, right), dot(hit, up)) / radius;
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
  );
}

// The pictures around the direction from which the crown is seen, or from afar only the nearest of them.
fn impostorTexel(ray: CrownRay, variant: f32, radius: f32, isFar: bool) -> CrownTexel {
  let v = normalize(ray.O);
  // From below one sees the lowest pictures.
  let place = (vegOctEncode(normalize(vec3f(v.x, max(v.y, 0.02), v.z))) * 0.5 + 0.5) * 5.0;
  let cell = floor(clamp(place, vec2f(0.0), vec2f(4.999)));
  let f = place - cell;
  let isUpper = f.x + f.y > 1.0;
  let ij0 = cell + select(vec2f(0.0), vec2f(1.0), isUpper);
  let ij1 = cell + vec2f(1.0, 0.0);
  let ij2 = cell + vec2f(0.0, 1.0);
  let w0 = abs(1.0 - f.x - f.y);
  let w1 = select(f.x, 1.0 - f.y, isUpper);
  let w2 = select(f.y, 1.0 - f.x, isUpper);
  if (isFar) {
    var nearest = select(ij2, ij1, w1 >= w2);
    if (w0 >= max(w1, w2)) { nearest = ij0; }
    return vegImpSample(nearest, ray, variant, radius);
  }
  let t0 = vegImpSample(ij0, ray, variant, radius);
  let t1 = vegImpSample(ij1, ray, variant, radius);
  let t2 = vegImpSample(ij2, ray, variant, radius);
  return CrownTexel(t0.a * w0 + t1.a * w1 + t2.a * w2, t0.b * w0 + t1.b * w1 + t2.b * w2);
}

// Shrunken pictures hold mixed leaves and gaps; a lower bar keeps far crowns from thinning out.
fn impostorThreshold(ray: CrownRay, radius: f32) -> f32 {
  let pixel = max(length(ray.dDx), length(ray.dDy)) / (2.0 * radius);
  return mix(0.5, 0.2, sat(0.4 * log2(max(pixel * CELL_SIZE, 1.0))));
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
