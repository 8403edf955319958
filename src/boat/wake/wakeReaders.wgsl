// The boat's wake as the sea shows it, at places of the world.

struct WakeFrag {
  slopes: vec2f,
  foam: f32,
  aeration: f32,
}

// Metres to the window's nearest edge.
fn wakeEdgeDist(xz: vec2f) -> f32 {
  let away = abs(xz - wakeParams.center);
  return 0.5 * WAKE_SIZE - max(away.x, away.y);
}

fn wakeFade(xz: vec2f) -> f32 {
  return smoothstep(4.0, 16.0, wakeEdgeDist(xz)) * wakeParams.amount;
}

// For foam, whose track must show no end.
fn wakeFadeLong(xz: vec2f) -> f32 {
  return smoothstep(4.0, 45.0, wakeEdgeDist(xz)) * wakeParams.amount;
}

fn wakeOff(xz: vec2f) -> bool {
  return wakeParams.amount <= 0.0 || wakeEdgeDist(xz) <= 4.0;
}

// Place in the picture of the water beside the hull, with whole numbers in the middles of its texels.
fn wakeNearCoord(xz: vec2f) -> vec2f {
  let b = wakeBoatPoint(xz, wakeParams.boatPos, wakeParams.boatRot);
  return (b - WAKE_NEAR_ORIGIN) / WAKE_NEAR_TEXEL - 0.5;
}

fn wakeInTemplate(tc: vec2f) -> bool {
  return all(tc > vec2f(0.0)) && all(tc < vec2f(WAKE_NEAR_SIZE - 1));
}

// Mean height beside the hull, and how far the hull covers the water.
fn wakeNearAt(tc: vec2f) -> vec2f {
  let i = vec2i(tc);
  let f = fract(tc);
  let near = mix(textureLoad(wakeNear, i, 0).xy, textureLoad(wakeNear, i + vec2i(1, 0), 0).xy, f.x);
  let far = mix(textureLoad(wakeNear, i + vec2i(0, 1), 0).xy, textureLoad(wakeNear, i + vec2i(1, 1), 0).xy, f.x);
  return mix(near, far, f.y);
}

// Height, its slopes, foam.
fn wakeSample(xz: vec2f) -> vec4f {
  if (wakeOff(xz)) {
    return vec4f(0.0);
  }
  let water = textureSampleLevel(wakeDisplay, smpLinearRepeat, xz / WAKE_SIZE, 0.0);
  var result = water * vec4f(vec3f(wakeFade(xz)), wakeFadeLong(xz));
  // The hull lies in a steep trough that nobody sees.
  let tc = wakeNearCoord(xz);
  if (wakeInTemplate(tc)) {
    let covered = textureLoad(wakeNear, vec2i(tc + 0.5), 0).y;
    result = vec4f(result.x, result.yz * (1.0 - covered), result.w);
  }
  return result;
}

fn wakeHeight(xz: vec2f) -> f32 {
  if (wakeOff(xz)) {
    return 0.0;
  }
  var h = textureSampleLevel(wakeDisplay, smpLinearRepeat, xz / WAKE_SIZE, 0.0).x;
  let tc = wakeNearCoord(xz);
  if (wakeInTemplate(tc)) {
    // Under the hull only waves that move past her count, and none so small that they are mere jitter.
    let near = wakeNearAt(tc);
    let passing = h - near.x;
    h = mix(h, passing * smoothstep(wakeParams.dead.x, wakeParams.dead.y, abs(passing)), near.y);
  }
  return h * wakeFade(xz) * wakeParams.amplitude;
}

fn wakeDisplacement(xz: vec2f) -> vec3f {
  return vec3f(0.0, wakeHeight(xz), 0.0);
}

fn wakeAerationTexel(cell: vec2i) -> f32 {
  return textureLoad(wakeAerTex, cell & vec2i(WAKE_MASK), 0).r;
}

// Bubbles in the water, torn into irregular clouds.
fn wakeAeration(xz: vec2f) -> f32 {
  if (wakeOff(xz)) {
    return 0.0;
  }
  let q = xz / WAKE_CELL - 0.5;
  let i = vec2i(floor(q));
  let f = fract(q);
  let a = mix(
    mix(wakeAerationTexel(i), wakeAerationTexel(i + vec2i(1, 0)), f.x),
    mix(wakeAerationTexel(i + vec2i(0, 1)), wakeAerationTexel(i + vec2i(1, 1)), f.x),
    f.y,
  );
  if (a <= 0.01) {
    return 0.0;
  }
  let mottle = 0.55 * wakeNoise(0.3 * xz + vec2f(0.02 * frame.time, 0.0)) + 0.45 * wakeNoise(0.85 * xz + 17.3);
  let milky = (1.0 - exp(-0.5 * a)) * (0.8 * mottle + 0.6);
  let edge = 0.2 * mottle;
  return smoothstep(edge + 0.03, edge + 0.55, milky) * wakeParams.aerOut * wakeFadeLong(xz);
}

// Slopes of `wakeNoise`.
fn wakeNoiseSlopes(q: vec2f) -> vec2f {
  let corner = floor(q);
  let i = vec2i(corner);
  let f = q - corner;
  let u = f * f * (3.0 - 2.0 * f);
  let a = wakeHash(i.x, i.y);
  let b = wakeHash(i.x + 1, i.y);
  let c = wakeHash(i.x, i.y + 1);
  let d = wakeHash(i.x + 1, i.y + 1);
  return 6.0 * f * (1.0 - f) * vec2f(mix(b - a, d - c, u.y), mix(c - a, d - b, u.x));
}

// Lumps of thick foam, smaller than the cells: without them white water would be a flat sheet.
fn wakeChurn(xz: vec2f, foam: f32) -> vec2f {
  let seen = 1.0 - smoothstep(15.0, 60.0, distance(xz, frame.cameraPos.xz));
  let strength = smoothstep(0.5, 1.2, foam) * seen;
  if (strength <= 0.0) {
    return vec2f(0.0);
  }
  let drift = vec2f(0.5, -0.4) * frame.time;
  return strength * (1.2 * wakeNoiseSlopes(1.6 * xz + drift) + 0.9 * wakeNoiseSlopes(4.7 * xz - 1.7 * drift.yx));
}

fn wakeFragment(xz: vec2f) -> WakeFrag {
  let water = wakeSample(xz);
  let slopes = water.yz * wakeParams.amplitude + wakeChurn(xz, water.w);
  return WakeFrag(slopes, water.w, wakeAeration(xz));
}
