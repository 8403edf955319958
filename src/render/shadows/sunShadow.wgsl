// Metres.
const SHADOW_MAX_OCCLUDER_HEIGHT: f32 = 30.0;
const SHADOW_SEARCH_TAPS: i32 = 8;
const SHADOW_FILTER_TAPS: i32 = 12;

// The cascade for a view depth, or -1 beyond the last.
fn shadowCascadeOf(viewDist: f32) -> i32 {
  for (var i = 0; i < i32(shadowParams.count); i++) {
    if (viewDist < shadowParams.cascades[i].x) {
      return i;
    }
  }
  return -1;
}

fn _shadowTap(uv: vec2f, layer: i32, z: f32) -> f32 {
  return textureSampleCompareLevel(sunShadowMap, smpShadow, uv, layer, z);
}

fn _shadowDepth(uv: vec2f, layer: i32) -> f32 {
  let texel = clamp(uv * shadowParams.mapSize, vec2f(0.0), vec2f(shadowParams.mapSize - 1.0));
  return textureLoad(sunShadowMap, vec2i(texel), layer, 0);
}

// Texture coordinates and depth of a world position in a cascade.
fn _shadowCoord(P: vec3f, c: i32) -> vec3f {
  let p = shadowParams.matrices[c] * vec4f(P, 1.0);
  return vec3f(0.5 * p.x + 0.5, 0.5 - 0.5 * p.y, p.z);
}

fn _viewDistance(P: vec3f) -> f32 {
  return -dot(P - frame.cameraPos, vec3f(frame.view[0].z, frame.view[1].z, frame.view[2].z));
}

fn sunShadowCascade(P: vec3f, N: vec3f, c: i32, noise: f32, pcfNoise: f32) -> f32 {
  return _sunShadowCascade(P, N, c, noise, pcfNoise, true);
}

fn _sunShadowCascade(P: vec3f, N: vec3f, c: i32, noise: f32, pcfNoise: f32, pcss: bool) -> f32 {
  let cascade = shadowParams.cascades[c];
  let coord = _shadowCoord(P + N * cascade.z, c);
  let uv = coord.xy;
  if (any(uv < vec2f(0.0)) || any(uv > vec2f(1.0)) || coord.z > 1.0) {
    return 1.0;
  }
  let z = coord.z - shadowParams.bias;
  let texel = 1.0 / shadowParams.mapSize;
  if (pcss && c < i32(shadowParams.pcssCascades)) {
    return _softShadow(uv, c, z, noise * TWO_PI, texel);
  }
  var lit = 0.0;
  for (var i = 0; i < 5; i++) {
    lit += _shadowTap(uv + vogelDiskSample(i, 5, pcfNoise * TWO_PI) * texel, c, z);
  }
  return lit / 5.0;
}

// The penumbra grows with the way from occluder to receiver, as under the sun's disc.
fn _softShadow(uv: vec2f, c: i32, z: f32, phi: f32, texel: f32) -> f32 {
  let cascade = shadowParams.cascades[c];
  // Width of the sun's disc in texture coordinates, for each metre between occluder and receiver.
  let spread = shadowParams.sunAngularDiameter / (cascade.y * shadowParams.mapSize);
  let search = clamp(SHADOW_MAX_OCCLUDER_HEIGHT * spread, 1.5 * texel, 24.0 * texel);
  var depths = 0.0;
  var blockers = 0.0;
  // The texel itself first: thin occluders can slip between the others.
  for (var i = -1; i < SHADOW_SEARCH_TAPS; i++) {
    let offset = select(vogelDiskSample(max(i, 0), SHADOW_SEARCH_TAPS, phi) * search, vec2f(0.0), i < 0);
    let depth = _shadowDepth(uv + offset, c);
    if (depth < z) {
      depths += depth;
      blockers += 1.0;
    }
  }
  if (blockers == 0.0) {
    return 1.0;
  }
  let gap = abs(depths / blockers - z) * cascade.w;
  let penumbra = clamp(gap * spread, 1.2 * texel, 32.0 * texel);
  var lit = 0.0;
  for (var i = 0; i < SHADOW_FILTER_TAPS; i++) {
    let offset = vogelDiskSample(i, SHADOW_FILTER_TAPS, phi + 1.7) * penumbra;
    lit += select(0.0, 1.0, z <= _shadowDepth(uv + offset, c));
  }
  return lit / f32(SHADOW_FILTER_TAPS);
}

// N pushes the position off its surface; pixel dithers the filter.
fn sunShadow(P: vec3f, N: vec3f, pixel: vec2f) -> f32 {
  return _sunShadow(P, N, pixel, true);
}

fn sunShadowPCF(P: vec3f, N: vec3f, pixel: vec2f) -> f32 {
  return _sunShadow(P, N, pixel, false);
}

// The shadow at P of what stands between it and a point farther up its ray. Both are looked up in the cascade of P:
// the other may lie behind the camera.
fn sunShadowBetween(P: vec3f, end: vec3f, N: vec3f, pixel: vec2f) -> f32 {
  let c = shadowCascadeOf(_viewDistance(P));
  if (shadowParams.enabled < 0.5 || c < 0) {
    return 1.0;
  }
  let noise = interleavedGradientNoise(pixel);
  let lit = _sunShadowCascade(P, N, c, noise, noise, false);
  if (lit == 1.0) {
    return 1.0;
  }
  return 1.0 - max(_sunShadowCascade(end, N, c, noise, noise, false) - lit, 0.0);
}

fn _sunShadow(P: vec3f, N: vec3f, pixel: vec2f, pcss: bool) -> f32 {
  if (shadowParams.enabled < 0.5) {
    return 1.0;
  }
  let dist = _viewDistance(P);
  // Moves every frame, for the temporal anti-aliasing to average.
  let noise = interleavedGradientNoise(pixel + f32(frame.frameIndex % 64u) * 5.588238);
  let pcfNoise = interleavedGradientNoise(pixel);
  if (shadowParams.fade < 0.5) {
    let c = shadowCascadeOf(dist);
    if (c < 0) {
      return 1.0;
    }
    return _sunShadowCascade(P, N, c, noise, pcfNoise, pcss);
  }
  var lit = 1.0;
  let count = i32(shadowParams.count);
  for (var i = 0; i < count; i++) {
    let blend = shadowParams.blend[i];
    let centre = 0.5 * (blend.x + blend.y);
    let band = max(select(blend.w, blend.z, dist < centre), 1e-5);
    let lo = blend.x - 0.5 * band;
    let hi = blend.y + select(0.5 * band, 0.0, i == count - 1);
    if (dist >= lo && dist <= hi) {
      var ratio = sat(min(dist - lo, hi - dist) / band);
      if (i == 0 && dist <= centre) {
        ratio = 1.0;
      }
      lit -= (1.0 - _sunShadowCascade(P, N, i, noise, pcfNoise, pcss)) * ratio;
    }
  }
  return max(lit, 0.0);
}

fn sunShadowCascadeHard(P: vec3f, c: i32) -> f32 {
  let coord = _shadowCoord(P, c);
  if (any(coord.xy <= vec2f(0.0)) || any(coord.xy >= vec2f(1.0)) || coord.z > 1.0) {
    return 1.0;
  }
  return select(0.0, 1.0, coord.z - 2e-5 <= _shadowDepth(coord.xy, c));
}

fn sunShadowHard(P: vec3f) -> f32 {
  if (shadowParams.enabled < 0.5) {
    return 1.0;
  }
  let c = shadowCascadeOf(_viewDistance(P));
  if (c < 0) {
    return 1.0;
  }
  return sunShadowCascadeHard(P, c);
}
