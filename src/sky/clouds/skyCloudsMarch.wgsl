struct ScMarch {
  // Light that the clouds send along the ray.
  color: vec3f,
  alpha: f32,
  // Mean distance of the cloud, SC_FAR where there is none.
  depth: f32,
  steps: u32,
}

// The light on a whole ray.
struct ScLight {
  direct: vec3f,
  hasDirect: bool,
  phases: vec3f,
  zenith: vec3f,
  horizon: vec3f,
  bounce: vec3f,
  // Share of the powder effect: none toward the sun.
  powder: f32,
}

// Optical depths toward the key light and the sky, measured at a point nearby.
struct ScLightCache {
  t: f32,
  density: f32,
  shadow: f32,
  sky: f32,
  cheap: bool,
}

fn scCoverageAt(t: f32) -> f32 {
  return scs.shell.w + scs.horizon.z * smoothstep(scs.horizon.x, scs.horizon.x + max(scs.horizon.y, 1.0), t);
}

// As `scShellHeight`, for a point of a ray.
fn scHeightAlongRay(t: f32, dir: vec3f, originHeight: f32) -> f32 {
  let altitude = originHeight + dir.y * t + dot(dir.xz, dir.xz) * t * t / (2.0 * SC_RADIUS);
  return (altitude - scs.shell.x) / scs.shell.y;
}

// Whether the most weather in a cell leaves it without clouds between two points of the ray.
fn scCellIsEmpty(t: f32, end: f32, dir: vec3f, originHeight: f32, weather: f32) -> bool {
  let lowest = clamp(-dir.y * SC_RADIUS / max(dot(dir.xz, dir.xz), 0.000001), t, end);
  let low = scHeightAlongRay(lowest, dir, originHeight);
  let high = max(scHeightAlongRay(t, dir, originHeight), scHeightAlongRay(end, dir, originHeight));
  let coverage = scCoverageAt(end);
  let top = weather + coverage - 1.0 + SC_SHAPE_MOST * scs.shape.z * coverage;
  let edge = scEdge(max(select(high, low, scs.base.z >= 0.0), 0.0));
  return top < low - edge || weather <= scWeatherNeed(high) - 0.1;
}

fn scLightOpticalDepth(p: vec3f, coverage: f32, lods: vec2f, cheap: bool) -> f32 {
  var depth = 0.0;
  let taps = min(u32(scf.march.z), 8u);
  for (var i = 1u; i < taps && depth < 32.0; i++) {
    let tap = scf.lightOffsets[i];
    let density = scLightDensity(p + tap.xyz, coverage, max(lods, scf.lightLods[i].xy), cheap);
    depth += density * tap.w * scs.shell.z;
  }
  return depth;
}

fn scSkyOpticalDepth(p: vec3f, coverage: f32, lods: vec2f) -> f32 {
  let near = scLightDensity(p + vec3f(0.0, 125.0, 0.0), coverage, lods + 1.0, true);
  let far = scLightDensity(p + vec3f(0.0, 600.0, 0.0), coverage, lods + 1.0, true);
  return (near * 250.0 + far * 700.0) * scs.shell.z;
}

// Each order of scattering has half the energy of the last one and sees half the cloud.
fn scLightEnergy(opticalDepth: f32, phases: vec3f) -> f32 {
  let orders = exp(-opticalDepth * vec3f(1.0, 0.5, 0.25));
  return dot(phases * vec3f(1.0, 0.5, 0.25), orders);
}

// The key light in the middle of the clouds' layer.
fn scDirect() -> vec3f {
  // The planet's shadow climbs through the clouds before the moon takes over.
  let lit = select(smoothstep(-0.065, -0.025, frame.sunDir.y), 1.0, cloudsMoonlit());
  return cloudsKeyLight((scs.shell.x + 0.5 * scs.shell.y) * 0.001, frame.sunDir.y) * lit;
}

fn scLightFor(dir: vec3f) -> ScLight {
  let L = frame.sunDir;
  let mu = dot(dir, L);
  var light: ScLight;
  light.direct = scDirect();
  light.hasDirect = max(light.direct.r, max(light.direct.g, light.direct.b)) > 0.00001;
  light.phases = cloudsPhases(mu);
  light.zenith = cloudsAir(vec3f(0.0, 1.0, 0.0));
  // A low sun reddens the sky beneath it, but clouds see all of the lower sky.
  let sun = atmosphereParams.sunDir;
  let beneathSun = cloudsAir(normalize(vec3f(sun.x + 0.00001, 0.03, sun.z)));
  let allAround = 0.5 * (frame.horizonColor + frame.skyIrradiance) + frame.skyIrradiance * frame.night;
  light.horizon = mix(allAround, beneathSun, smoothstep(0.1, 0.35, sun.y));
  light.bounce = scs.bounce.rgb * light.direct * max(L.y, 0.0);
  light.powder = scs.cloudLight.y * (1.0 - smoothstep(0.2, 0.95, mu));
  return light;
}

// Light that a point in a cloud sends along the ray, from the optical depths around it.
fn scScattered(light: ScLight, cache: ScLightCache, c: ScCandidate, density: f32) -> vec3f {
  let height = sat(c.shellHeight);
  let own = density * scs.shell.z * scf.lightOffsets[0].w;
  var energy = 0.0;
  if (light.hasDirect) {
    let bottom = mix(0.15, 1.0, smoothstep(0.0, max(scs.shadow.y, 0.001), height));
    let powder = mix(1.0, 1.0 - exp(-2.0 * density), light.powder);
    energy = scLightEnergy(cache.shadow + own, light.phases) * powder * mix(1.0, bottom, scs.shadow.x);
  }
  let openSky = 0.2 + 0.8 / (1.0 + (cache.sky + own) * 0.35);
  let sky = mix(mix(light.zenith, light.horizon, 0.55), light.zenith, sqrt(height)) * openSky;
  let ambient = (sky + light.bounce * (1.0 - height)) * scs.cloudLight.z * (1.0 + scs.cloudLight.w);
  return (light.direct * energy + ambient) * scs.cloudLight.x;
}

// Radiance and opacity behind the air. Far clouds melt: they let the sky itself through, with a setting sun.
fn scThroughAir(color: vec3f, alpha: f32, depth: f32, dir: vec3f) -> vec4f {
  let hazed = mix(cloudsAir(dir) * alpha, color, exp(-depth / SC_AP_DIST));
  let melted = smoothstep(scs.fade.y, max(scs.fade.z, scs.fade.y + 1.0), depth);
  return vec4f(hazed, alpha) * (1.0 - melted);
}

// Follows a ray through the clouds: with long steps in clear air, with short ones from a cloud's edge on.
// Dither moves the first step; the cone angles are those of a pixel, for the noise and for the steps.
fn scMarch(
  origin: vec3f,
  dir: vec3f,
  dither: f32,
  pixelConeAngle: f32,
  stepConeAngle: f32,
  maxSteps: u32,
) -> ScMarch {
  let interval = scCloudInterval(dir, origin.y);
  let start = interval.x;
  // Nothing is left to see of clouds beyond.
  let end = min(interval.y, max(scs.fade.z, scs.fade.y + 1.0));
  if (end <= start || scs.shell.w <= 0.0 || scs.shell.z <= 0.0) {
    return ScMarch(vec3f(0.0), 0.0, SC_FAR, 0u);
  }
  let light = scLightFor(dir);
  let erosionTile = scs.shape.y * scs.shape.w;
  let bounds = vec2f(textureDimensions(scWeatherBounds));
  let cellsPerMeter = bounds / scs.shape.x;
  let reuse = max(20.0, erosionTile * 0.03);

  var color = vec3f(0.0);
  var transmittance = 1.0;
  var weightedDepth = 0.0;
  var opticalDepth = 0.0;
  var t = start + dither * scf.march.x;
  var coarse = true;
  var emptyRun = 0;
  // Up to here the cloud was entered between two long steps.
  var refineEnd = -1.0;
  var cellStart = -1.0;
  var cellEnd = -1.0;
  var cache = ScLightCache(-SC_FAR, -1.0, 0.0, 0.0, false);

  var steps = 0u;
  while (steps < maxSteps && t < end && transmittance >= 0.003) {
    steps++;
    if (coarse && (t < cellStart || t >= cellEnd)) {
      let g = (origin.xz + dir.xz * t - scf.wind.xy) * cellsPerMeter;
      let cell = vec2i(floor(g));
      let size = vec2i(bounds);
      let weather = textureLoad(scWeatherBounds, ((cell % size) + size) % size, 0).r;
      let way = select(fract(g), 1.0 - fract(g), dir.xz >= vec2f(0.0));
      let exits = way / max(abs(dir.xz) * cellsPerMeter, vec2f(0.0000001));
      cellStart = t;
      cellEnd = min(end, t + max(min(exits.x, exits.y), 0.05));
      if (scCellIsEmpty(t, cellEnd, dir, origin.y, weather)) {
        t = cellEnd + 0.05;
        continue;
      }
    }

    let footprint = t * pixelConeAngle;
    let fine = max(scf.march.x, 1.5 * t * stepConeAngle);
    let p = origin + dir * t;
    let coverage = scCoverageAt(t);
    let lods = vec2f(scConeLod(footprint, scs.shape.y), scConeLod(footprint, erosionTile));
    let c = scCandidate(p, coverage, lods.x);

    // Before the erosion is known: thin wisps that only some rays hit would sparkle.
    if (coarse) {
      if (c.conservative > 0.0) {
        refineEnd = t;
        t = min(max(start, t - 4.0 * fine) + fine, refineEnd);
        coarse = false;
        emptyRun = 0;
      } else {
        t += 4.0 * fine;
      }
      continue;
    }
    let density = scErodedDensity(c, lods.y);
    if (density <= 0.0) {
      cache.t = -SC_FAR;
      emptyRun = select(emptyRun + 1, 0, c.conservative > 0.0);
      if (t < refineEnd) {
        t = min(t + fine, refineEnd);
        continue;
      }
      coarse = emptyRun >= 4;
      t += select(fine, 4.0 * fine, coarse);
      continue;
    }

    emptyRun = 0;
    refineEnd = -1.0;
    let sigma = density * scs.shell.z;
    // Half an optical depth, and more where little light is left to come from.
    let near = clamp(0.5 / max(sigma, 0.000001), 0.15 * fine, fine);
    let step = min(mix(near, 3.0 * fine, smoothstep(1.0, 3.0, opticalDepth)), end - t);

    let cheap = 1.0 - transmittance >= scf.march.w;
    let isFar = abs(t - cache.t) >= min(fine * scf.display.y, reuse);
    if (isFar || abs(density - cache.density) > 0.08 || cheap != cache.cheap) {
      cache = ScLightCache(t, density, cache.shadow, scSkyOpticalDepth(p, coverage, lods), cheap);
      if (light.hasDirect) {
        cache.shadow = scLightOpticalDepth(p, coverage, lods, cheap);
      }
    }

    let passed = exp(-sigma * step);
    let weight = transmittance * (1.0 - passed);
    color += weight * scScattered(light, cache, c, density);
    weightedDepth += weight * t;
    transmittance *= passed;
    opticalDepth += sigma * step;
    t += step;
  }

  let alpha = 1.0 - transmittance;
  if (alpha <= 0.0) {
    return ScMarch(vec3f(0.0), 0.0, SC_FAR, steps);
  }
  let depth = weightedDepth / alpha;
  let seen = scThroughAir(color, alpha, depth, dir);
  return ScMarch(seen.rgb, seen.a, depth, steps);
}
