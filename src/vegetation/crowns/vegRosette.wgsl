struct VegRosette {
  // Distance into a blade or stalk, positive inside.
  d: f32,
  bright: f32,
  // The leaf's own random number.
  cell: f32,
}

// One whorl of leaves in each of G by G cells.
fn vegRosette(st: vec2f, G: f32, nLeaves: f32, width: f32, rot: f32) -> VegRosette {
  let cell = floor(st * G);
  let h1 = vegHash12(cell + 17.3 * rot);
  let h2 = vegHash12(1.7 * cell + 31.1 * rot + 5.2);
  let h3 = vegHash12(2.3 * cell + 7.7 * rot + 1.9);
  // Some cells stay empty, and the sky shows through.
  let size = mix(0.62, 1.05, h2) * select(1.0, 0.001, h3 < 0.2);
  let p = (fract(st * G) - 0.5 - 0.34 * vec2f(h1 - 0.5, h3 - 0.5)) * 2.0 / size;
  let r = length(p);

  let sector = (atan2(p.y, p.x) + rot + 6.2832 * h1) * nLeaves / 6.2832;
  let k = floor(sector + 0.5);
  let leaf = vegHash12(vec2f(k, 13.7 * h1));
  let leafLength = mix(0.5, 1.0, fract(7.13 * leaf));
  let curve = 0.9 * (fract(3.31 * leaf) - 0.5);
  let reach = r / leafLength;
  let angle = (sector - k - 0.8 * (leaf - 0.5)) * 6.2832 / nLeaves - 0.35 * curve * reach * reach;
  let x = r * cos(angle) / leafLength;
  let across = abs(r * sin(angle));

  // The first part of a leaf is its stalk; the blade is widest beyond its middle and ends in a short point.
  let blade = clamp((x - 0.18) / 0.82, 0.0, 1.0);
  let outline = pow(max(sin(3.14159 * pow(blade, 0.62)), 0.0), 0.8)
    * (0.75 + 0.25 * (1.0 - smoothstep(0.86, 1.0, blade)));
  let inBlade = select(-1.0, outline * width * leafLength - across, x > 0.16 && x < 1.0);
  let inStalk = select(-1.0, 0.012 - across, x > 0.0 && x < 0.2);
  let vein = (1.0 - smoothstep(0.0, 0.03, across)) * smoothstep(0.05, 0.25, blade)
    * (1.0 - smoothstep(0.7, 1.0, blade));
  let tone = 0.7 * h1 + 0.3 * leaf;
  let bright = (0.88 + 0.22 * tone) * mix(0.82, 1.08, blade) * (1.0 + 0.09 * vein);
  return VegRosette(max(inBlade, inStalk), bright, tone);
}
