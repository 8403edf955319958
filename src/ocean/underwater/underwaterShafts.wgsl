// Light that the water before the lens scatters toward it where caustics or the flashlight shine through it. The
// noise of the shafts moves every frame, for the temporal anti-aliasing to average.

// Metres to which shafts and beam are followed, and the steps on the way.
const SHAFT_REACH = 22.0;
const SHAFT_STEPS = 20;
const BEAM_REACH = 25.0;
const BEAM_STEPS = 8;

fn noise(pixel: vec2f) -> f32 {
  return interleavedGradientNoise(pixel + f32(frame.frameIndex % 64u) * 5.588238);
}

#if CAUSTICS
fn causticShafts(ray: UnderwaterRay, pixel: vec2f) -> vec3f {
  let surface = waterQueryCameraState().x;
  let extinct = frame.waterAbsorption + frame.waterScattering;
  let descent = underwaterSunDescent();
  let reach = min(ray.dist, SHAFT_REACH);
  let step = reach / f32(SHAFT_STEPS);
  let jitter = noise(pixel);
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

// From where to where the ray runs through the flashlight's light; nowhere when the second is not beyond the first.
fn wayThroughBeam(ray: UnderwaterRay, fromLamp: vec3f) -> vec2f {
  let axis = localLights.flashDir;
  let outer2 = pow2(localLights.flashCone.y - LOCAL_LIGHTS_SPILL);
  let along = dot(ray.dir, axis);
  // The cone's surface lies where a t² + 2 b t + c = 0.
  let a = along * along - outer2;
  let b = along * dot(fromLamp, axis) - outer2 * dot(fromLamp, ray.dir);
  let c = pow2(dot(fromLamp, axis)) - outer2 * dot(fromLamp, fromLamp);
  let root = sqrt(max(b * b - a * c, 0.0));
  let meets = (vec2f(-b) + vec2f(-root, root)) / select(a, 1e-5, abs(a) < 1e-5);
  let whole = vec2f(0.0, min(ray.dist, BEAM_REACH));
  if (a > 0.0) {
    return select(vec2f(0.0, min(whole.y, meets.x)), vec2f(max(0.0, meets.y), whole.y), along > 0.0);
  }
  // The cone has a twin behind the lamp.
  let isLit = dot(fromLamp + ray.dir * (-b / min(a, -1e-5)), axis) > 0.0;
  return select(vec2f(0.0), vec2f(max(0.0, meets.y), min(whole.y, meets.x)), isLit);
}

// The steps are closest where the ray passes the lamp, and all lie in its light: so few of them need no noise.
fn flashlightBeam(ray: UnderwaterRay) -> vec3f {
  let extinct = frame.waterAbsorption + frame.waterScattering;
  let fromLamp = frame.cameraPos - localLights.flashPos;
  let lit = wayThroughBeam(ray, fromLamp);
  if (lit.y <= lit.x) {
    return vec3f(0.0);
  }
  let abreast = -dot(fromLamp, ray.dir);
  let aside = sqrt(max(dot(fromLamp, fromLamp) - abreast * abreast, 0.0) + 0.15);
  let angles = atan((lit - abreast) / aside);
  let step = (angles.y - angles.x) / f32(BEAM_STEPS);
  var sum = vec3f(0.0);
  for (var i = 0; i < BEAM_STEPS; i++) {
    let way = abreast + aside * tan(angles.x + (f32(i) + 0.5) * step);
    let at = fromLamp + ray.dir * way;
    let r = max(length(at), 0.01);
    let L = at / r;
    let cone = localLights.flashCone;
    let spot = localLightsSpotProfile(dot(L, localLights.flashDir), cone.x, cone.y);
    sum += exp(-extinct * (r + way)) * spot * beamPhase(-dot(ray.dir, L)) * (r * r + 0.15) * flashlightFalloff(r * r);
  }
  return sum * step / aside * localLights.flashCol * frame.waterScattering * underwaterParams.torchBeam;
}

// Beside the light its distance, for the picture to find it again at full size.
fn fragment(in: FSIn) -> vec4f {
  let ray = underwaterRay(in.uv);
  var light = vec3f(0.0);
#if CAUSTICS
  light += causticShafts(ray, in.pos.xy);
#endif
  if (localLights.flashOn > 0.5) {
    light += flashlightBeam(ray);
  }
  return vec4f(light, ray.dist);
}
