// A laid rope of three strands along the tile's diagonal, with yarns in each strand and loose fibres.

fn vlgRoundProfile(t: f32) -> f32 {
  let x = 2.0 * t - 1.0;
  return sqrt(max(1.0 - x * x, 0.0));
}

fn vlgRopeH(q: vec2f) -> f32 {
  let u = fract(3.0 * (q.x + q.y));
  let strand = vlgRoundProfile(u);
  let yarn = vlgRoundProfile(fract(3.0 * u + 6.0 * (q.x - q.y)));
  let fuzz = vlgPNoise(64.0 * q, vec2f(64.0), 801.0);
  return 0.8 * strand + 0.2 * yarn * strand + 0.03 * fuzz;
}

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let q = vec2f(X, Y);
  let e = 1.0 / 256.0;
  let dx = vlgRopeH(q + vec2f(e, 0.0)) - vlgRopeH(q - vec2f(e, 0.0));
  let dy = vlgRopeH(q + vec2f(0.0, e)) - vlgRopeH(q - vec2f(0.0, e));
  let n = normalize(vec3f(vec2f(dx, dy) * (-0.09 / (2.0 * e)), 1.0));
  let fibres = vlgN01(vlgPNoise(vec2f(40.0 * (X + Y), 160.0 * (X - Y)), vec2f(40.0, 160.0), 803.0));
  let h = vlgRopeH(q);
  let light = 0.45 + 0.4 * h + 0.15 * fibres;
  let occlusion = 0.3 + 0.7 * smoothstep(0.0, 0.7, h);
  return VlgOut(vec4f(0.0), vec4f(light, occlusion, n.xy * 0.5 + 0.5));
}
