// Sun-bleached timber, 2 m along the grain (X) by 1 m: growth rings, fibres, drying checks and a few knots.

const VLG_RINGS: f32 = 110.0;

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let knot = vlgPwr(X, Y, 6.0, 10.0, 11.0, 0.7);
  let hasKnot = knot.w >= 0.9;
  let knotRadius = 0.01 + 0.013 * vlgHf(knot.w, 3.3);
  let knotDistance = length(knot.xy * vec2f(2.0 / 6.0, 1.0 / 10.0));
  let bend = select(0.0, exp(-knotDistance / (2.4 * knotRadius)), hasKnot);

  let ringAt = VLG_RINGS * Y + 5.0 * vlgPf(X, Y, 2.0, 4.0, 3, 21.0, 0.5)
    + 14.0 * vlgPf(X, Y, 1.0, 2.0, 2, 23.0, 0.5) + 14.0 * bend;
  let ring = vlgMod(floor(ringAt), VLG_RINGS);
  let w = fract(ringAt);
  let lateWidth = mix(0.09, 0.32, vlgHf(ring, 5.1));
  let late = smoothstep(0.93 - lateWidth, 1.0 - lateWidth, w) * (1.0 - smoothstep(0.9, 0.995, w));
  let lateDark = late * mix(0.65, 1.15, vlgHf(ring, 9.7));

  let fibreA = vlgN01(vlgPn(X, Y, 12.0, 300.0, 53.0));
  let fibreB = vlgN01(vlgPn(X, Y, 5.0, 140.0, 55.0));
  let fibreC = vlgN01(vlgPn(X, Y, 16.0, 400.0, 57.0));
  let streak = 0.5 * fibreA + 0.3 * fibreB + 0.2 * fibreC;
  let erosion = (1.0 - late) * (0.6 * fibreB + 0.4);

  // The division narrows each crack towards its ends.
  let cracked = smoothstep(0.1, 0.45, vlgPf(X, Y, 3.0, 4.0, 2, 73.0, 0.5));
  let crackLine = abs(vlgPn(X, Y, 6.0, 60.0, 71.0)) / (cracked + 0.05);
  let crack = select(0.0, 1.0 - smoothstep(0.012, 0.055, crackLine), cracked >= 0.05);

  let knotCore = select(0.0, 1.0 - smoothstep(0.72 * knotRadius, knotRadius, knotDistance), hasKnot);
  let rim = vlgBand(
    knotDistance, 0.92 * knotRadius, 1.02 * knotRadius, 1.05 * knotRadius, 1.3 * knotRadius,
  );
  let knotRim = select(0.0, rim, hasKnot);

  let height = 0.46 + 0.22 * lateDark - 0.09 * erosion + 0.14 * (streak - 0.5) - 0.36 * crack
    + 0.08 * knotCore - 0.22 * knotRim;

  var c = mix(
    vec3f(0.2, 0.186, 0.168), vec3f(0.45, 0.445, 0.428), saturate(0.55 * lateDark + 0.75 * streak - 0.12),
  );
  c *= 0.34 * fibreA + 0.83;
  c *= 1.0 - 0.3 * smoothstep(0.7, 0.95, fibreC);
  c *= 0.24 * vlgN01(vlgPf(X, Y, 2.0, 3.0, 3, 81.0, 0.5)) + 0.88;
  let bleach = smoothstep(0.5, 0.82, vlgN01(vlgPf(X, Y, 3.0, 2.0, 3, 83.0, 0.5)));
  c = mix(c, vec3f(0.55, 0.54, 0.51), 0.3 * bleach);
  let stain = smoothstep(0.58, 0.86, vlgN01(vlgPf(X, Y, 4.0, 5.0, 3, 85.0, 0.5)));
  c = mix(c, c * vec3f(0.8, 0.68, 0.54), 0.6 * stain);
  c = mix(c, vec3f(0.035, 0.03, 0.026), 0.92 * crack);
  let knotColor = mix(vec3f(0.13, 0.085, 0.05), vec3f(0.07, 0.045, 0.03), fract(900.0 * knotDistance));
  c = mix(c, knotColor, knotCore);
  c = mix(c, vec3f(0.05, 0.04, 0.03), 0.8 * knotRim);

  // Low where paint lets go first: cracks, knots, soft wood, and flakes along the grain.
  let chip = saturate(
    0.62 * vlgN01(vlgPf(X, Y, 4.0, 8.0, 4, 97.0, 0.5)) + 0.3 * vlgPw(X, Y, 30.0, 80.0, 91.0, 0.9).z
      + 0.06 * late - 0.04 * erosion - 0.4 * crack - 0.1 * knotCore,
  );
  let roughness = saturate(0.82 + 0.1 * erosion + 0.04 * fibreA + 0.08 * crack - 0.15 * knotCore);
  let occlusion = 1.0 - 0.65 * crack - 0.4 * knotRim - 0.08 * erosion;
  return VlgOut(vec4f(height, roughness, occlusion, 0.0), vec4f(c, chip));
}
