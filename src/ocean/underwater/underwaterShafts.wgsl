// Light that the water before the lens scatters toward it where caustics or the flashlight shine through it. The
// noise moves every frame, for the temporal anti-aliasing to average.

// Metres to which shafts and beam are followed, and the steps on the way.
const SHAFT_REACH = 22.0;
const SHAFT_STEPS = 20;
const BEAM_REACH = 25.0;
const BEAM_STEPS = 8;

fn noise(pixel: vec2f, salt: f32) -> f32 {
  return interleavedGradientNoise(pixel + f32(frame.frameIndex % 64u) * 5.588238 + salt);
}

#if CAUSTICS
fn causticShafts(ray: UnderwaterRay, pixel: vec2f) -> vec3f {
  let surface = waterQueryCameraState().x;
  let extinct = frame.waterAbsorption + frame.waterScattering;
  let descent = underwaterSunDescent();
  let reach = min(ray.dist, SHAFT_REACH);
  let step = reach / f32(SHAFT_STEPS);
  let jitter = noise(pixel, 0.0);
  let focus = causticsDetailK(frame.cameraPos.xz + ray.dir.xz * 0.5 * reach);
  var sum = vec3f(0.0);
  for (var i = 0; i < SHAFT_STEPS; i++) {
    let way = (f32(i) + jitter) * step;
    let p = frame.cameraPos + ray.dir * way;
    let depth = max(surface - p.y, 0.01);
    // The even share of the light belongs to the water's own colour.
    let excess = causticsSampleShaft(p, depth, 1.5, focus) - 1.0;
    sum += excess * exp(-extinct * (way + depth / descent)) * step;
  }
  let phase = underwaterPhase(dot(ray.dir, underwaterSunDir()));
  return max(sum * underwaterSunlight() * frame.waterScattering * phase * 2.5 * underwaterParams.shafts, vec3f(0.0));
}
#endif

// Schlick's form of the forward lobe: the beam is looked at from all sides.
fn beamPhase(cosAngle: f32) -> f32 {
  const g = 0.85;
  const k = 1.55 * g - 0.55 * g * g * g;
  return 0.75 * (1.0 - k * k) / (4.0 * PI) / pow2(1.0 - k * cosAngle) + 0.25 / (4.0 * PI);
}

fn flashlightBeam(ray: UnderwaterRay, pixel: vec2f) -> vec3f {
  let extinct = frame.waterAbsorption + frame.waterScattering;
  let step = min(ray.dist, BEAM_REACH) / f32(BEAM_STEPS);
  let jitter = noise(pixel, 17.3);
  var sum = vec3f(0.0);
  for (var i = 0; i < BEAM_STEPS; i++) {
    let way = (f32(i) + jitter) * step;
    let fromLamp = frame.cameraPos + ray.dir * way - localLights.flashPos;
    let r2 = max(dot(fromLamp, fromLamp), 1e-4);
    let r = sqrt(r2);
    let L = fromLamp / r;
    let cone = localLights.flashCone;
    let spot = localLightsSpotProfile(dot(L, localLights.flashDir), cone.x, cone.y);
    sum += exp(-extinct * (r + way)) * spot * beamPhase(-dot(ray.dir, L)) / (r2 + 0.15);
  }
  return sum * step * localLights.flashCol * frame.waterScattering * underwaterParams.torchBeam;
}

// Beside the light its distance, for the picture to find it again at full size.
fn fragment(in: FSIn) -> vec4f {
  let ray = underwaterRay(in.uv);
  var light = vec3f(0.0);
#if CAUSTICS
  light += causticShafts(ray, in.pos.xy);
#endif
  if (localLights.flashOn > 0.5) {
    light += flashlightBeam(ray, in.pos.xy);
  }
  return vec4f(light, ray.dist);
}
