// The samples of all rays lie on one lattice, so that neighbours meet the same parts of a cloud: steps of one length
// within each band of distance. Rays stride through clear air over every few points, and jump from cloud to cloud.

const CL_FAR = 50000.0;
// End of the first half band; each band is twice as long as the one before.
const CL_B0 = 2500.0;
// What is left of the light behind a cloud that counts as opaque.
const CL_REST = 0.015;
// Weight of light that was scattered many times.
const CL_MS = 2.6;

struct CloudsMarch {
  // Light that reaches the camera, that of the air in front of the clouds included.
  L: vec3f,
  T: f32,
  // Metres.
  depth: f32,
}

// The light on a whole ray.
struct CloudsRay {
  E: vec3f,
  phase: vec3f,
  ambient: vec3f,
  bounce: vec3f,
  powder: f32,
}

fn cloudsBand(t: f32) -> f32 {
  return clamp(floor(log2(max(t, CL_B0) / CL_B0)), 0.0, 4.0);
}

fn cloudsBandStart(band: f32) -> f32 {
  return select(exp2(band) * CL_B0, 0.0, band == 0.0);
}

fn cloudsBandStep(band: f32) -> f32 {
  return min(exp2(band) * MARCH_STEP, MARCH_STEP_MOST);
}

fn cloudsPosMod(x: f32, c: f32) -> f32 {
  return x - floor(x / c) * c;
}

// The lattice's point at or after a distance.
fn cloudsSnapFine(t: f32, jitter: f32) -> f32 {
  let band = cloudsBand(t);
  let start = cloudsBandStart(band);
  let step = cloudsBandStep(band);
  return start + (ceil((t - start) / step - jitter - 0.001) + jitter) * step;
}

// The nearest point for strides, at or after a distance, or else at or before it.
fn cloudsSnapCoarse(t: f32, up: bool, jitter: f32, phase: f32) -> f32 {
  let band = cloudsBand(t);
  let start = cloudsBandStart(band);
  let step = cloudsBandStep(band);
  let i = (t - start) / step - jitter;
  let after = ceil(i - 0.001);
  let before = floor(i + 0.001);
  let index = select(
    before - cloudsPosMod(before - phase, MARCH_STRIDE),
    after + cloudsPosMod(phase - after, MARCH_STRIDE),
    up,
  );
  return start + (index + jitter) * step;
}

// Density between a point and the key light, times metres.
fn cloudsTowardLight(pr: vec3f, w: vec2f, foot: f32, jitter: f32, T: f32) -> f32 {
  var sum = 0.0;
  var before = 0.0;
  for (var i = 0; i < MARCH_LIGHT_STEPS; i++) {
    let segment = MARCH_LIGHT[i] - before;
    let way = (before + 0.5 * segment) * jitter;
    let lp = cloudsSheared(pr + frame.sunDir * way);
    if (i < MARCH_LIGHT_DETAILED) {
      let b = cloudsBase(lp, w);
      if (T > 0.5) {
        sum += cloudsErode(lp, b, max(foot, 0.35 * segment)).x * segment;
      } else {
        sum += clMeanDensity(b) * segment;
      }
    } else {
      sum += clMeanDensity(cloudsBase(lp, cloudsWeather(lp.xz))) * segment;
    }
    before = MARCH_LIGHT[i];
  }
  return sum;
}

// Light that a point sends along the ray.
fn cloudsScattered(ray: CloudsRay, pr: vec3f, w: vec2f, b: vec4f, eroded: vec2f, towardLight: f32) -> vec3f {
  let density = eroded.x;
  let tau = (towardLight + 6.0 * density) * layer.densityScale;
  // Once scattered, again, through thick cloud, and from everywhere.
  let often = 0.6 * ray.phase.y * exp(-0.3 * tau)
    + ray.phase.z * CL_MS / pow2(1.0 + 0.1 * tau)
    + 0.15 / (4.0 * PI) * exp(-0.03 * tau);
  let sun = ray.phase.x * exp(-tau) + often * mix(0.35, 1.0, smoothstep(0.0, 0.45, b.y));

  let near = clMeanDensity(cloudsBase(cloudsSheared(pr + vec3f(0.0, 125.0, 0.0)), w));
  let above = clMeanDensityAt(pr + vec3f(0.0, 600.0, 0.0));
  let skyTau = (250.0 * near + 700.0 * above + 25.0 * density) * layer.densityScale;
  let openSky = 0.3 + 0.7 / (1.0 + 0.35 * skyTau);

  let bottom = mix(0.55, 1.0, smoothstep(-0.1, 0.45, b.y));
  // Little light has been scattered toward the eye in thin edges and low parts.
  let depths = pow(density, mix(0.5, 1.6, b.y)) * 0.95 + 0.05;
  let heights = pow(smoothstep(0.02, 0.2, b.y), 0.8) * 0.85 + 0.15;
  let powder = mix(1.0, depths * heights, ray.powder);
  let up = sat(1.4 * b.y);
  let ambient = mix(vec3f(0.45, 0.5, 0.58), vec3f(1.0), sqrt(up)) * openSky * (0.75 * eroded.y + 0.42);

  let direct = sun * powder * bottom * (0.5 * eroded.y + 0.5) * cloudsEarthShadow(clAltitude(pr), pr.xz);
  return ray.E * direct + ray.ambient * ambient + ray.bounce * (1.0 - up);
}

fn cloudsRay(rd: vec3f) -> CloudsRay {
  let mu = dot(rd, frame.sunDir);
  return CloudsRay(
    cloudsKeyLight((layer.bottom + layer.top) * 0.0005, frame.sunDir.y),
    cloudsPhases(mu),
    frame.skyIrradiance * 1.2,
    // From the sea.
    frame.sunColor * (0.01 * max(frame.sunDir.y, 0.0) + 0.003),
    sat(0.6 - 0.5 * mu),
  );
}

fn cloudsMarch(rd: vec3f, jitter: f32) -> CloudsMarch {
  let start = max(cloudsShell(layer.camY, rd, layer.bottom), 0.0);
  let end = min(cloudsShell(layer.camY, rd, layer.top), CL_FAR);
  if (rd.y <= layer.horizonY || end <= start) {
    return CloudsMarch(vec3f(0.0), 1.0, start + 4000.0);
  }
  let ray = cloudsRay(rd);
  let phase = floor(fract(7.31 * jitter + 0.37) * MARCH_STRIDE);
  let lightJitter = 0.85 + 0.3 * fract(jitter + 0.5);

  var L = vec3f(0.0);
  var T = 1.0;
  var opacity = 0.0;
  var depths = 0.0;
  var weights = 0.0;
  var t = cloudsSnapCoarse(start, true, jitter, phase);
  var band = cloudsBand(t);
  // Fine steps until the next stride.
  var fine = 0;
  for (var i = 0; i < MARCH_STEPS && t <= end && T >= CL_REST; i++) {
    if (cloudsBand(t) != band) {
      band = cloudsBand(t);
      if (fine == 0) {
        t = cloudsSnapCoarse(t, true, jitter, phase);
      } else {
        t = cloudsSnapFine(t, jitter);
      }
    }
    let step = cloudsBandStep(band);
    let stride = step * MARCH_STRIDE;
    let pr = vec3f(0.0, layer.camY, 0.0) + rd * t;
    let p = cloudsSheared(pr);

    if (fine == 0) {
      // Shear moves the sample a little against the ray.
      let jump = 0.89 * cloudsSkip(p);
      if (jump > stride) {
        t = max(cloudsSnapCoarse(t + jump, false, jitter, phase), t + stride);
        band = cloudsBand(t);
      } else if (cloudsBase(p, cloudsWeather(p.xz)).x > -0.08) {
        t -= step * (MARCH_STRIDE - 1.0);
        fine = 5;
      } else {
        t += stride;
      }
      continue;
    }

    let w = cloudsWeather(p.xz);
    let b = cloudsBase(p, w);
    fine--;
    if (b.x > 0.002) {
      fine = 3;
      let foot = t * layer.camTan.y * 2.0 / layer.displayH;
      var eroded = vec2f(clMeanDensity(b), 1.0 - clMeanCrease(b));
      if (MARCH_LIGHT_DETAILED > 0 && foot < 60.0) {
        eroded = cloudsErode(p, b, foot);
      }
      if (eroded.x > 0.002) {
        let towardLight = cloudsTowardLight(pr, w, foot, lightJitter, T);
        let S = cloudsScattered(ray, pr, w, b, eroded, towardLight);
        let passed = exp(-eroded.x * layer.densityScale * step);
        let seen = exp(-t / CL_AIR);
        let taken = T * (1.0 - passed);
        L += S * taken * seen;
        opacity += taken * seen;
        depths += t * taken;
        weights += taken;
        T *= passed;
      }
    }
    t += step;
    if (fine == 0) {
      t = cloudsSnapCoarse(t, true, jitter, phase);
    }
  }

  // The sun's disk must not shine through a ray that has stopped.
  let rest = sat((T - CL_REST) / (1.0 - CL_REST));
  let haze = max(1.0 - rest - opacity, 0.0);
  let depth = select(start + 4000.0, depths / max(weights, 0.0001), weights > 0.0001);
  return CloudsMarch(L + cloudsAir(rd) * haze, rest, depth);
}
