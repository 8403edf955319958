// Spawns what was asked for since the last frame, and moves every particle on.

struct SprayMotion {
  p: vec3f,
  v: vec3f,
  age: f32,
  life: f32,
}

// The slots of the CPU's part are handed out in a run that begins at `cpuStart` and wraps around.
fn sprayAnswerRequest(slot: u32) {
  let k = (slot - SPRAY_NG + SPRAY_NC - sprayParams.cpuStart) % SPRAY_NC;
  if (k >= sprayParams.cpuCount) {
    return;
  }
  var r = 0u;
  while (r + 1u < sprayParams.reqCount && f32(k) >= sprayReq[4u * r].w) {
    r++;
  }
  let start = sprayReq[4u * r];
  let end = sprayReq[4u * r + 1u];
  let motion = sprayReq[4u * r + 2u];
  let spread = sprayReq[4u * r + 3u];

  var h: array<f32, 7>;
  for (var i = 0u; i < 7u; i++) {
    h[i] = sprayRand(slot, 11u + i);
  }
  let jitter = (vec3f(h[1], h[2], h[3]) - 0.5) * 2.0 * spread.y;
  let scatter = (vec3f(h[4], h[5], h[6]) - 0.5) * 2.0 * spread.x;
  let size = end.w * (1.0 + (h[2] - 0.5) * spread.w);
  let life = spread.z * (0.75 + 0.5 * h[3]);
  sprayWrite(slot, mix(start.xyz, end.xyz, h[0]) + jitter, motion.xyz + scatter, size, motion.w, life, h[5]);
}

fn sprayFly(m: ptr<function, SprayMotion>, kind: f32, seed: f32) {
  let dt = frame.dt;
  let age = (*m).age;
  let gust = 0.85 + 0.25 * sin(0.7 * frame.time + 0.05 * (*m).p.x);
  let wind = vec3f(frame.windDir.x, 0.0, frame.windDir.y) * 0.7 * frame.windSpeed * gust;
  // Fresh mist keeps the splash's motion for a while.
  let isMist = kind > 0.5 && kind < 1.5;
  let tau = sprayTau(kind) * select(1.0, 1.0 + 4.0 * exp(-1.2 * age), isMist);
  let f = fract(seed);
  let swirl = vec3f(sin(2.1 * age + 40.0 * f), 0.5 * sin(1.7 * age + 17.0 * f), cos(1.9 * age + 29.0 * f));
  (*m).v += ((wind - (*m).v) / tau + swirl * sprayTurb(kind)) * dt;
  (*m).v.y -= sprayGrav(kind) * dt;
  (*m).p += (*m).v * dt;
}

fn sprayMove(slot: u32) {
  let pos = sprayPos[slot];
  let vel = sprayVel[slot];
  let info = sprayInfo[slot];
  let kind = info.x;
  var m = SprayMotion(pos.xyz, vel.xyz, pos.w + frame.dt, info.y);
  sprayFly(&m, kind, info.w);
  sprayLeaveBody(&m, kind);

  let water = waterQueryHeightAtXZ(m.p.xz);
  let ground = sprayGroundAt(m.p.xz);
  let top = max(water, ground);
  if (m.p.y < top && m.v.y < 0.0 && m.age > 0.04) {
    if (sprayDies(kind) > 0.5) {
      m.life = 0.0;
#if DEPOSIT
      if (water > ground + 0.02) {
        shoreSimDepositAt(m.p.xz, u32(sprayDeposit(kind)));
      }
#endif
    } else {
      m.p.y = top + 0.02;
      m.v = vec3f(0.95 * m.v.x, 0.0, 0.95 * m.v.z);
    }
  }
  if (m.age > m.life) {
    m.life = 0.0;
  }
  sprayPos[slot] = vec4f(m.p, m.age);
  sprayVel[slot] = vec4f(m.v, vel.w * (1.0 + sprayGrow(kind) * frame.dt));
  sprayInfo[slot] = vec4f(kind, m.life, water, info.w);
}

@compute @workgroup_size(WG_X)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let slot = id.x;
  if (slot >= SPRAY_N) {
    return;
  }
  if (slot >= SPRAY_NG) {
    sprayAnswerRequest(slot);
  }
  if (sprayInfo[slot].y > 0.0) {
    sprayMove(slot);
  }
}
