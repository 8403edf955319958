const VEG_UP = vec3f(0.0, 1.0, 0.0);
// Metres within which the wind moves a leaf by a good part of a pixel from one frame to the next.
const VISIBLE_MOTION = 30.0;

fn vegMovesVisibly(base: vec3f) -> bool {
  return distance(vegParams.camPos, base) < VISIBLE_MOTION;
}

fn vegHash12(p: vec2f) -> f32 {
  var q = fract(p.xyx * 0.1031);
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}

fn vegNoise(p: vec2f) -> f32 {
  let i = floor(p);
  let f = p - i;
  let u = f * f * (3.0 - 2.0 * f);
  let near = mix(vegHash12(i), vegHash12(i + vec2f(1.0, 0.0)), u.x);
  let far = mix(vegHash12(i + vec2f(0.0, 1.0)), vegHash12(i + vec2f(1.0, 1.0)), u.x);
  return mix(near, far, u.y);
}

// Grows with the wind's speed; even in calm air plants move a little.
fn vegWindStrength() -> f32 {
  return max(0.1 * frame.windSpeed, 0.03);
}

fn vegWindDir3() -> vec3f {
  return vec3f(frame.windDir.x, 0.0, frame.windDir.y);
}

fn vegWindPerp3() -> vec3f {
  return vec3f(-frame.windDir.y, 0.0, frame.windDir.x);
}

// The gusts that the ground's meadow shows too.
fn vegGustAt(xz: vec2f) -> f32 {
  let p = xz - vegParams.gustOffset;
  let wide = textureSampleLevel(vegDetail, smpLinearRepeat, p / 140.0, 0.0).a;
  let small = textureSampleLevel(vegDetail, smpLinearRepeat, p / 61.0 + 0.37, 0.0).a;
  return smoothstep(0.46, 0.6, 0.62 * wide + 0.38 * small);
}

// Turns v as the way from straight up to the unit vector T turns.
fn vegRotUpTo(v: vec3f, T: vec3f) -> vec3f {
  let k = vec3f(T.z, 0.0, -T.x);
  let c = cross(k, v);
  return v + c + cross(k, c) / (T.y + 1.0);
}

// Longer on small instances, so that the flutter along it keeps its size in metres.
fn vegInstanceNormal(m: mat4x4f, n: vec3f) -> vec3f {
  let a = m[0].xyz;
  let b = m[1].xyz;
  let c = m[2].xyz;
  return a * (n.x / dot(a, a)) + b * (n.y / dot(b, b)) + c * (n.z / dot(c, c));
}

// Which of the crowns an instance wears.
fn vegVariantOf(seed: f32, isShrub: bool) -> f32 {
  return floor(fract(7.77 * seed) * select(TREE_VARIANTS, SHRUB_VARIANTS, isShrub));
}

// Size of a crown's lobe in the instance's variant; 0 drops the lobe.
fn vegLobeScale(seed: f32, lobe: f32, isShrub: bool) -> f32 {
  let row = vegVariantOf(seed, isShrub) + select(0.0, TREE_VARIANTS, isShrub);
  let i = u32(row * 8.0 + max(lobe, 0.0));
  return vegParams.lobeTable[i / 4u][i % 4u];
}

// A level shows from lodRange.x on. It ends at y in a dithered hand-over, or shrinks away between y and z.
fn _vegEndsHard(lodRange: vec3f) -> bool {
  return lodRange.z - lodRange.y < 0.05;
}

fn vegHandOver(distance: f32, d: f32) -> f32 {
  return smoothstep(distance * (1.0 - VEG_LOD_BAND / 2.0), distance * (1.0 + VEG_LOD_BAND / 2.0), d);
}

fn vegLodScale(base: vec3f, lodRange: vec3f) -> f32 {
  let d = length(vegParams.camPos - base);
  if (d < lodRange.x * (1.0 - VEG_LOD_BAND / 2.0)) { return 0.0; }
  if (_vegEndsHard(lodRange)) { return select(0.0, 1.0, d < lodRange.y * (1.0 + VEG_LOD_BAND / 2.0)); }
  return 1.0 - smoothstep(lodRange.y, lodRange.z, d);
}

fn vegLodDither(base: vec3f, lodRange: vec3f, pixel: vec2f) -> bool {
  let d = length(vegParams.camPos - base);
  let threshold = lodFadeThreshold(pixel);
  var fadeIn = 1.0;
  if (lodRange.x > 0.0) { fadeIn = vegHandOver(lodRange.x, d); }
  var fadeOut = 0.0;
  if (_vegEndsHard(lodRange)) { fadeOut = vegHandOver(lodRange.y, d); }
  return threshold < fadeIn && threshold >= fadeOut;
}

// What a leaf lets through of the light on its other side: about as much as it throws back, and yellower.
const LEAF_THROUGH = vec3f(0.9, 1.0, 0.5);

// Sunlight that comes through a leaf, strongest for whoever looks towards the sun.
fn vegTranslucency(albedo: vec3f, N: vec3f, P: vec3f) -> vec3f {
  let V = normalize(frame.cameraPos - P);
  let back = sat(dot(-N, frame.sunDir));
  let ahead = sat(dot(-V, frame.sunDir));
  return albedo * LEAF_THROUGH * (INV_PI * back * (0.8 + 0.7 * ahead * ahead * ahead) * (1.0 - frame.night));
}
