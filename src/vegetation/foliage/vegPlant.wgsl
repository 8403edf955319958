// Half-widths of the rachis of a frond and of a fern, metres.
const FROND_RACHIS = 0.026;
const FERN_RACHIS = 0.006;

// What the masks and colours read of a pixel.
struct PlantPixel {
  part: f32,
  // Along the organ and across it; below 0 on stalks, which run from -1 to -0.5.
  s: f32,
  t: f32,
  age: f32,
  // Metres: length of the leaflet here, or half-width of the blade.
  size: f32,
  fseed: f32,
  seed: f32,
  // Tints the whole plant.
  iv: f32,
}

fn _plantPixel(in: FragInput) -> PlantPixel {
  let m = in.vs.vMat;
  let seed = in.vs.vIDat.w;
  // Parts are whole numbers, which interpolation may miss by a little.
  return PlantPixel(round(m.x), in.uv.x, in.uv.y, m.y, m.z, m.w, seed, vegHash12(vec2f(37.1 * seed, 1.7)));
}

// 95 leaflets a side, of uneven length and spacing. `ds` is the pixel's width along the frond.
fn _frondMask(p: PlantPixel, ds: f32) -> bool {
  if (p.t * p.size < FROND_RACHIS) { return true; }
  let x = 95.0 * p.s + 2.2 * (vegNoise(vec2f(7.0 * p.s, 23.0 * p.fseed + 3.0 * p.seed)) - 0.5);
  let k = floor(x);
  let r1 = vegHash12(vec2f(k, 91.7 * p.fseed));
  let r2 = vegHash12(vec2f(1.37 * k + 3.1, 17.3 * p.fseed + 5.0 * p.seed));
  let fx = abs(x - k - 0.5 - 0.35 * (r1 - 0.5));
  let tt = p.t / (mix(0.72, 1.0, r2) * select(1.0, 0.45, r1 < 0.06));
  if (tt >= 1.0 || p.s <= 0.06) { return false; }
  let halfWidth = pow(1.0 - tt, 0.6) * 0.22 * (0.6 + 0.4 * smoothstep(0.0, 0.1, tt));
  let isSplit = r2 > 0.9 && tt > mix(0.35, 0.7, r1) && fx < 0.3 * halfWidth;
  let lost = vegNoise(vec2f(0.21 * k + 17.0 * p.seed, 37.0 * p.fseed)) > 0.83 - 0.2 * p.age && p.s > 0.3;
  // Leaflets thinner than a pixel widen into a ribbon in place of flickering.
  return fx < max(halfWidth, min(57.0 * ds, 0.5)) && !isSplit && !lost;
}

// 26 rounded pinnae a side.
fn _fernMask(p: PlantPixel, ds: f32) -> bool {
  if (p.t * p.size < FERN_RACHIS) { return true; }
  let x = 26.0 * p.s;
  let k = floor(x);
  let tt = p.t / mix(0.8, 1.0, vegHash12(vec2f(k, 31.1 * p.fseed)));
  let halfWidth = 0.34 * sqrt(max(1.0 - tt * tt, 0.0));
  return abs(x - k - 0.5) < max(halfWidth, min(15.6 * ds, 0.5)) && tt < 1.0 && p.s > 0.04;
}

// Strips between a banana leaf's side veins.
fn _bananaStrip(p: PlantPixel) -> f32 {
  return 13.0 * p.s + 0.35 * sin(31.0 * p.s + 10.0 * p.fseed);
}

// Tears start at the margin and run inwards between two veins; dead leaves hang in shreds.
fn _bananaMask(p: PlantPixel) -> bool {
  if (p.s < 0.0) { return true; }
  let x = _bananaStrip(p);
  let k = floor(x);
  let r1 = vegHash12(vec2f(k, 7.7 * p.fseed));
  let r2 = vegHash12(vec2f(k + 0.5, 3.3 * p.fseed + p.seed));
  let dead = select(0.0, 1.0, p.age >= 0.8);
  let isTorn = r1 < mix(0.45 + 0.6 * p.age, 0.95, dead)
    && p.t > mix(0.12, 0.75, r2) * mix(1.0, 0.4, dead)
    && abs(x - k - 0.5) > mix(0.45, 0.37, r2) - 0.12 * dead;
  return !isTorn && p.t < 0.985 - 0.07 * vegNoise(vec2f(60.0 * p.s, 9.0 * p.fseed));
}

fn vegPlantMask(in: FragInput) -> bool {
  let ds = fwidth(in.uv.x);
  if (!vegLodDither(in.vs.vIPos, draw.params.yzw, in.pixel)) { return false; }
  let p = _plantPixel(in);
  if (p.part == PART_FROND) { return _frondMask(p, ds); }
  if (p.part == PART_FERN) { return _fernMask(p, ds); }
  if (p.part == PART_BANANA) { return _bananaMask(p); }
  if (p.part < PART_MONSTERA || p.s < 0.0) { return true; }
  let shape = vegBroadShape(p.part, p.s, p.t, p.age, p.size, p.fseed, p.seed);
  return abs(p.t) < shape.w && !shape.cut;
}

// Young palms hide their bark under green sheaths.
fn _stemColor(p: PlantPixel, y: f32, H: f32) -> vec3f {
  let bark = vegPalmBark(y, p.s, H, p.seed, p.iv).bark;
  if (p.age <= 0.0) { return bark; }
  let fissure = vegNoise(vec2f(46.0 * p.s, 1.1 * y + 50.0 * p.seed));
  let blotch = vegNoise(vec2f(7.0 * p.s, 0.45 * y + 13.0 * p.seed));
  let streak = vegNoise(vec2f(24.0 * p.s, 0.35 * y + 7.0 * p.seed));
  var green = mix(PLANT_sheath, PLANT_sheathPale, 0.7 * streak + 0.3 * fissure);
  green = mix(green, PLANT_sheathBlotch, 0.55 * smoothstep(0.62, 0.82, blotch));
  let dry = smoothstep(0.55, 0.75, streak) * (1.0 - smoothstep(0.3, 1.1, y));
  return mix(bark, mix(green, mix(PLANT_dryStrip, PLANT_dryStripPale, fissure), dry), p.age);
}

fn _frondColor(p: PlantPixel) -> vec3f {
  let a = sat(p.age / 0.55);
  var green = mix(PLANT_frondYoung, PLANT_frond, smoothstep(0.0, 0.35, a));
  green = mix(green, PLANT_frondOld, smoothstep(0.55, 1.0, a));
  green = mix(green, green * vec3f(1.12, 1.02, 0.78), 0.8 * p.iv);
  green = mix(green, green * vec3f(0.86, 0.98, 1.08), 0.5 * (1.0 - p.iv));
  green *= mix(0.82, 1.1, vegHash12(vec2f(51.3 * p.fseed, 17.9 * p.seed)));
  let leaflet = floor(95.0 * p.s);
  let leafletRandom = vegHash12(vec2f(leaflet, 13.1 * p.fseed));
  var color = green * mix(1.08, 0.86, smoothstep(0.2, 1.0, p.t)) * (0.9 + 0.22 * leafletRandom);
  if (vegHash12(vec2f(1.7 * leaflet, 5.3 * p.fseed + p.seed)) >= 0.55 - 0.35 * a) {
    let tip = mix(PLANT_tipDry, PLANT_tipDryDark, leafletRandom);
    color = mix(color, tip, 0.85 * smoothstep(0.72, 0.97, p.t));
  }

  // Hanging fronds are dead, yellowing or still green.
  let hanging = smoothstep(0.8, 0.95, p.age);
  let state = vegHash12(vec2f(7.1 * p.fseed, 29.3 * p.seed));
  var hung = 0.9 * color;
  if (state > 0.62) {
    hung = mix(PLANT_frondDead, PLANT_frondDeadDark, leafletRandom);
  } else if (state > 0.35) {
    hung = mix(PLANT_frondYellow, PLANT_frondYellowPale, leafletRandom);
  }
  if (p.t * p.size >= FROND_RACHIS) { return mix(color, hung, hanging); }
  return mix(mix(PLANT_rachis, PLANT_rachisOld, a), PLANT_rachisDead, select(0.0, hanging, state >= 0.62));
}

fn _fernColor(p: PlantPixel) -> vec3f {
  let x = 26.0 * p.s;
  let pinna = vegHash12(vec2f(floor(x), p.fseed));
  let green = mix(PLANT_fern, PLANT_fernPale, 0.6 * smoothstep(0.1, 1.0, p.s) + 0.4 * p.iv) * mix(0.85, 1.1, pinna);
  // Every pinna is folded along its vein, and little light reaches the heart of the plant.
  let fold = mix(0.78, 1.0, smoothstep(-0.04, 0.04, fract(x) - 0.5));
  return green * fold * mix(0.7, 1.0, sat(2.0 * p.t)) * mix(0.35, 1.0, smoothstep(0.0, 0.5, p.s));
}

fn _bananaStemColor(p: PlantPixel) -> vec3f {
  let f = 2.0 * (p.s + 1.0);
  let a = p.t;
  let streak = vegNoise(vec2f(26.0 * a, 3.0 * f + 7.0 * p.fseed));
  let blotch = vegNoise(vec2f(9.0 * a, 6.0 * f + 13.0 * p.fseed));
  var green = mix(PLANT_bananaStem, PLANT_bananaStemPale, 0.7 * streak + 0.3 * p.iv);
  green = mix(green, PLANT_bananaStemBlotch, 0.6 * smoothstep(0.6, 0.8, blotch));
  let dry = smoothstep(0.45, 0.7, vegNoise(vec2f(14.0 * a + 3.0, 2.5 * f + 19.0 * p.fseed)))
    * (1.0 - smoothstep(0.2, 0.8, f));
  return mix(green, mix(PLANT_bananaSheath, PLANT_bananaSheathPale, streak), 0.9 * dry);
}

fn _bananaLeafColor(p: PlantPixel) -> vec3f {
  let leafRandom = vegHash12(vec2f(23.1 * p.fseed, 3.7 * p.seed));
  var leaf = mix(PLANT_banana, PLANT_bananaPale, 0.55 * p.iv + 0.45 * leafRandom);
  leaf = mix(leaf, PLANT_bananaOld, 0.55 * smoothstep(0.35, 0.6, p.age));
  let mottle = vegNoise(vec2f(11.0 * p.s + 3.0 * p.fseed, 4.0 * p.t));
  var color = leaf * (0.94 + 0.07 * (0.5 + 0.5 * sin(260.0 * p.s))) * (0.93 + 0.14 * mottle);
  color = mix(color, PLANT_bananaRib, 0.75 * (1.0 - smoothstep(0.0, 0.05, p.t)));

  let strip = abs(fract(_bananaStrip(p)) - 0.5);
  let stripEdge = smoothstep(0.36, 0.47, strip) * smoothstep(0.4, 0.8, p.t) * (0.3 + p.age);
  let margin = p.t + 0.3 * (vegNoise(vec2f(25.0 * p.s, 4.0 * p.fseed)) - 0.5);
  let dryEdge = smoothstep(0.72, 1.0, margin) * (0.45 + 0.8 * p.age);
  let dry = mix(PLANT_bananaDry, PLANT_bananaDryPale, mottle);
  color = mix(color, dry, 0.85 * sat(max(dryEdge, 0.6 * stripEdge)));
  let deadNoise = vegNoise(vec2f(18.0 * p.s, 3.0 * p.t + 5.0 * p.fseed));
  return mix(color, mix(PLANT_bananaDead, PLANT_bananaDeadPale, deadNoise), smoothstep(0.85, 0.95, p.age));
}

fn _coconutColor(ripeness: f32) -> vec3f {
  let husk = mix(PLANT_coconutGreen, PLANT_coconutYellow, smoothstep(0.3, 0.7, ripeness));
  return mix(husk, PLANT_coconutBrown, smoothstep(0.82, 0.95, ripeness));
}

// As pure as they look against the sky, leaves would glare between the forest's dark trees.
fn _subdued(green: vec3f) -> vec3f {
  return mix(vec3f(luminance(green)), green, 0.84);
}

fn vegPlantAlbedo(in: FragInput) -> vec3f {
  let p = _plantPixel(in);
  if (p.part == PART_STEM) { return _stemColor(p, in.vs.vTrunkY, in.vs.vIDat.z); }
  if (p.part == PART_FROND) { return _subdued(_frondColor(p)); }
  if (p.part == PART_FERN) { return _subdued(_fernColor(p)); }
  if (p.part == PART_COCONUT) { return _coconutColor(p.age); }
  if (p.part == PART_BANANA) {
    if (p.s < 0.0) { return _bananaStemColor(p); }
    return _subdued(_bananaLeafColor(p));
  }
  if (p.s < 0.0) { return vegBroadStem(p.part, p.t, 2.0 * (p.s + 1.0), p.fseed, p.age); }
  let above = in.P.y - in.vs.vIPos.y;
  return vegBroadAlbedo(p.part, p.s, p.t, p.age, p.size, p.fseed, p.seed, p.iv, above);
}
