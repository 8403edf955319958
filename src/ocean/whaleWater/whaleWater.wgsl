/** Where lumps of foam lie: fixed in the world, more of them toward a mark's middle. */
fn whaleLumps(xz: vec2f, inward: f32) -> f32 {
  let q = 0.8 * xz;
  let p = 2.9 * xz;
  let large = sin(q.x + 1.7 * sin(1.3 * q.y)) * sin(1.1 * q.y + 1.4 * sin(1.7 * q.x));
  let small = sin(1.1 * p.x + 1.3 * sin(p.y)) * sin(0.9 * p.y + sin(1.2 * p.x));
  return smoothstep(-0.25, 0.55, 0.7 * large + 0.45 * small + 0.5 * inward);
}

/** What the whale has left on the water here. x: churned foam, y: a flat slick. */
fn whaleWater(xz: vec2f) -> vec2f {
  var foam = 0.0;
  var slick = 0.0;
  for (var i = 0u; i < WHALE_MARKS; i++) {
    let mark = whaleMarks.marks[i];
    let d = distance(xz, mark.xy) / mark.z;
    if (d >= 1.0 || mark.w == 0.0) { continue; }
    let core = 1.0 - smoothstep(0.2, 1.0, d);
    if (mark.w > 0.0) {
      foam = max(foam, core * mark.w * whaleLumps(xz, 1.0 - d) * 0.85);
    } else {
      slick = max(slick, -(1.0 - smoothstep(0.6, 1.0, d)) * mark.w);
    }
  }
  return vec2f(foam, slick);
}
