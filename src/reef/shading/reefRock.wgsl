// What the surface code knows of a point, and what it makes of it.
struct ReefPoint {
  // In the item's own frame (m); `pattern` differs from item to item.
  local: vec3f,
  pattern: vec3f,
  c2: vec3f,
  base: vec3f,
  // Slow and finer noise.
  broad: vec4f,
  blotch: vec4f,
  px: f32,
  // 0 on walls, 1 on flat tops.
  up: f32,
  // Way grown, part and random value of the vertex data.
  t: f32,
  part: f32,
  rnd: f32,
  seed: f32,
  surface: i32,
}

struct ReefLook {
  albedo: vec3f,
  // Relief (m).
  height: f32,
  roughness: f32,
  specular: f32,
  occlusion: f32,
}

// Dead coral under turf, with crusts, sponges, pits and young colonies on it.
fn reefRock(p: ReefPoint, start: ReefLook) -> ReefLook {
  var look = start;
  let a = p.broad;
  let b = p.blotch;
  var speck = 0.0;
  var grain = 0.0;
  let speckFade = reefFade(0.04, p.px);
  if (speckFade > 0.001) { speck = reefVol(3.2 * p.pattern + 0.71).x * speckFade; }
  let grainFade = reefFade(0.012, p.px);
  if (grainFade > 0.001) {
    let g = reefVol(12.0 * p.pattern + 1.7);
    grain = (g.x + 0.5 * g.y) * grainFade;
  }

  let turf = mix(REEF_rockTurfDark, REEF_rockTurfLight, smoothstep(-0.4, 0.4, b.x + 0.6 * speck));
  var c = mix(p.base, turf, 0.7 * smoothstep(-0.3, 0.3, a.x + 0.3 * p.up));
  c = mix(c, REEF_sediment, 0.55 * smoothstep(0.82, 0.97, p.up) * smoothstep(-0.1, 0.3, a.z));
  let crust = smoothstep(0.05, 0.3, 0.7 * a.y + 0.5 * b.y) * (1.0 - 0.5 * p.up);
  c = mix(c, p.c2 * (0.88 + 0.2 * speck + 0.25 * grain), 0.8 * crust);

  let colony = smoothstep(0.18, 0.26, b.z + 0.25 * a.w);
  let tan = mix(REEF_crustTan, REEF_crustBrown, smoothstep(-0.3, 0.3, a.w));
  let colonyColor = mix(tan, REEF_crustOlive, smoothstep(0.2, 0.5, a.x));
  let cups = reefPolyps(p.pattern, 0.006) * reefFade(0.006, p.px) * colony;
  c = mix(c, colonyColor * (0.8 + 0.35 * cups + 0.2 * grain), 0.75 * colony);

  let sponge = smoothstep(0.3, 0.38, b.w + 0.3 * a.z) * (1.0 - 0.7 * p.up);
  let warm = mix(REEF_spongeOrange, REEF_spongeRed, smoothstep(-0.2, 0.2, a.y));
  let cool = mix(REEF_spongePurple, REEF_spongeYellow, smoothstep(0.1, 0.3, b.y));
  c = mix(c, mix(warm, cool, smoothstep(0.2, 0.4, a.w)), 0.9 * sponge);

  let hole = reefCells(p.pattern, 0.03);
  let radius = 0.16 * hole.y + 0.06;
  let pit = (1.0 - smoothstep(radius, radius + 0.08, hole.x)) * step(0.55, fract(5.3 * hole.y))
    * smoothstep(0.0, 0.3, -a.w) * reefFade(0.045, p.px);
  let young = reefCells(p.pattern, 0.08);
  let recruit = (1.0 - smoothstep(0.2, 0.3, young.x)) * step(0.93, young.y);
  c = mix(c, mix(REEF_recruitTan, REEF_recruitRose, fract(11.3 * young.y)), 0.9 * recruit);

  let ridges = 2.0 * (1.0 - abs(a.y)) - 1.0;
  let creases = 2.0 * (1.0 - abs(b.y)) - 1.0;
  let coarse = 1.4 * speck;
  let open = smoothstep(-0.9, 0.2, creases + 0.4 * coarse + 0.3 * grain);
  look.albedo = c * (0.88 + 0.25 * speck + 0.3 * grain) * (1.0 - pit * mix(0.35, 0.7, hole.y)) * mix(0.72, 1.0, open);
  look.height = 0.04 * a.x + 0.016 * ridges + 0.008 * creases
    + 0.003 * coarse * reefReliefFade(0.04, p.px) + 0.0018 * grain * reefReliefFade(0.012, p.px)
    + 0.003 * colony + 0.0008 * cups * reefReliefFade(0.006, p.px)
    + 0.002 * sponge + 0.004 * recruit - 0.008 * pit;
  look.occlusion *= (1.0 - 0.5 * pit) * mix(0.65, 1.0, open);
  look.roughness = 0.95;
  return look;
}
