// One corrugated sheet, 0.84 m across its eight waves (X) by 1.68 m up the slope (Y).

fn vlgGen(X: f32, Y: f32) -> VlgOut {
  let crest = 0.5 + 0.5 * sin(VLG_TAU * (8.0 * X - 0.25));
  let valley = 1.0 - crest;

  // Metres to the nearest screw: on every second crest, at three purlins.
  let screw = vec2f((fract(4.0 * X + 0.25) - 0.5) * 0.21, (fract(3.0 * Y) - 0.5) * 0.56);
  let screwDistance = length(screw);
  let washer = 1.0 - smoothstep(0.0095, 0.0115, screwDistance);
  let head = sqrt(max(1.0 - pow(screwDistance / 0.0065, 2.0), 0.0));

  let dentCell = vlgPw(X, Y, 5.0, 10.0, 13.0, 0.9);
  let dent = select(0.0, 1.0 - smoothstep(0.0, 0.5, dentCell.x), dentCell.z >= 0.7);

  let blotches = vlgN01(vlgPf(X, Y, 3.0, 5.0, 5, 31.0, 0.5));
  let valleyStreaks = vlgN01(vlgPn(X, Y, 48.0, 3.0, 33.0));
  let side = screw.x / 0.007;
  let below = select(0.0, smoothstep(-0.35, -0.01, screw.y), screw.y <= 0.004);
  let screwStreak = exp(-side * side) * below * (0.8 * vlgN01(vlgPn(X, Y, 16.0, 6.0, 35.0)) + 0.2);
  let sheetEdge = 1.0 - smoothstep(0.0, 0.05, 0.84 * min(X, 1.0 - X));
  let longStreaks = smoothstep(0.55, 0.85, vlgN01(vlgPn(X, Y, 64.0, 2.0, 39.0)))
    * vlgN01(vlgPf(X, Y, 4.0, 6.0, 2, 45.0, 0.5));
  let rust = saturate(
    0.42 * blotches + 0.25 * valleyStreaks * valley + 0.35 * longStreaks + 0.7 * screwStreak + 0.45 * washer
      + 0.3 * sheetEdge + 0.15 * dent - 0.05,
  );

  let pits = vlgPn(X, Y, 150.0, 300.0, 37.0) * smoothstep(0.45, 0.8, rust);
  let lapLine = 1.0 - smoothstep(0.0012, 0.0028, abs(0.84 * X - 0.028));
  let lapped = 1.0 - smoothstep(0.026, 0.03, 0.84 * X);
  let height = 0.9 * crest + 0.035 * washer + 0.05 * head - 0.1 * dent + 0.012 * pits + 0.012 * lapped;

  let variation = vlgN01(vlgPf(X, Y, 10.0, 20.0, 3, 41.0, 0.5));
  let fade = saturate(0.8 * vlgN01(vlgPf(X, Y, 2.0, 4.0, 4, 43.0, 0.5)) + 0.25 * crest);
  let grime = saturate(0.8 * valley * vlgN01(vlgPn(X, Y, 32.0, 2.0, 47.0)) + 0.2 * blotches);
  let roughness = saturate(0.5 + 0.25 * (vlgN01(vlgPn(X, Y, 20.0, 40.0, 49.0)) - 0.5) + 0.1 * fade);
  let occlusion = 1.0 - 0.7 * lapLine - 0.35 * vlgBand(screwDistance, 0.0095, 0.011, 0.012, 0.016);
  return VlgOut(vec4f(height, roughness, occlusion, 0.0), vec4f(rust, variation, fade, grime));
}
