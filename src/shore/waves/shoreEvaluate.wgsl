fn SHORE_EVALUATE(xz: vec2f, depth: f32, groundH: f32) -> ShoreSample {
  let ph = shorePhaseAt(xz);
  let dir = ph.dir;
  let along = ph.along;
  let lam = shoreWavelength(depth);
  let m = floor(ph.s + 0.5);
  let u = ph.s - m;
  // In the trough one wave hands over to the next.
  let A = mix(
    shoreWaveAmp(m, along),
    shoreWaveAmp(m + sign(u), along),
    0.5 * smoothstep(0.32, 0.5, abs(u)),
  );
  let breakDepth = shoreBreakDepth(xz, dir, u, lam, depth);
  let env = shoreEnvelope(depth, ph.exposure) * smoothstep(-0.25, 0.05, depth);
  let P = shoreRagged(shoreBreakParams(A, breakDepth), along, m);

  var out: ShoreSample;
  out.nShore = vec3f(0.0, 1.0, 0.0);
#if NORMAL
  let ahead = 0.15;
  let pair = shoreShapePair(u, -ahead / lam, lam, P);
  let shape = pair.s0;
  out.face = pair.s1.z * env;
  out.roller = pair.s1.w * env;
#elif WORLD
  let shape = shoreWorld(u, lam, P, env).zyxw;
#else
  let shape = shoreShape(u, lam, P);
#endif
  out.disp = vec3f(dir.x * shape.x, shape.y, dir.y * shape.x) * env;

#if NORMAL
  let dX = ahead + (pair.s1.x - shape.x) * env;
  let dY = (pair.s1.y - shape.y) * env;
  let forward = vec3f(dir.x * dX, dY, dir.y * dX);
  let sideways = vec3f(-dir.y, P.lean * (shape.y - P.ytB) * env, dir.x);
  var n = normalize(cross(sideways, forward) + vec3f(0.0, 0.0001, 0.0));
  if (out.roller != 0.0) {
    // Tumbling lumps of foam, coarser here and finer there.
    let amount = out.roller * mix(0.25, 0.7, sat(1.2 * perlin2(vec2f(0.045 * along, 3.7 * m)) + 0.55));
    let sx = u * lam;
    let q1 = vec2f(0.28 * along, 0.7 * sx - 0.8 * frame.time);
    let q2 = vec2f(0.8 * along + 11.3, 1.6 * sx - 1.5 * frame.time);
    let reach = 0.25;
    let here = _shoreLumps(q1, q2);
    let beside = _shoreLumps(q1 + vec2f(0.28 * reach, 0.0), q2 + vec2f(0.8 * reach, 0.0));
    let behind = _shoreLumps(q1 + vec2f(0.0, 0.7 * reach), q2 + vec2f(0.0, 1.6 * reach));
    let lump = 1.5 * here + 0.2;
    out.disp.y += max(lump, -0.3) * amount;
    if (lump > -0.3) {
      let slope = 1.5 * (vec2f(beside, behind) - here) / reach;
      let gradient = (vec2f(-dir.y, dir.x) * slope.x - dir * slope.y) * amount * n.y;
      n = vec3f(n.x - gradient.x, n.y, n.z - gradient.y);
    }
  }
  // The mesh doesn't overhang.
  n = normalize(vec3f(n.x, max(n.y, 0.04), n.z));
  let gentle = 0.88;
  if (n.y < gentle) {
    // A steep face mirrors no sky and looks dark. Along the crest it rears up in tongues over some metres, or it would
    // stand on the wave as a box.
    let place = vec2f(along, u * lam);
    let tongues = perlin2(place * vec2f(0.45, 0.6) + vec2f(0.0, 7.3 * m)) +
      0.5 * perlin2(place * vec2f(1.3, 1.1) + vec2f(0.0, 3.1 * m));
    let reared = smoothstep(-0.3, 0.65, shape.w + 0.3 * tongues);
    let up = max(n.y, mix(gentle, 0.45, reared));
    let tilt = sqrt((1.0 - up * up) / (1.0 - n.y * n.y));
    n = vec3f(n.x * tilt, up, n.z * tilt);
  }
  out.nShore = n;
#endif

  let swash = shoreSwashRunup(ph.sh, along, groundH);
  let front = swash.Rt - swash.inland;
  let covered = front > 0.0;
  let pace = select(
    -pow(max(swash.sb, 0.001), 0.6) * 1.6 / SHORE_SWASH_DOWN,
    sqrt(1.0 - swash.su) * 1.5 / SHORE_SWASH_UP,
    swash.isUp,
  );
  let edgeSpeed = swash.RhMax / shoreP.period * pace;
  let behindEdge = front + SHORE_SWASH_OVERSHOOT;
  let film = 0.22 * SHORE_BEACH_SLOPE * max(behindEdge - 0.1, 0.0) + 0.03;
  out.thick = clamp(min(0.3 * behindEdge, film), -0.1, 0.12);
  out.swashFoam = 0.9 *
    (1.0 - smoothstep(0.0, 0.8, front)) *
    smoothstep(-0.05, 0.05, front) *
    (1.0 - smoothstep(0.32, 0.46, swash.tau)) *
    smoothstep(0.0, 1.0, swash.Rt);

  // Waves carry their water shoreward; on the sand it moves with the sheet's edge.
  let eta = out.disp.y;
  let column = max(depth, 0.0) + max(eta, -0.8 * depth) + 0.15;
  let waveFlow = clamp(lam / shoreP.period * eta / column, -2.5, 4.0);
  let up = clamp((swash.inland + 3.0) / (swash.Rt + 3.0), 0.15, 1.0);
  let down = 0.6 * (1.0 - sat(swash.inland / max(swash.Rt, 0.5))) + 0.9;
  let sheetFlow = edgeSpeed * select(down, up, swash.isUp);
  let flow = mix(waveFlow, sheetFlow, 1.0 - smoothstep(0.05, 0.3, depth));
  out.flowSpeed = select(0.0, flow, covered || depth > 0.02);
  out.flow = dir * out.flowSpeed;

  let white = shape.z * env;
  if (white != 0.0) {
    // Toward the part of the crest that hasn't broken yet, the white water thins out in tatters over some metres.
    let change = abs(shoreCrest(shoreWaveAmp(m, along + 1.0), breakDepth).x - shape.w);
    let fromClear = (shape.w - 0.86) / max(change, 0.2);
    let across = u * lam;
    let torn = fromClear + _shoreTatters(along, across, m);
    // An old bore is white all along, and the lip makes white water wherever it lands.
    let spread = max(smoothstep(0.0, 7.0, torn), smoothstep(1.5, 2.8, shape.w));
#if WORLD
    let ahead = -across;
#else
    let ahead = shape.x - across;
#endif
    let landing = shoreLanding(ahead, P) * env * smoothstep(0.0, 4.0, torn);
    out.foam = max(white * spread, landing) * _shoreClumps(along, across, m, depth);
  }
  out.env = env;
  out.breaking = shape.w;
  out.u = u;
  out.dir = dir;
  out.exposure = ph.exposure;
  out.swashLevel = groundH + out.thick;
  out.swashCovered = select(0.0, 1.0, covered);
  out.runup = swash.Rt;
  out.inland = swash.inland;
  out.dRdt = edgeSpeed;
  out.tau = swash.tau;
  return out;
}
