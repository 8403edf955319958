// Light that the lens scatters. Places are in heights of the picture from its middle, with y up.

const FLARE_BLADES = 7.0;
const FLARE_SEG = TWO_PI / FLARE_BLADES;
// How far the aperture is turned (radians).
const FLARE_APERTURE_ROTATION = 0.3;

// The distance under which a regular polygon of the aperture's shape is what a circle is otherwise.
fn flarePolyDist(d: vec2f) -> f32 {
  let a = atan2(d.y, d.x) + FLARE_APERTURE_ROTATION;
  return length(d) * cos(floor(a / FLARE_SEG + 0.5) * FLARE_SEG - a);
}

// Brighter toward its rim, which breaks into colours.
fn flareGhost(d: vec2f, r: f32) -> vec3f {
  let dist = flarePolyDist(d);
  let edge = r * vec3f(0.975, 1.0, 1.025);
  let body = 1.0 - smoothstep(0.9 * edge, edge, vec3f(dist));
  return body * (0.3 + 0.7 * smoothstep(0.55 * r, r, dist));
}

fn flareHalo(p: vec2f, sun: vec2f) -> vec3f {
  let ring = abs(length(p) - vec3f(0.43, 0.445, 0.46));
  return (1.0 - smoothstep(vec3f(0.0), vec3f(0.03), ring)) * smoothstep(0.25, 0.8, length(sun)) * 0.12;
}

// Two spikes for each blade of the aperture; q runs from the sun.
fn flareSpikes(r: f32, angle: f32, pixel: f32) -> vec3f {
  let seg = 0.5 * FLARE_SEG;
  let k = floor(angle / seg + 0.5);
  // The spike on which the angles begin anew is one.
  let spike = k - 2.0 * FLARE_BLADES * floor(k / (2.0 * FLARE_BLADES));
  let random = hash22(vec2f(spike, 4.1));
  let across = abs(sin(angle - k * seg)) * r;
  // Wider lines are dimmer.
  let width = 0.8 * pixel + 0.003 * r;
  let line = exp(-pow2(across / width)) * 0.8 * pixel / width;
  let reach = r / ((0.05 + 0.08 * random.x) * vec3f(1.12, 1.0, 0.88));
  return line * exp(-reach - 0.25 * reach * reach) * (0.45 + 0.55 * random.y) * 1.4;
}

fn flareStreaks(r: f32, angle: f32) -> f32 {
  let t = (angle / TWO_PI + 0.5) * 48.0;
  let i = floor(t);
  let n = mix(hash11(i % 48.0), hash11((i + 1.0) % 48.0), smoothstep(0.0, 1.0, t - i));
  return pow5(n) * exp(-r / 0.03) * 0.3;
}

fn flareBurst(q: vec2f) -> vec3f {
  let r = max(length(q), 1e-4);
  let angle = atan2(q.y, q.x) + FLARE_APERTURE_ROTATION;
  let glow = 0.05 * exp(-5.0 * r) + 0.4 * exp(-40.0 * r);
  return flareSpikes(r, angle, 1.0 / max(frame.outputResolution.y, 1.0)) + flareStreaks(r, angle) + glow;
}

fn flareLight(uv: vec2f) -> vec3f {
  let visible = flareVis[0];
  if (visible <= 0.0) {
    return vec3f(0.0);
  }
  let scale = vec2f(flareParams.aspect, -1.0);
  let p = (uv - 0.5) * scale;
  let sun = (flareParams.sunUV - 0.5) * scale;
  // With the sun in the middle all ghosts would lie on it.
  let ghosts = flareGhosts(p, sun) * smoothstep(0.02, 0.2, length(sun));
  let light = frame.sunColor * visible * flareParams.strength * 0.02;
  return light * (ghosts + flareHalo(p, sun) + flareBurst(p - sun));
}
