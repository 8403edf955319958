// Directions are unit vectors; all results are radiance.

// Exact for the large whole numbers of the star grid, unlike hashes built on a sine.
fn skyHash13(p: vec3f) -> f32 {
  var q = fract(p * vec3f(0.1031, 0.1030, 0.0973));
  q += dot(q, q.yzx + 33.33);
  return fract((q.x + q.y) * q.z);
}

fn skyAngle(a: vec3f, b: vec3f) -> f32 {
  return acos(clamp(dot(a, b), -1.0, 1.0));
}

fn skySunDisk(dir: vec3f) -> vec3f {
  let r = skyAngle(dir, atmosphereParams.sunDir) / SUN_ANGULAR_RADIUS;
  if (r >= 1.0) {
    return vec3f(0.0);
  }
  let limb = 1.0 - 0.6 * (1.0 - sqrt(1.0 - r * r));
  let shape = (1.0 - smoothstep(0.9, 1.0, r)) * limb * smoothstep(-0.02, 0.0, dir.y);
  // The true disk is sixty times brighter and would not fit into a half float.
  return atmosphereTransmittanceToSpace(dir) * shape * 2500.0 * skyParams.sunDiskIntensity;
}

struct SkyStarCell {
  key: vec3f,
  // Toward the star of this cell.
  star: vec3f,
}

// The cells lie on the faces of a cube around the viewer.
fn skyStarCell(dir: vec3f) -> SkyStarCell {
  let a = abs(dir);
  let onX = a.x > a.y && a.x > a.z;
  let onY = !onX && a.y > a.z;
  var face = dir;
  var code = 8.0;
  if (onX) {
    face = dir.yzx;
    code = 2.0;
  } else if (onY) {
    face = dir.xzy;
    code = 5.0;
  }
  let side = sign(face.z);
  let cell = floor(face.xy / abs(face.z) * STAR_CELLS_PER_FACE);
  let key = vec3f(cell, side + code);
  let place = cell + 0.3 + 0.4 * vec2f(skyHash13(key + 3.1), skyHash13(key + 5.7));
  let p = vec3f(place / STAR_CELLS_PER_FACE, side);
  return SkyStarCell(key, normalize(select(select(p, p.xzy, onY), p.zxy, onX)));
}

// Every cell may hold one star; the Milky Way holds more of them and glows.
fn skyStars(dir: vec3f) -> vec3f {
  let cell = skyStarCell(dir);
  let key = cell.key;
  let chance = skyHash13(key);
  let band = exp(-pow2(4.0 * dot(dir, MILKY_WAY_AXIS)));
  let dark = 1.0 - smoothstep(-0.28, -0.1, atmosphereParams.sunDir.y);

  var star = vec3f(0.0);
  if (chance < 0.035 * band + 0.025) {
    // There are three times as many stars for each step in magnitude, down to the eye's limit of 6.5.
    let rarity = max(skyHash13(key + 7.7), 2e-4);
    let magnitude = 0.602 * log2(rarity) + 6.5;
    let visibility = smoothstep(magnitude - 0.6, magnitude + 0.6, 7.5 * dark - 1.0);
    let flux = pow(rarity, -0.8);
    let size = 1.0 + 0.08 * log2(flux);
    let d = distance(dir, cell.star) * STAR_CELLS_PER_FACE;
    let image = exp(-d * d / (2.0 * pow2(STAR_PSF_SIZE * size))) / (size * size);
    let flicker = sin(frame.time * (5.0 + 9.0 * skyHash13(key + 13.3)) + 60.0 * chance);
    let twinkle = 1.0 + flicker * mix(0.18, 0.06, sat(2.0 * dir.y));
    let color = 0.5 + 0.5 * mix(vec3f(1.0, 0.8, 0.6), vec3f(0.75, 0.85, 1.0), skyHash13(key + 17.0));
    star = color * image * flux * visibility * twinkle * 0.0075;
  }
  let glow = vec3f(0.55, 0.6, 0.75) * band * dark * 0.0035;
  return (star + glow) * skyParams.starIntensity * smoothstep(0.0, 0.2, dir.y);
}

fn skyMoon(dir: vec3f) -> vec3f {
  let mask = 1.0 - smoothstep(0.92, 1.0, skyAngle(dir, skyParams.moonDir) / MOON_ANGULAR_RADIUS);
  let rise = smoothstep(-0.02, 0.02, dir.y);
  return vec3f(0.9, 0.92, 1.0) * mask * 3.0 * skyParams.starIntensity * rise;
}

// The night sky as the moon lights it, with the halo around the moon. It takes over early: dusk would be darker
// than the night.
fn skyMoonSky(dir: vec3f) -> vec3f {
  let angle = skyAngle(dir, skyParams.moonDir);
  let aureole = 2.4 * exp(-14.0 * angle) + 0.9 * exp(-2.5 * angle);
  let gradient = mix(1.7, 1.0, sat(3.0 * dir.y));
  let up = smoothstep(-0.05, 0.15, skyParams.moonDir.y);
  let night = sqrt(frame.night);
  return vec3f(0.01, 0.0136, 0.021) * (gradient + aureole) * 1.5 * night / (night + 0.5) * up;
}

fn skyBackground(dir: vec3f, starK: f32) -> vec3f {
  var color = atmosphereSkyLuminance(dir);
  if (skyParams.starIntensity > 0.0) {
    color += skyMoonSky(dir) + starK * skyStars(dir);
  }
  return color;
}

fn skyRadiance(dir: vec3f, withSun: bool) -> vec3f {
  var color = skyBackground(dir, 1.0) + skyMoon(dir);
  if (withSun) {
    color += skySunDisk(dir);
  }
  return color;
}

// The moon is left to the water's own highlight, and full stars would sparkle on its waves.
fn skyReflectionRadiance(dir: vec3f) -> vec3f {
  return skyBehindClouds(dir, skyBackground(dir, REFLECTION_STAR_FACTOR));
}

// Without the sun there is no moon either: surfaces get both as their key light.
fn skyRadianceWithClouds(dir: vec3f, withSun: bool) -> vec3f {
  if (withSun) {
    return skyBehindClouds(dir, skyRadiance(dir, true));
  }
  return skyReflectionRadiance(dir);
}

fn skyViewRadiance(dir: vec3f) -> vec3f {
  return skyBehindViewClouds(dir, skyRadiance(dir, false), skySunDisk(dir));
}
