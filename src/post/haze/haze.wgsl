// The air over the sea: a dense layer of salt haze, and a thin one that reaches above the mountain.
// Extinction per metre at sea level, and the height (m) over which each layer thins to a third.
const HZ_MARINE_SIGMA: f32 = 1.5e-4;
const HZ_MARINE_H: f32 = 110.0;
const HZ_AEROSOL_SIGMA: f32 = 3.2e-5;
const HZ_AEROSOL_H: f32 = 1400.0;
// Metres at which the sky counts as standing.
const HZ_FAR_CLAMP: f32 = 60000.0;
// Metres over which the shafts give way to a haze of the sky's own colour.
const HZ_NEAR: f32 = 900.0;
// Metres up to which the air's shadows are looked for.
const HZ_MARCH_RANGE: f32 = 2500.0;

// Optical depth of one layer along d metres from the height hc; vy is the way up per metre.
fn hazeLayerDepth(sigma: f32, H: f32, hc: f32, vy: f32, d: f32) -> f32 {
  let k = vy * d / H;
  if (abs(k) < 0.001) {
    return sigma * exp(-hc / H) * d;
  }
  return sigma * H * (exp(-hc / H) - exp(-hc / H - k)) / vy;
}

fn hazeOpticalDepth(hc: f32, vy: f32, d: f32) -> f32 {
  let marine = hazeLayerDepth(HZ_MARINE_SIGMA, HZ_MARINE_H, hc, vy, d);
  let aerosol = hazeLayerDepth(HZ_AEROSOL_SIGMA, HZ_AEROSOL_H, hc, vy, d);
  return (marine + aerosol) * hazeParams.density;
}

// Share of the air's own light that has gathered after d metres, were there no shadows.
fn hazeInScatter(hc: f32, vy: f32, d: f32) -> f32 {
  return 1.0 - exp(-hazeOpticalDepth(hc, vy, d));
}

// Cornette and Shanks' phase function for the droplets, and some light that goes anywhere.
fn hazePhase(cosAngle: f32) -> f32 {
  const g = 0.62;
  let base = max(1.0 + g * g - 2.0 * g * cosAngle, 1e-4);
  let forward = 3.0 / (8.0 * PI) * (1.0 - g * g) * (1.0 + cosAngle * cosAngle);
  return 0.7 * forward / ((2.0 + g * g) * base * sqrt(base)) + 0.3 / (4.0 * PI);
}

fn hazeIsOn() -> bool {
  return hazeParams.enabled > 0.5 && frame.cameraUnderwater < 0.5;
}

fn hazeNoise(pixel: vec2f) -> f32 {
  return fract(interleavedGradientNoise(pixel) + 0.61803398875 * hazeParams.frame);
}

// What one looks at through a pixel, and how far through the air.
struct HazeRay {
  dist: f32,
  dir: vec3f,
  // Below the horizon the far end of the sea takes its place.
  sky: bool,
}

fn hazeDirection(uv: vec2f) -> vec3f {
  let ndc = vec2f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y);
  return vec3f(ndc / vec2f(frame.proj[0].x, frame.proj[1].y), -1.0);
}

fn hazeDepthAt(uv: vec2f) -> f32 {
  let size = vec2f(textureDimensions(hazeDepth));
  return textureLoad(hazeDepth, vec2i(clamp(uv, vec2f(0.0), vec2f(0.9999)) * size), 0);
}

fn hazeRay(uv: vec2f) -> HazeRay {
  let d = hazeDepthAt(uv);
  let ray = hazeDirection(uv);
  let dir = normalize((frame.invView * vec4f(ray, 0.0)).xyz);
  let isEmpty = d < 1e-7;
  let dist = select(viewDepth(max(d, 1e-9)) * length(ray), HZ_FAR_CLAMP, isEmpty);
  return HazeRay(min(dist, HZ_FAR_CLAMP), dir, isEmpty && dir.y >= 0.0);
}
