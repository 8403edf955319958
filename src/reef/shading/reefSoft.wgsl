struct ReefTissue {
  albedo: vec3f,
  // Off where light and water pass.
  solid: bool,
}

// Holes of a fan's net as one sees them from some metres away (m).
const FAN_FAR_CELL = 0.028;
// How often the strands of a plume merge in pairs as one moves away.
const PLUME_MERGES = 2.0;

// How far a point is from the strands between the holes, in holes.
fn reefNet(q: vec2f, cell: f32) -> f32 {
  let f = sqrt(mx_worley_noise_vec2_2(vec2f(q.x, 0.55 * q.y) / cell, 0.9));
  return f.y - f.x;
}

// A net of 7 mm holes along veins that fork outward. Too far away for the net, the fan fills up and dims.
fn reefFan(local: vec3f, t: f32, part: f32, info: vec3f, c1: vec3f, c2: vec3f, px: f32) -> ReefTissue {
  let cell = 0.007;
  let q = local.xy + 3.1 * info.x;
  let coarse = smoothstep(0.3, 1.0, px / cell);
  let fromStalk = local.xy - vec2f(0.0, 0.06 * info.z);
  let r = length(fromStalk) / info.z;
  let forks = select(select(20.0, 10.0, r < 0.48), 5.0, r < 0.22);
  let w = reefVol(vec3f(0.75 * r, 1.1 * info.x, 0.5 * q.x));
  let across = 2.0 * abs(fract(atan2(fromStalk.x, fromStalk.y) * forks / PI + 0.35 * w.x) - 0.5);
  let width = mix(0.12, 0.035, r);
  let vein = 1.0 - smoothstep(width, width + 0.03, across);
  // The strands widen until they close the net; meanwhile a wider one opens, for the eye farther away.
  var solid = true;
  if (coarse < 0.98) {
    solid = reefNet(q, cell) < mix(0.16, 1.0, smoothstep(0.2, 0.7, coarse));
  }
  let far = smoothstep(0.35, 0.7, px / FAN_FAR_CELL);
  if (solid && coarse > 0.02 && far < 0.98) {
    solid = reefNet(q, FAN_FAR_CELL) < mix(1.0, 0.22, smoothstep(0.3, 0.7, coarse) * (1.0 - far));
  }
  let color = mix(c1 * mix(0.8, 1.1, 0.5 * w.y + 0.5), c2, 0.35 * vein);
  let grey = vec3f(dot(color, vec3f(0.3, 0.5, 0.2)));
  return ReefTissue(
    mix(color, grey, 0.2 * coarse) * mix(1.0, 0.85, coarse),
    solid || vein > 0.5 || part > 0.5 || t < 0.05,
  );
}

// Which strand of a plume a point is in; they slant toward the tip of their branch.
fn reefStrand(t: f32, part: f32) -> f32 {
  return 150.0 * t - 2.4 * abs(part);
}

// Side strands of uneven length, of which a pixel covers `px`. Farther away fewer and wider ones stand for them, each
// some pixels wide; from afar, a feather with a soft edge.
fn reefPlume(t: f32, part: f32, rnd: f32, c1: vec3f, c2: vec3f, px: f32, dither: f32) -> ReefTissue {
  let a = abs(part);
  let merged = clamp(ceil(log2(2.2 * max(px, 0.01))), 0.0, PLUME_MERGES);
  let k = reefStrand(t, part) * exp2(-merged) + 5.0 * rnd;
  let strand = fract(k) < 0.32 + 0.07 * merged && a < 0.55 + 0.45 * fract(0.618 * floor(k) + rnd);
  let coarse = smoothstep(0.3, 1.0, px);
  let far = smoothstep(0.3, 1.0, px * exp2(-PLUME_MERGES));
  return ReefTissue(
    mix(c1, c2, 0.5 * a) * mix(0.8, 1.1, rnd) * mix(1.0, 0.8, coarse),
    part > 3.0 || a < 0.07 || strand || dither < far * mix(1.0, 0.3, a),
  );
}
