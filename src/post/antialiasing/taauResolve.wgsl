struct TaauOut {
  @location(0) color: vec4f,
  @location(1) lock: vec4f,
  @location(2) lumaHistory: vec4f,
#if DEBUG
  @location(3) debug: vec4f,
#endif
}

// Halves can't hold more.
const TAAU_BRIGHTEST = vec3f(65504.0);
// The kernel's weights are kept as shares of twelve; a frame brings 0.74 of one on average.
const TAAU_LANCZOS_WEIGHT_SCALE = 1.0 / 12.0;
const TAAU_MEAN_WEIGHT = 0.74 / 12.0;
// What moves by itself so fast is flying, and below the second it stands (pixels a frame).
const TAAU_FLYING = 2.0;
const TAAU_STANDING = 0.5;
const TAAU_EPS = 0.001;

fn taauLoadBeauty(texel: vec2i) -> vec3f {
  let last = vec2i(textureDimensions(taauBeauty)) - 1;
  return textureLoad(taauBeauty, clamp(texel, vec2i(0), last), 0).rgb;
}

@fragment
fn fs(in: FSIn) -> TaauOut {
  let uv = in.uv;
  let inSize = vec2f(textureDimensions(taauBeauty));
  let outSize = vec2f(textureDimensions(taauHistory));
  let downscale = inSize / outSize;
  // Drawn pixels for each one of the output.
  let density = downscale.x * downscale.y;
  // Thresholds and means are about what the screen will show.
  let exposure = max(taauExposure[0] * frame.exposure, 1e-6);

  let pIn = uv * inSize;
  let tap = vec2i(round(pIn - 0.5 - taau.jitterOffset));

  let lastTexel = vec2i(inSize) - 1;
  // The nearest surface around carries the pixel along, so that edges keep their smoothness.
  var nearest = 2.0;
  var farthest = -1.0;
  var nearestTexel = tap;
  for (var i = 0; i < 9; i++) {
    let texel = tap + vec2i(i % 3, i / 3) - 1;
    let depth = taauDepthAt(texel);
    if (depth < nearest) {
      nearest = depth;
      nearestTexel = texel;
    }
    farthest = max(farthest, depth);
  }
  // But a bird must not carry the trees beside it.
  let isBesideFlight = taauOwnMotion(nearestTexel, outSize) > TAAU_FLYING && taauOwnMotion(tap, outSize) <= TAAU_FLYING;
  let carrier = select(nearestTexel, tap, isBesideFlight);
  let velocity = taauVelocityAt(carrier);
  let historyUv = uv - velocity;
  let motion = length(velocity * outSize);
  let ownMotion = taauOwnMotion(carrier, outSize);

  let isEdge = farthest - nearest > taau.edgeDepthDiff;
  let isUncovered = nearest - taauPreviousDepth(historyUv) > taau.depthThreshold;
  let isWater = taau.hasWaterMask > 0.5 && textureLoad(taauMask, clamp(tap, vec2i(0), lastTexel), 0).g > 0.5;
  let exists = taauInside(historyUv);
  let depthClip = select(0.0, 1.0, isUncovered && !isEdge && !isWater);
  let isOpenSea = isWater && !isEdge;
  let lock = textureSampleLevel(taauLock, smpLinearClamp, historyUv, 0.0);
  // What flew here a frame ago has left: nothing of it may stay behind.
  let hasPassed = lock.z < 0.0 && ownMotion < TAAU_STANDING && !isWater;
  let isNew = !exists || taau.reset > 0.5 || hasPassed;

  var history = vec3f(0.0);
  var lifetime = 0.0;
  var lockLuma = 0.0;
  var reactive = 0.0;
  var blur = 0.0;
  if (!isNew) {
    let before = max(catmullRom(taauHistory, historyUv).rgb, vec3f(0.0));
    history = taauToYCoCg(min(before * exposure, TAAU_BRIGHTEST));
    lifetime = lock.x;
    lockLuma = lock.y;
    reactive = sat(abs(lock.z));
    blur = lock.w;
  }

  var colors: array<vec3f, 9>;
  var lumas: array<f32, 9>;
  var shadingLuma = 0.0;
  for (var i = 0; i < 9; i++) {
    let light = max(taauLoadBeauty(tap + vec2i(i % 3, i / 3) - 1), vec3f(0.0));
    let rgb = min(light * exposure, TAAU_BRIGHTEST);
    colors[i] = taauToYCoCg(rgb);
    lumas[i] = taauLockLuma(rgb);
    shadingLuma += lumas[i] / 9.0;
  }

  // A lock holds the past of a thin feature, which the drawn pixels hit in some frames only.
  let isNewLock = taauIsThin(&lumas);
  if (lockLuma == 0.0) {
    lockLuma = shadingLuma;
  }
  let lumaChange = 1.0 - taauMinDivMax(lockLuma, shadingLuma);
  if (isNewLock) {
    lockLuma = shadingLuma;
    lifetime = select(1.0, 2.0, lifetime != 0.0);
  } else if (lifetime <= 1.0) {
    lockLuma = mix(lockLuma, shadingLuma, 0.5);
  } else if (lumaChange > 0.1) {
    lifetime = 0.0;
  }
  reactive = max(reactive, sat(10.0 * (lumaChange - 0.1)));
  lifetime *= 1.0 - reactive;
  if (depthClip >= 0.1) {
    lifetime = 0.0;
  }
  let held = sat(sat(4.0 * sat(lifetime - 1.0)) * sat(taauMinDivMax(lockLuma, shadingLuma))) * taau.locks;

  // The new frame at this pixel, and the range of colours around it.
  let kernelReactive = select(reactive, 1.0, isNew);
  let biasMax = min(1.99, 1.0 / downscale.x) * (1.0 - kernelReactive);
  let biasMin = max(1.0, 0.3 * (1.0 + biasMax));
  let kernelBias = mix(biasMax, biasMin, max(0.25 * depthClip, kernelReactive));
  let boxCurve = mix(-2.0, -3.0, sat(motion / 50.0));
  // Parabolas through three samples each way: slopes stay slopes, however few places the jitter visits.
  let t = pIn - vec2f(tap) - 0.5 - taau.jitterOffset;
  let across = vec3f(0.5 * t.x * (t.x - 1.0), 1.0 - t.x * t.x, 0.5 * t.x * (t.x + 1.0));
  let down = vec3f(0.5 * t.y * (t.y - 1.0), 1.0 - t.y * t.y, 0.5 * t.y * (t.y + 1.0));
  var upsampled = vec3f(0.0);
  var weightSum = 0.0;
  var boxCentre = vec3f(0.0);
  var boxSquare = vec3f(0.0);
  var boxWeight = 0.0;
  var lowest = colors[0];
  var highest = colors[0];
  for (var i = 0; i < 9; i++) {
    let texel = tap + vec2i(i % 3, i / 3) - 1;
    let offset = vec2f(texel) + 0.5 + taau.jitterOffset - pIn;
    let isDrawn = all(texel >= vec2i(0)) && all(texel <= lastTexel);
    weightSum += select(0.0, taauLanczos2Sq(dot(offset, offset) * kernelBias * kernelBias), isDrawn);
    let color = colors[i];
    upsampled += color * across[i % 3] * down[i / 3];
    let share = exp(boxCurve * dot(offset, offset));
    boxCentre += color * share;
    boxSquare += color * color * share;
    boxWeight += share;
    lowest = min(lowest, color);
    highest = max(highest, color);
  }
  boxCentre /= boxWeight;
  let deviation = sqrt(abs(boxSquare / boxWeight - boxCentre * boxCentre));
  upsampled = clamp(upsampled, lowest, highest);
  let newWeight = max(weightSum, 0.0) * TAAU_LANCZOS_WEIGHT_SCALE;

  let luma = round(taauStoredLuma(boxCentre.x) * 255.0) / 255.0;
  var past = vec4f(0.0);
  if (!isNew && max(depthClip, lumaChange) < 0.1) {
    past = textureSampleLevel(taauLumaHistory, smpLinearClamp, historyUv, 0.0);
  }
  let instability = taauInstability(luma, past, deviation.x);
  let stillKeep = select(0.0, taauStillKeep(luma, past, taauStoredLuma(history.x)), motion < 0.05 && !isWater);

  // Where the lens touches the sea, light, specks and the waterline itself pass all the time.
  let touchesSea = taau.hasWaterMask > 0.5 && frame.cameraPos.y < frame.cameraWaterHeight + UW_STRADDLE;

  // How much the past weighs.
  var pastWeight = select(0.0, taau.maxAccumulation, exists) * (1.0 - reactive) * (1.0 - depthClip);
  let movingWeight = TAAU_MEAN_WEIGHT * taau.motionAccumulation;
  pastWeight = min(pastWeight, mix(pastWeight, movingWeight, sat(10.0 * motion)));
  pastWeight = min(pastWeight, mix(pastWeight, TAAU_MEAN_WEIGHT, sat(motion / 20.0)));
  pastWeight = min(pastWeight, mix(pastWeight, 0.3 * TAAU_MEAN_WEIGHT, sat(ownMotion / TAAU_FLYING - 1.0)));
  // Every look between two pixels softens it a little. An enlarged frame is softer still, and water ripples too
  // much for that to show.
  let between = fract(historyUv * outSize - 0.5);
  let gathered = blur + dot(between, 1.0 - between);
  let blurAlpha = min(gathered * taau.blurComp * density * density, select(1.0, 0.15, isWater));
  pastWeight = min(pastWeight, TAAU_MEAN_WEIGHT * (1.0 - blurAlpha) / max(blurAlpha, 0.001));

  var light = taauFromYCoCg(upsampled);
  var alpha = 1.0;
  var clampedBy = 0.0;
  var keep = 0.0;
  if (!isNew) {
    // The past may not leave the colours around the pixel, unless there is a reason to trust it.
    let boxStill = max(taau.boxStill, min(20.0, pow(1.0 / density, 3.0)));
    let change = select(max(depthClip, sat(motion / 20.0)), 1.0, isOpenSea);
    let reach = deviation * mix(boxStill, taau.boxMotion, change);
    let bounded = clamp(history, max(lowest, boxCentre - reach), min(highest, boxCentre + reach));
    if (any(bounded != history)) {
      keep = select(sat(max(instability, max(held, stillKeep))), 0.0, isWater || touchesSea);
      clampedBy = sat(length(bounded - history) / max(2.0 * deviation.x, 0.02));
      history = mix(bounded, history, keep);
      pastWeight = mix(min(pastWeight, 0.1 / density), pastWeight, keep);
    }
    // At rest each pixel waits for the frames that sample it. Where the past counts little, all take part in
    // every frame: else those between the samples would stand out as a pattern of dots.
    let haste = sat(3.0 * TAAU_MEAN_WEIGHT / max(pastWeight, TAAU_EPS));
    let weight = mix(newWeight, TAAU_MEAN_WEIGHT, haste * select(sat(4.0 * motion), 1.0, isOpenSea));
    // The new light beside a bird is half the bird's.
    alpha = select(weight / max(TAAU_EPS, pastWeight + weight), 0.0, isBesideFlight);
    light = taauTonemapInverse(mix(taauTonemap(taauFromYCoCg(history)), taauTonemap(light), alpha));
  }
  light = max(light, vec3f(0.0));

  if (taauInside(uv + velocity)) {
    lifetime = max(0.0, lifetime - newWeight / (taau.jitterPhases * TAAU_MEAN_WEIGHT));
  } else {
    lifetime = 0.0;
  }
  var nextReactive = min(0.99, reactive);
  nextReactive = max(nextReactive, mix(nextReactive, 0.4, sat(motion)));
  nextReactive = max(nextReactive * nextReactive, 0.1 * depthClip);
  if (isNew) {
    nextReactive = 1.0;
  }
  if (ownMotion > TAAU_FLYING) {
    nextReactive = -max(0.001, nextReactive);
  }

  var out: TaauOut;
  out.color = vec4f(light / exposure, 1.0);
  out.lock = vec4f(lifetime, lockLuma, nextReactive, select(gathered * (1.0 - alpha), 0.0, isNew));
  out.lumaHistory = vec4f(luma, past.xyz);
#if DEBUG
  let grey = vec3f(0.35 * luminance(taauTonemap(light)));
  var view = grey;
  switch i32(taau.debugView) {
    case 1: { view += vec3f(0.0, held, select(0.0, 1.0, isNewLock)); }
    case 2: { view.r += instability; }
    case 3: { view += vec3f(clampedBy * (1.0 - keep), clampedBy * keep, 0.0); }
    case 4: { view = vec3f(sat(3.0 * alpha)); }
    case 5: { view += vec3f(sat(motion / 4.0), sat(motion / 16.0), 0.0); }
    case 6: { view.b += sat(2.0 * blurAlpha); }
    case 7: { view += vec3f(0.8 * stillKeep, 0.8 * stillKeep, 0.0); }
    default: {}
  }
  out.debug = vec4f(view / exposure, 1.0);
#endif
  return out;
}
