// What the underwater passes share: the way through the water, and the light in it.

// Water hides all that is farther away (m).
const UW_FARTHEST = 600.0;

struct UnderwaterRay {
  dir: vec3f,
  // Metres from the lens, which lies on the near plane, to what the pixel shows.
  dist: f32,
}

fn underwaterDepthAt(uv: vec2f) -> f32 {
  let size = vec2f(textureDimensions(underwaterDepth));
  return textureLoad(underwaterDepth, vec2i(clamp(uv, vec2f(0.0), vec2f(0.9999)) * size), 0);
}

fn underwaterRay(uv: vec2f) -> UnderwaterRay {
  let lens = viewFromDepth(uv, 1.0);
  let toLens = length(lens);
  let dist = toLens / frame.near * viewDepth(underwaterDepthAt(uv));
  let dir = normalize((frame.invView * vec4f(lens, 0.0)).xyz);
  return UnderwaterRay(dir, max(min(dist, UW_FARTHEST) - toLens, 0.0));
}

// Toward the key light, seen from below an even surface.
fn underwaterSunDir() -> vec3f {
  return -waterSunRay(vec3f(0.0, 1.0, 0.0));
}

// Metres by which sunlight descends on each metre of its way.
fn underwaterSunDescent() -> f32 {
  return max(underwaterSunDir().y, 0.15);
}

// Water scatters mostly forward.
fn underwaterPhase(cosAngle: f32) -> f32 {
  return 0.75 * waterPhaseHG(cosAngle, 0.85) + 0.25 / (4.0 * PI);
}

fn underwaterSunlight() -> vec3f {
  return frame.sunColor * waterSunShare();
}
