// What the place in the world does to timber: feet, rain, rust and birds.

struct WoodWear {
  color: vec3f,
  path: f32,
  streak: f32,
  dropping: f32,
  core: f32,
}

// Rain splashes soil up a wall's foot, where mildew follows.
fn woodSplash(color: vec3f, height: f32, dirt: vec4f, broad: f32) -> vec3f {
  let reach = 0.55 + 0.5 * (dirt.a - 0.5) + 0.3 * (broad - 0.5);
  let splash = 1.0 - smoothstep(0.0, reach, height);
  let c = color * (1.0 - 0.5 * splash);
  return mix(c, c * vec3f(0.78, 0.9, 0.62), 0.7 * splash * smoothstep(0.4, 0.7, dirt.a + 0.5 * dirt.b));
}

fn woodRainStreaks(seed: f32, P: vec3f) -> vec2f {
  let dx = vlmDPdx;
  let dy = vlmDPdy;
  let coarse = textureSampleGrad(
    vlgGrime,
    smpAnisoRepeat,
    vec2f(2.3 * (P.x + P.z) + 5.0 * seed, 0.12 * P.y),
    vec2f(2.3 * (dx.x + dx.z), 0.12 * dx.y),
    vec2f(2.3 * (dy.x + dy.z), 0.12 * dy.y),
  ).a;
  let fine = textureSampleGrad(
    vlgGrime,
    smpAnisoRepeat,
    vec2f(5.1 * (P.x - P.z), 0.3 * P.y + 0.37),
    vec2f(5.1 * (dx.x - dx.z), 0.3 * dx.y),
    vec2f(5.1 * (dy.x - dy.z), 0.3 * dy.y),
  ).r;
  let streak = saturate(smoothstep(0.45, 0.85, fine) + 0.35 * smoothstep(0.6, 0.7, coarse));
  return vec2f(streak, smoothstep(0.5, 0.6, coarse));
}

// A splat and its white core, at most one in each 0.3 m cell of the ground plan.
fn woodDropping(seed: f32, P: vec3f, ragged: f32) -> vec2f {
  let at = P.xz / 0.3;
  let k = floor(at);
  if (P.y < 2.6 || cellHash(vec2f(k.x + seed, k.y)) < 0.93) {
    return vec2f(0.0);
  }
  let jitter = vec2f(cellHash(vec2f(k.x + 3.1, k.y)), cellHash(vec2f(k.x, k.y + 7.7))) - 0.5;
  let offset = at - k - 0.5 - 0.45 * jitter;
  // It burst as it fell: fingers of uneven length round a blot, and no two of one size.
  let turn = atan2(offset.y, offset.x);
  let fingers = 0.3 * sin(3.0 * turn + 20.0 * jitter.x) + 0.3 * sin(7.0 * turn + 31.0 * jitter.y);
  let size = 0.75 + 0.7 * (jitter.x + jitter.y + 0.5 * fingers);
  let d = length(offset * vec2f(1.0, 1.35)) / max(size, 0.3) + 0.12 * (ragged - 0.5);
  let splat = 1.0 - smoothstep(0.09, 0.12, d);
  return vec2f(splat, splat * (1.0 - smoothstep(0.02, 0.07, d)));
}

fn woodWeather(w: WoodPart, b: WoodBoard, color: vec3f, P: vec3f, N: vec3f) -> WoodWear {
  var worn = WoodWear(color, 0.0, 0.0, 0.0, 0.0);
  let up = smoothstep(0.6, 0.9, N.y);
  let side = 1.0 - abs(N.y);
  if (w.cut == 0u && up > 0.0) {
    if (w.paint <= -0.5) {
      let across = (w.uv.x + w.paint + 1.0 + 0.5 * (b.broad - 0.5)) / 0.6;
      worn.path = up * exp(-across * across);
      worn.color *= mix(vec3f(1.0), vec3f(0.8, 0.76, 0.72), 0.55 * worn.path);
    }
    // Grit gathers along the edges of deck boards, and raw ones stay damp there.
    let bevel = min(w.uv.y, 0.18 - w.uv.y);
    if (b.isDeck) {
      worn.color *= 1.0 - up * (1.0 - smoothstep(0.004, 0.03, bevel)) * (0.18 + 0.15 * b.streaks.r);
    }
    if (!b.isPainted) {
      let damp = up * smoothstep(0.45, 0.75, b.broad);
      worn.color *= 1.0 - 0.18 * damp * (1.0 - smoothstep(0.0, 0.06, bevel));
    }
  }
  if (w.cut == 0u && side > 0.1) {
    let rain = woodRainStreaks(w.seed, P);
    worn.streak = side * side * rain.x * (0.45 + 0.55 * b.weather);
    worn.color *= 1.0 - 0.24 * worn.streak;
    worn.color *= mix(vec3f(1.0), vec3f(1.04, 0.78, 0.6), 0.6 * worn.streak * rain.y);
  }
  if (N.y > 0.75) {
    let dropping = woodDropping(w.seed, P, b.dirt.a) * smoothstep(0.75, 0.95, N.y);
    worn.dropping = dropping.x;
    worn.core = dropping.y;
    worn.color = mix(
      worn.color, mix(vec3f(0.62, 0.61, 0.56), vec3f(0.8, 0.79, 0.74), worn.core), 0.6 * worn.dropping,
    );
  }
  return worn;
}
