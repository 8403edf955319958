struct DebrisStone {
  albedo: vec3f,
  rough: f32,
  // Relief in metres.
  hd: f32,
}

fn debrisHashS(s: f32, k: f32) -> f32 {
  return cellHash(vec2f(s, k));
}

// A stone from dark basalt (pal 0) to pale limestone and ochre (1). T is a sample of the detail texture, which
// repeats every `tile` metres. Stones of style 1 have lain long enough for lichen above and soil below.
fn debrisStoneSurface(
  T: vec4f,
  N: vec3f,
  pal: f32,
  style: f32,
  seed: f32,
  tile: f32,
) -> DebrisStone {
  var color = mix(STONE_basalt, STONE_grey, smoothstep(0.12, 0.42, pal));
  color = mix(color, STONE_limestone, smoothstep(0.5, 0.72, pal));
  color = mix(color, STONE_ochre, smoothstep(0.88, 0.97, pal));
  color *= 0.85 + 0.3 * debrisHashS(seed, 1.7);
  color *= (1.0 + 0.5 * (T.b - 0.5)) * (1.0 + 0.6 * (T.a - 0.5));

  let pits = smoothstep(0.62, 0.85, T.b) * smoothstep(0.45, 0.8, pal);
  color *= 1.0 - 0.45 * 0.6 * pits;
  // A quarter of the dark ones have veins of quartz.
  let hasVein = debrisHashS(seed, 5.1) <= 0.25;
  let vein = select(0.0, 1.0 - smoothstep(0.0, 0.03, abs(fract(7.0 * T.a + 3.0 * seed) - 0.5)), hasVein);
  color = mix(color, STONE_quartz, 0.7 * vein * (1.0 - smoothstep(0.3, 0.5, pal)));

  if (style >= 0.5) {
    let lichen = smoothstep(0.55, 0.68, T.a + 0.18 * N.y + 0.15 * debrisHashS(seed, 2.3));
    color = mix(color, select(STONE_lichenPale, STONE_lichenOrange, T.g >= 0.72), 0.75 * lichen);
    color *= mix(0.62, 1.0, smoothstep(-0.6, 0.2, N.y));
  }
  return DebrisStone(color, 0.74 + 0.12 * T.b, (0.6 * T.r + 0.3 * T.b) * tile * 0.06);
}
