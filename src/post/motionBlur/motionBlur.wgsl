fn mbSample(uv: vec2f) -> vec3f {
  return textureSampleLevel(mbColor, smpLinearClamp, uv, 0.0).rgb;
}

// Everything around moves alike, as when the camera turns.
fn mbAlongStreak(uv: vec2f, streak: vec2f, pairs: i32, jitter: f32) -> vec3f {
  var sum = vec3f(0.0);
  for (var i = 0; i < pairs; i++) {
    let offset = streak * (f32(i) + 0.5 + jitter) / f32(pairs) / mbParams.outSize;
    sum += mbSample(uv + offset) + mbSample(uv - offset);
  }
  return sum / f32(2 * pairs);
}

// How much a sample counts whose streak or the pixel's own covers the way between them.
fn mbWeight(depth: f32, reach: f32, sampleUv: vec2f, way: f32) -> f32 {
  let sampleDepth = mbDepthAt(sampleUv);
  let sampleReach = length(mbStreakAt(sampleUv, sampleDepth));
  // Reversed depth: above 0 the sample lies deeper, and shows only as far as the pixel itself moves.
  let deeper = (depth - sampleDepth) / max(max(depth, sampleDepth), 1e-12);
  let spread = sat2(vec2f(sampleReach, reach) - max(way - 1.0, 0.0));
  return mix(spread.x, spread.y, sat(40.0 * deeper + 0.5));
}

fn sat2(x: vec2f) -> vec2f {
  return clamp(x, vec2f(0.0), vec2f(1.0));
}

fn mbApply(sharpColor: vec3f, uv: vec2f) -> vec3f {
  if (mbParams.shutter <= 0.0) {
    return sharpColor;
  }
  let pixel = uv * mbParams.outSize;
  let tile = vec2u(clamp(floor(pixel / MB_TILE), vec2f(0.0), mbParams.tileCount - 1.0));
  let around = mbNeighborMax[tile.y * MB_MAX_TILES_X + tile.x];
  if (around.z < 0.5) {
    return sharpColor;
  }
  let depth = mbDepthAt(uv);
  let own = mbStreakAt(uv, depth);
  let jitter = interleavedGradientNoise(floor(pixel) + 5.588238 * mbParams.frameIndex) - 0.5;
  let pairs = i32(clamp(ceil(around.z / 3.0), 2.0, 6.0));
  let fade = sat(around.z - 0.5);
  if (around.w > 0.75 * around.z) {
    return mix(sharpColor, mbAlongStreak(uv, own, pairs, jitter), fade);
  }

  let reach = length(own);
  let ownWay = select(around.xy, own, reach > 0.5);
  var sum = vec3f(0.0);
  var weights = 0.0;
  for (var i = 0; i < 2 * pairs; i++) {
    let step = i / 2;
    let along = (f32(step) + 0.5 + jitter) / f32(pairs);
    let way = select(ownWay, around.xy, step % 2 == 0) * along;
    let sampleUv = uv + select(way, -way, i % 2 == 1) / mbParams.outSize;
    let weight = mbWeight(depth, reach, sampleUv, length(way));
    sum += weight * mbSample(sampleUv);
    weights += weight;
  }
  let count = f32(2 * pairs);
  let blurred = sum / count + sharpColor * max(1.0 - weights / count, 0.0);
  return mix(sharpColor, blurred, fade);
}
