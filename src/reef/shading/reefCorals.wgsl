// Small cups with bright rims.
fn reefStar(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let fine = reefFade(0.006, p.px);
  // Bent, so that the cups don't stand in rank and file.
  let bent = p.pattern + 0.012 * p.blotch.yzw;
  let rim = smoothstep(0.3, 0.55, reefCells(bent, 0.0055).x) * fine;
  let lump = p.blotch.z * reefFade(0.05, p.px);
  let tone = mix(p.base, p.c2, 0.7 * smoothstep(0.0, 0.3, p.broad.x + 0.4 * p.blotch.x)) * (0.9 + 0.15 * lump);
  look.albedo = mix(0.7 * tone, 1.12 * tone, rim + 0.5 * (1.0 - fine));
  look.height = 0.0018 * rim * reefReliefFade(0.006, p.px) + 0.004 * p.blotch.x + 0.004 * lump + 0.01 * p.broad.x;
  look.roughness = 0.78;
  return look;
}

// Winding ridges and valleys, where a warped noise crosses zero.
fn reefBrain(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let isWide = p.surface == REEF_brainWide;
  let f = select(52.0, 28.0, isWide) * mix(0.85, 1.15, fract(7.3 * p.seed));
  let q = f * p.pattern;
  let v = abs(mx_noise_float3(q + 0.9 * reefVol(0.31 * q / 8.0 + p.seed).xyz));
  // The noise's width in pixels: derivatives are not to be had inside a branch.
  let blur = max(2.2 * p.px * f, 1e-4);
  let width = select(0.075, 0.12, isWide);
  let ridge = mix(0.55, smoothstep(width - blur, width + blur, v), reefFade(1.0 / f, p.px));
  let groove = smoothstep(0.3, 0.34, v) * (1.0 - smoothstep(0.36, 0.4, v)) * reefFade(0.5 / f, p.px)
    * select(0.7, 1.0, isWide);
  look.albedo = mix(mix(p.c2, 0.55 * p.base, 0.35), 1.15 * p.base, ridge) * (1.0 - 0.25 * groove);
  look.height = ridge * select(0.0035, 0.006, isWide) - 0.001 * groove + 0.006 * p.broad.x;
  look.roughness = 0.7;
  return look;
}

// Fine pits over larger knobs.
fn reefPorites(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let pit = reefPolyps(p.pattern, 0.004) * reefFade(0.004, p.px);
  let knob = reefPolyps(p.pattern + 3.3, 0.025) * reefFade(0.025, p.px);
  let tone = mix(p.base, p.c2, 0.5 * smoothstep(0.1, 0.4, p.broad.x));
  look.albedo = tone * (0.74 + 0.22 * pit + 0.28 * knob);
  look.height = 0.0008 * pit * reefReliefFade(0.004, p.px) + 0.006 * knob * reefReliefFade(0.025, p.px)
    + 0.008 * p.blotch.x + 0.004 * p.blotch.z;
  look.roughness = 0.75;
  return look;
}

// Gritty branches with pale tips.
fn reefAcropora(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let bump = reefPolyps(p.pattern, 0.005) * reefFade(0.005, p.px);
  let grit = reefVol(4.75 * p.pattern).x * reefFade(0.04, p.px);
  let tip = smoothstep(0.6, 1.0, p.part) * smoothstep(0.9, 1.0, p.t);
  let mottled = mix(p.base, p.base * vec3f(1.1, 0.95, 0.8), smoothstep(-0.3, 0.4, p.blotch.x));
  look.albedo = mix(mottled, p.c2, 0.8 * tip) * (0.84 + 0.2 * bump + 0.14 * grit);
  look.height = 0.0016 * bump * reefReliefFade(0.005, p.px) + 0.0025 * grit * reefReliefFade(0.04, p.px)
    + 0.002 * p.blotch.x;
  return look;
}

// The fuzz of polyps that feed by day.
fn reefFinger(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let g = reefVol(18.0 * p.pattern);
  let fuzz = g.x * reefFade(0.008, p.px) + 0.6 * g.y * reefFade(0.03, p.px);
  look.albedo = mix(p.base, p.c2, 0.6 * smoothstep(0.5, 1.0, p.part)) * (0.88 + 0.25 * fuzz);
  look.height = 0.002 * fuzz * reefReliefFade(0.008, p.px);
  look.roughness = 0.95;
  return look;
}

// Smooth blades with white edges.
fn reefFire(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let edge = smoothstep(0.86, 1.0, p.t) * (0.5 * p.part + 0.5);
  let mottled = mix(p.base, p.base * vec3f(1.1, 1.0, 0.75), smoothstep(-0.3, 0.3, p.blotch.x));
  let pore = reefPolyps(p.pattern, 0.003) * reefFade(0.003, p.px);
  look.albedo = mix(mottled, p.c2, 0.85 * edge) * (0.92 + 0.12 * pore);
  look.height = 0.004 * p.blotch.x + 0.002 * p.blotch.z + 0.0004 * pore;
  look.roughness = 0.6;
  return look;
}

// Rings around the middle, a pale margin, dark beneath.
fn reefPlate(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let ridges = sin(260.0 * length(p.local.xz) + 3.0 * p.broad.x) * reefFade(0.025, p.px) * p.part;
  let tone = mix(p.base * mix(0.55, 1.0, p.part), p.c2, 0.7 * smoothstep(0.85, 1.0, p.t));
  look.albedo = tone * (1.0 + 0.08 * ridges);
  look.height = 0.0012 * ridges * reefReliefFade(0.025, p.px);
  look.roughness = 0.7;
  return look;
}

// Fine diagonal ridges and a pale upper edge.
fn reefLettuce(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let ridges = sin(700.0 * (p.local.x + p.local.z) + 4.0 * p.broad.x) * reefFade(0.004, p.px);
  look.albedo = mix(p.base * (0.9 + 0.08 * ridges), p.c2, 0.75 * smoothstep(0.82, 1.0, p.t));
  look.height = 0.0007 * ridges * reefReliefFade(0.009, p.px) + 0.002 * p.blotch.x;
  look.roughness = 0.7;
  return look;
}
