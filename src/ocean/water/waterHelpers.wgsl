// Lookups of the scene around the water. The textures are bound by the water material.

// A refracted sample nearer than this behind the water (metres of view depth) is the hull or a pile in front.
const WATER_BEHIND = 0.05;
// Farther away than this a texel of the refraction image spans more ground than any pile is wide, so that
// the floor beside a surface point may count as nearer than the point itself.
const WATER_FAR = 100.0;

// Device coordinates of the main camera to uv in the refraction image, through its guard band.
fn _waterRefrUV(ndc: vec2f) -> vec2f {
  let n = (ndc - WATER_GUARD_CENTRE) / WATER_GUARD_SIZE;
  return clamp(vec2f(0.5 * n.x + 0.5, 0.5 - 0.5 * n.y), vec2f(0.0005), vec2f(0.9995));
}

fn _waterDGGX(NdH: f32, a2: f32) -> f32 {
  let d = NdH * NdH * (a2 - 1.0) + 1.0;
  return a2 / (PI * d * d);
}

fn _waterVSmithGGX(NdL: f32, NdV: f32, a2: f32) -> f32 {
  let v = NdL * sqrt(NdV * NdV * (1.0 - a2) + a2);
  let l = NdV * sqrt(NdL * NdL * (1.0 - a2) + a2);
  return 0.5 / max(v + l, 1e-5);
}

// Depths are loaded, never filtered: a blend of two depths lies on neither surface.
fn _waterTexel(uv: vec2f, size: vec2u) -> vec2u {
  return vec2u(clamp(uv, vec2f(0.0), vec2f(0.9999)) * vec2f(size));
}

fn _waterSceneDepthAt(uv: vec2f) -> f32 {
  return textureLoad(waterSceneDepth, _waterTexel(uv, textureDimensions(waterSceneDepth)), 0).x;
}

fn _waterSceneZAt(uv: vec2f) -> f32 {
#if WATER_DEPTH_HALF
  let size = textureDimensions(waterSceneDepthHalf);
  return -viewDepth(textureLoad(waterSceneDepthHalf, _waterTexel(uv, size), 0).x);
#else
  return -viewDepth(_waterSceneDepthAt(uv));
#endif
}

fn _waterProject(p: vec3f) -> vec2f {
  let clip = frame.proj * vec4f(p, 1.0);
  let d = clip.xy / max(clip.w, 1e-4);
  return vec2f(0.5 * d.x + 0.5, 0.5 - 0.5 * d.y);
}

fn _waterEdgeFade(x: f32) -> f32 {
  return smoothstep(0.0, 0.06, x) * (1.0 - smoothstep(0.94, 1.0, x));
}

// What the scene shows along a reflected ray, and how far that can be trusted. posV and Rv are in view space;
// y0 is the world height of the surface point, ry the rise of the ray per metre.
fn _waterSSR(posV: vec3f, Rv: vec3f, y0: f32, ry: f32) -> vec4f {
  // Far away the first steps would all fall into one pixel.
  let stepScale = max(-posV.z / 60.0, 1.0);
  var t = 0.15 * stepScale;
  var dt = 0.25 * stepScale;
  var previous = 0.0;
  var hit = false;
  for (var i = 0; i < 11; i++) {
    previous = t;
    let drowned = ry <= 0.0 && y0 + ry * previous < frame.seaLevel - 0.2;
    if (previous >= 260.0 || drowned) {
      break;
    }
    t += dt;
    dt *= 1.7;
    let p = posV + Rv * t;
    let uv = _waterProject(p);
    if (any(uv < vec2f(0.0)) || any(uv > vec2f(1.0)) || p.z > -0.1) {
      break;
    }
    let behind = _waterSceneZAt(uv) - p.z;
    if (behind > 0.0 && behind < max(1.3 * dt, max(0.08 * t, 0.3))) {
      hit = true;
      break;
    }
  }
  if (!hit) {
    return vec4f(0.0);
  }

  var near = previous;
  var far = t;
  for (var i = 0; i < 3; i++) {
    let middle = 0.5 * (near + far);
    let p = posV + Rv * middle;
    if (p.z < _waterSceneZAt(_waterProject(p))) {
      far = middle;
    } else {
      near = middle;
    }
  }
  let hitV = posV + Rv * far;
  let uv = _waterProject(hitV);
  let gap = abs(_waterSceneZAt(uv) - hitV.z);
  let touch = 1.0 - smoothstep(max(0.02 * far, 0.2), max(0.04 * far, 0.4), gap);
  let facing = 1.0 - smoothstep(0.1, 0.5, Rv.z);
  let hitY = (frame.invView * vec4f(hitV, 1.0)).y;
  let dry = smoothstep(frame.seaLevel - 0.15, frame.seaLevel + 0.35, hitY);
  let weight = _waterEdgeFade(uv.x) * _waterEdgeFade(uv.y) * facing * touch
    * (1.0 - smoothstep(120.0, 260.0, far)) * dry;
  return vec4f(textureSampleLevel(waterSceneColor, smpLinearClamp, uv, 0.0).rgb, weight);
}
