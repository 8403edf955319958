fn reefGorgonian(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let fuzz = reefVol(27.0 * p.pattern).x * reefFade(0.006, p.px);
  look.albedo = mix(p.base, p.c2, 0.5 * smoothstep(0.6, 1.0, p.t)) * (0.85 + 0.25 * fuzz);
  look.height = 0.001 * fuzz * reefReliefFade(0.006, p.px);
  look.roughness = 0.95;
  return look;
}

// Round pores, and darkness inside.
fn reefSponge(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let pore = (1.0 - smoothstep(0.1, 0.25, reefCells(p.pattern, 0.009).x)) * reefFade(0.008, p.px);
  look.albedo = p.base * (1.0 - 0.45 * pore) * mix(1.0, 0.3, p.part);
  look.height = 0.004 * p.blotch.x - 0.0015 * pore * reefReliefFade(0.009, p.px);
  look.occlusion *= mix(1.0, 0.45, p.part);
  look.roughness = 0.92;
  return look;
}

// Broken sticks: bleached ones and such that turf has covered.
fn reefRubble(p: ReefPoint, start: ReefLook, turf: vec3f) -> ReefLook {
  var look = start;
  let bleached = mix(REEF_bleached, REEF_bleachedDark, 0.5 * p.blotch.x + 0.5);
  let turfed = mix(turf, p.c2, 0.6 * smoothstep(0.2, 0.6, p.broad.x));
  look.albedo = mix(turfed, bleached, p.part);
  look.height = 0.0008 * reefPolyps(p.pattern, 0.004) * reefReliefFade(0.004, p.px);
  look.roughness = 0.9;
  return look;
}

fn reefAlgae(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let lime = 0.35 * smoothstep(0.0, 0.6, p.blotch.x + 0.4 * p.t);
  look.albedo = mix(p.base, p.c2, lime + 0.2 * p.part) * mix(0.85, 1.05, p.rnd);
  look.roughness = 0.85;
  return look;
}

// Parts: 0 wiry axes, 1 fronds, 2 gas bladders.
fn reefSargassum(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let frond = select(0.0, 1.0, p.part > 0.5 && p.part < 1.5);
  let tone = p.base * mix(0.8, 1.15, p.rnd) * mix(0.75, 1.05, p.t);
  look.albedo = mix(mix(0.6 * tone, tone, frond), REEF_bladder, select(0.0, 0.7, p.part > 1.5));
  look.roughness = 0.55;
  look.specular = 0.45;
  return look;
}

// Dark at the foot, aged at the tip.
fn reefGrass(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let tip = smoothstep(0.5, 1.0, p.t) * (0.7 * fract(13.7 * p.rnd) + 0.3);
  let shaded = p.base * mix(0.55, 1.0, smoothstep(0.0, 0.4, p.t));
  look.albedo = mix(shaded, mix(p.base, REEF_agedGrass, 0.6), tip);
  look.roughness = 0.6;
  return look;
}
