// Clouds fill a shell around the planet. A shell height runs from 0 at its bottom to 1 at its top. Lengths are
// metres; the planet's sphere touches the sea below the camera.

const SC_RADIUS = SC_EARTH * 1000.0;
// Channels of the shape noise in the clouds' tops, and in the erosion of their edges.
const SC_SHAPE_WEIGHTS = vec3f(0.7, 0.41, 0.23);
const SC_SHAPE_MOST = 1.34;
const SC_EROSION_WEIGHTS = vec3f(0.113, 0.04, 0.02);
const SC_EROSION_MOST = 0.173;

fn scRay(uv: vec2f) -> vec3f {
  let n = vec2f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y) * scf.position.w;
  return normalize(scf.forward.xyz + scf.right.xyz * n.x * scf.right.w + scf.up.xyz * n.y);
}

// Place in the view of a traced pixel.
fn scSourceUV(pixel: vec2f) -> vec2f {
  return (pixel * scf.sampling.z + scf.sampling.xy + 0.5) / scf.viewport.zw;
}

// Place of a world point in the last frame's view, and its distance along that view's axis.
fn scProjectPrevious(p: vec3f) -> vec3f {
  let v = p - scf.previousPosition.xyz;
  let z = dot(v, scf.previousForward.xyz);
  let q = max(z, 0.001) * scf.previousPosition.w;
  let x = dot(v, scf.previousRight.xyz) / (q * scf.previousRight.w);
  return vec3f(0.5 + 0.5 * x, 0.5 - 0.5 * dot(v, scf.previousUp.xyz) / q, z);
}

fn scShellHeight(p: vec3f) -> f32 {
  let away = p.xz - scf.position.xz;
  return (p.y + dot(away, away) / (2.0 * SC_RADIUS) - scs.shell.x) / scs.shell.y;
}

// The mip level of a noise tile whose texels are as large as the footprint.
fn scConeLod(footprint: f32, scale: f32) -> f32 {
  return log2(max(footprint * 64.0 / scale, 1.0));
}

fn scEdge(shellHeight: f32) -> f32 {
  return max(scs.base.y * exp2(-shellHeight * scs.base.z), 0.0001);
}

// The weather that a cloud needs at this height: much at its base, none above.
fn scWeatherNeed(shellHeight: f32) -> f32 {
  let end = max(scs.erosion.w, scs.base.w + 0.001);
  return (1.0 - smoothstep(scs.base.w, end, shellHeight)) * scs.base.x;
}

// A cloud's density before its edges are eroded.
struct ScCandidate {
  // Never below the eroded density; 0 where there is no cloud.
  conservative: f32,
  edge: f32,
  // Shell height of the cloud's top.
  top: f32,
  floorMask: f32,
  shellHeight: f32,
  // From 0 at the cloud's bottom to 1 at its top.
  localHeight: f32,
  coverage: f32,
  // In the space of the shape noise, which drifts with the wind.
  position: vec3f,
}

fn scCandidate(p: vec3f, coverage: f32, lod: f32) -> ScCandidate {
  var c: ScCandidate;
  let h = scShellHeight(p);
  if (h < -0.1 || h > 1.3 || coverage <= 0.0) {
    return c;
  }
  let weather = textureSampleLevel(scWeatherMap, smpLinearRepeat, (p.xz - scf.wind.xy) / scs.shape.x, 0.0).r;
  let edge = scEdge(max(h, 0.0));
  let lowestTop = weather + coverage - 1.0;
  if (lowestTop + SC_SHAPE_MOST * scs.shape.z * coverage < h - edge) {
    return c;
  }
  let need = scWeatherNeed(h);
  let floorMask = smoothstep(need - 0.1, need, weather);
  if (floorMask <= 0.0) {
    return c;
  }
  let drift = scf.wind.xy + scs.wind.xy * (scs.wind.z * max(h, 0.0) - scf.wind.z);
  let position = p - vec3f(drift.x, 0.0, drift.y);
  let noise = textureSampleLevel(scNoise, smpLinearRepeat, position / scs.shape.y, lod).rgb;
  let top = lowestTop + dot(noise, SC_SHAPE_WEIGHTS) * scs.shape.z * coverage;
  let density = smoothstep(-edge, edge, top - h) * smoothstep(-edge, edge, h) * floorMask;
  if (density <= 0.0) {
    return c;
  }
  return ScCandidate(density, edge, top, floorMask, h, sat(h / max(top, 0.001)), coverage, position);
}

fn scErodedDensity(c: ScCandidate, lod: f32) -> f32 {
  if (c.conservative <= 0.0) {
    return 0.0;
  }
  let strength = mix(scs.erosion.x, scs.erosion.y, c.localHeight) * c.coverage;
  // Deep inside, erosion cannot reach.
  if (min(c.top - c.shellHeight, c.shellHeight) >= SC_EROSION_MOST * strength + c.edge) {
    return c.floorMask;
  }
  let tile = scs.shape.y * scs.shape.w;
  let noise = textureSampleLevel(scNoise, smpLinearRepeat, c.position / tile, lod).rgb;
  let erosion = dot(mix(1.0 - noise, noise, scs.erosion.z), SC_EROSION_WEIGHTS) * strength;
  return smoothstep(-c.edge, c.edge, c.top - erosion - c.shellHeight)
    * smoothstep(-c.edge, c.edge, c.shellHeight - erosion)
    * c.floorMask;
}

// Mip levels of shape and erosion; the cheap density leaves the erosion out.
fn scLightDensity(p: vec3f, coverage: f32, lods: vec2f, cheap: bool) -> f32 {
  let c = scCandidate(p, coverage, lods.x);
  if (cheap) {
    return c.conservative;
  }
  return scErodedDensity(c, lods.y);
}

// The two distances at which a ray meets the sphere at an altitude, or -1 for both.
fn scShellRoots(dir: vec3f, altitude: f32, originHeight: f32) -> vec2f {
  let b = (SC_RADIUS + originHeight) * dir.y;
  let c = (originHeight - altitude) * (2.0 * SC_RADIUS + originHeight + altitude);
  let discriminant = b * b - c;
  if (discriminant < 0.0) {
    return vec2f(-1.0);
  }
  // The root that adds numbers of the same sign keeps its digits; the other one follows from it.
  let root = sqrt(discriminant);
  let q = select(root - b, -b - root, b >= 0.0);
  let other = c / select(q, -0.0001, abs(q) <= 0.0001);
  return vec2f(min(q, other), max(q, other));
}

// Start and end of the ray's way through the shell; equal where it has none.
fn scCloudInterval(dir: vec3f, originHeight: f32) -> vec2f {
  let inner = scShellRoots(dir, scs.shell.x, originHeight);
  let outer = scShellRoots(dir, scs.shell.x + scs.shell.y, originHeight);
  if (outer.y <= 0.0) {
    return vec2f(0.0);
  }
  var start = 0.0;
  var end = min(outer.y, SC_FAR);
  if (originHeight < scs.shell.x) {
    start = max(inner.y, 0.0);
  } else {
    if (originHeight > scs.shell.x + scs.shell.y) {
      start = max(outer.x, 0.0);
    }
    if (inner.x >= 0.0) {
      end = min(end, inner.x);
    }
  }
  let sea = scShellRoots(dir, 0.0, originHeight);
  if (sea.x > 0.0) {
    end = min(end, sea.x);
  }
  return vec2f(start, end);
}
