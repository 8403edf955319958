// Places, stretches and lights the quad of one particle.

struct SprayQuad {
  P: vec3f,
  N: vec3f,
  // Scattered light and opacity.
  color: vec4f,
  // Sunlight scattered straight on, and half the quad's width in pixels.
  forward: vec4f,
  // Kind with the age in its fraction, height of the water below, half size, random number.
  misc: vec4f,
}

struct SprayLight {
  scattered: vec3f,
  forward: vec3f,
}

struct SprayAxes {
  x: vec3f,
  y: vec3f,
}

fn sprayLight(kind: f32, sun: vec3f, cosA: f32) -> SprayLight {
  let sky = frame.skyIrradiance;
  let cosT = -cosA;
  if (kind < 0.5 || (kind > 1.5 && kind < 2.5)) {
    return SprayLight(0.9 * sky + sun * (1.2 * sprayPhaseHG(cosT, 0.85) + 0.12), vec3f(0.0));
  }
  if (kind < 1.5) {
    return SprayLight(sun * 0.25 * INV_PI + 0.9 * sky, sun * sprayPhaseHG(cosT, 0.75));
  }
  if (kind < 3.5) {
    // A white ball.
    let c = clamp(cosA, -1.0, 1.0);
    let lambert = (sqrt(max(1.0 - c * c, 0.0)) + (PI - acos(c)) * c) * INV_PI;
    return SprayLight(sun * (0.65 * lambert + 0.35) * INV_PI + 1.15 * sky, 0.9 * sun * sprayPhaseHG(cosT, 0.6));
  }
  return SprayLight(0.95 * sky + 0.05 * sun, 1.1 * sun * sprayPhaseHG(cosT, 0.8));
}

// Water streaks along its way, sheets lean to either side of theirs, and slow mist turns by itself.
fn sprayAxes(kind: f32, Vd: vec3f, motion: vec3f, speed: f32, age: f32, seed: f32) -> SprayAxes {
  let up = select(vec3f(0.0, 1.0, 0.0), motion / max(speed, 0.001), speed > 0.001);
  let side = normalize(cross(Vd, up) + vec3f(0.00001, 0.0, 0.0));
  if (kind < 0.5 || (kind > 1.5 && kind < 2.5)) {
    return SprayAxes(side, up);
  }
  if (kind > 2.5 || speed > 0.3) {
    let tilt = (fract(7.31 * seed) - 0.5) * 0.7;
    return SprayAxes(side * cos(tilt) - up * sin(tilt), up * cos(tilt) + side * sin(tilt));
  }
  let f = fract(seed);
  let angle = TWO_PI * f + age * (f - 0.5);
  let camRight = normalize(cross(vec3f(0.0, 1.0, 0.0), Vd) + vec3f(0.00001, 0.0, 0.0));
  let camUp = cross(Vd, camRight);
  return SprayAxes(camRight * cos(angle) + camUp * sin(angle), camUp * cos(angle) - camRight * sin(angle));
}

fn sprayQuad(slot: u32, corner: vec2f) -> SprayQuad {
  var quad: SprayQuad;
  quad.P = vec3f(0.0, -100000.0, 0.0);
  quad.N = vec3f(0.0, 1.0, 0.0);
  let info = sprayInfoR[slot];
  let pos = sprayPosR[slot];
  let life = info.y;
  let age = pos.w;
  if (life <= 0.0 || age >= life) {
    return quad;
  }
  let kind = info.x;
  let isWater = kind < 0.5 || (kind > 1.5 && kind < 2.5);
  let isMist = kind > 0.5 && kind < 1.5;
  let isCloud = kind > 2.5 && kind < 3.5;
  let t = age / max(life, 0.001);

  let toEye = frame.cameraPos - pos.xyz;
  let dist = max(length(toEye), 0.05);
  let Vd = toEye / dist;
  let pixel = 2.0 * dist / (frame.proj[1][1] * frame.resolution.y);
  // A splash starts compact and spreads.
  let vel = sprayVelR[slot];
  let r = vel.w * select(1.0, mix(0.45, 1.0, smoothstep(0.0, 0.25, t)), isCloud);
  let size = max(r, 1.3 * pixel);

  let motion = vel.xyz - Vd * dot(vel.xyz, Vd);
  let speed = length(motion);
  let elongation = select(0.0, 2.0 * r, isWater && kind > 0.5);
  var halfX = size;
  var halfY = size + 0.5 * speed * sprayStretch(kind) + elongation;
  if (kind > 2.5) {
    halfX *= 1.05;
    halfY += size * clamp(0.08 * speed, 0.0, 0.8);
  } else if (isMist) {
    halfY += size * clamp(0.35 * (speed - 0.3), 0.0, 1.4);
  }

  // The true area of the water, spread over a quad that may be much larger.
  var cover = sat(r / size);
  if (isWater) {
    cover = min(r * (r + elongation) * select(3.5, 4.5, kind > 0.5) / (halfX * halfY), 1.0);
  }
  let reach = mat.maxDistance;
  var fade = 1.0 - smoothstep(0.55 * reach, reach, dist);
  if (!isWater) {
    fade *= smoothstep(0.6, 3.0, dist);
  }
  let fadeIn = smoothstep(0.0, sprayFadeIn(kind), t);
  let fadeOut = 1.0 - smoothstep(sprayFadeOut(kind), 1.0, t);
  let alpha = sprayAlpha(kind) * fadeIn * fadeOut * cover * fade * mat.intensity;
  if (alpha <= 0.0001) {
    return quad;
  }

  let sun = frame.sunColor * sprayCloudShadow(pos.xz) * sprayWaveShadow(pos.xyz, info.w);
  let light = sprayLight(kind, sun, dot(Vd, frame.sunDir));
  let axes = sprayAxes(kind, Vd, motion, speed, age, info.w);
  quad.P = pos.xyz + axes.x * corner.x * halfX + axes.y * corner.y * halfY;
  quad.N = Vd;
  quad.color = vec4f(light.scattered, alpha);
  quad.forward = vec4f(light.forward, halfX / pixel);
  quad.misc = vec4f(kind + 0.45 * sat(t), info.z, size, fract(info.w));
  return quad;
}
