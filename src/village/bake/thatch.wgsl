// Rows of straw, 1 m along the eave (X) by 1 m up the slope (Y). Each row hangs down over the one below it
// with a ragged line of tips.

const VLG_R: f32 = 5.0;
const VLG_STRANDS: f32 = 110.0;

struct VlgRow {
  // Row coordinate at which the strand ends.
  tip: f32,
  // Position across the strand, 0 to 1.
  sf: f32,
  // The strand's random number.
  rnd: f32,
}

fn vlgRow(X: f32, f: f32, k: f32) -> VlgRow {
  let kk = vlgMod(k, VLG_R);
  let warp = vlgPNoise(vec2f(7.0 * X, 3.1 * kk), vec2f(7.0, 1000.0), 131.0);
  let lean = vlgPNoise(vec2f(9.0 * X, 5.3 * kk), vec2f(9.0, 1000.0), 133.0);
  let c = VLG_STRANDS * X + 1.3 * warp + 2.2 * lean * max(f - k, -0.5);
  let strand = vlgMod(floor(c), VLG_STRANDS);
  let rnd = vlgHf(strand + 211.0 * kk, 7.3 * kk + 1.0);
  let small = vlgN01(vlgPNoise(vec2f(5.0 * X, 2.3 * kk), vec2f(5.0, 1000.0), 137.0));
  let large = vlgN01(vlgPNoise(vec2f(2.0 * X, 1.7 * kk), vec2f(2.0, 1000.0), 139.0));
  let hang = 0.06 + 0.14 * small + 0.16 * large + 0.22 * rnd * rnd;
  return VlgRow(k - hang, fract(c), rnd);
}

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  // Rows wave and are unevenly spaced.
  let f = VLG_R * Y + 0.22 * vlgPn(X, Y, 3.0, 1.0, 143.0) + 0.1 * vlgPn(X, Y, 7.0, 2.0, 145.0);
  let k0 = floor(f);
  var row = vlgRow(X, f, k0);
  var above = vlgRow(X, f, k0 + 1.0);
  if (f >= above.tip) {
    row = above;
    above = vlgRow(X, f, k0 + 2.0);
  }
  // Rows from the strand's tip, and to the tip of the row above.
  let s = f - row.tip;
  let toNext = above.tip - f;

  let bulge = sin(0.5 * VLG_TAU * row.sf);
  let tipZone = 1.0 - smoothstep(0.0, 0.16, s);
  let halfStrand = mix(0.43, 0.3, tipZone) - 0.06 * vlgHf(row.rnd, 2.2);
  let gap = smoothstep(halfStrand, halfStrand + 0.05, abs(row.sf - 0.5));
  let fine = vlgPn(X, Y, 330.0, 6.0, 139.0);
  let coarse = vlgPn(X, Y, 160.0, 3.0, 141.0);
  let height = 0.92 - 0.55 * min(s, 1.3) / 1.3 + 0.08 * bulge + 0.03 * fine - 0.32 * gap;

  let grey = vec3f(0.34, 0.31, 0.26);
  var c = mix(vec3f(0.42, 0.3, 0.13), vec3f(0.5, 0.43, 0.27), smoothstep(0.25, 0.75, row.rnd));
  c = mix(c, vec3f(0.24, 0.165, 0.09), 0.75 * step(0.85, row.rnd));
  c = mix(c, grey, 0.4 * smoothstep(0.1, 0.5, vlgHf(row.rnd, 9.1)));
  c *= (0.38 * vlgN01(fine) + 0.8) * (0.2 * vlgN01(coarse) + 0.9);
  c = mix(c, 1.18 * grey, 0.4 * tipZone);
  // Darker further up, under the row above.
  c *= 1.0 - 0.3 * smoothstep(0.55, 1.25, s);
  c = mix(c, vec3f(0.07, 0.055, 0.035), 0.85 * gap);

  let occlusion = (0.7 * smoothstep(0.0, 0.32, toNext) + 0.3) * (0.25 * bulge + 0.75) * (1.0 - 0.6 * gap);
  return VlgOut(vec4f(height, 0.88 + 0.05 * fine, occlusion, 0.0), vec4f(c, tipZone));
}
