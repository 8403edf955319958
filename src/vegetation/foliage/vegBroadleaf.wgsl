// Blades are drawn in their own coordinates: y runs along the midrib from 0 behind the basal lobes to 1 at the
// tip, x across, signed, in half-widths W (metres).

struct VegBroad {
  // Half-width of the outline here.
  w: f32,
  // A hole, a slit or a tear.
  cut: bool,
}

// Numbers the gaps between a monstera's slanted veins; whole numbers lie on a gap.
fn _monsteraGap(y: f32, ax: f32, W: f32, fseed: f32) -> f32 {
  let bladeLength = W / 0.47;
  return ((y - 0.16) * bladeLength - 0.55 * ax * W) / (bladeLength * 0.8 / 5.5) + 0.37 * fseed;
}

// Grown leaves are slit from the margin, and holed further in along the same gaps.
fn _monsteraSlits(y: f32, x: f32, w: f32, age: f32, W: f32, fseed: f32) -> bool {
  let mature = smoothstep(0.28, 0.45, age);
  if (mature <= 0.0 || y <= 0.4 * 0.16 || y >= 0.93) { return false; }
  let gap = _monsteraGap(y, abs(x), W, fseed);
  let k = floor(gap + 0.5);
  let off = abs(gap - k);
  let h = vegHash12(vec2f(k + select(0.0, 50.0, x > 0.0), 19.3 * fseed));
  let r = abs(x) / max(w, 0.05);
  let depth = mix(0.42, 0.75, h) + 0.4 * (1.0 - mature);
  if (r > depth - 0.03 && off < 0.035 + 0.1 * smoothstep(min(depth, 0.999), 1.0, r)) { return true; }
  let along = (r - 0.14) / max(depth - 0.24, 0.05);
  let hole = fract(along * select(1.0, 2.0, h > 0.45));
  let halfWidth = 0.16 * pow(max(sin(3.14159 * hole), 0.0), 0.6) * mature;
  return along > 0.0 && along < 1.0 && off < halfWidth && h > 0.12;
}

fn _monsteraShape(y: f32, x: f32, age: f32, W: f32, fseed: f32, ragged: f32) -> VegBroad {
  let yb = 0.16;
  let ax = abs(x);
  if (y < yb) {
    let q = (yb - y) / yb;
    let w = 0.96 * sqrt(max(1.0 - q * q * q, 0.0)) * ragged;
    return VegBroad(w, ax < 0.3 * (1.0 - y / yb) || _monsteraSlits(y, x, w, age, W, fseed));
  }
  let g = (y - yb) / (1.0 - yb);
  let w = pow(max(sin(3.14159 * min(1.0, 0.4 + 0.6 * g)), 0.0), 0.8) * (1.0 - 0.15 * smoothstep(0.8, 1.0, g))
    * ragged;
  return VegBroad(w, _monsteraSlits(y, x, w, age, W, fseed));
}

fn _elephantShape(y: f32, x: f32, ragged: f32) -> VegBroad {
  let yb = 0.3;
  if (y < yb) {
    let q = (yb - y) / yb;
    let w = 0.98 * sqrt(max(1.0 - pow(max(q, 0.0), 1.6), 0.0));
    return VegBroad(w * ragged, y < 0.1 && abs(x) < 0.2 * (1.0 - y / 0.1));
  }
  let g = (y - yb) / (1.0 - yb);
  return VegBroad(pow(max(sin(3.14159 * min(1.0, 0.5 + 0.5 * g)), 0.0), 0.85) * ragged, false);
}

// Paddles that the wind tears between their side veins.
fn _paddleShape(part: f32, y: f32, x: f32, age: f32, fseed: f32, seed: f32, ragged: f32) -> VegBroad {
  let ax = abs(x);
  let w = sqrt(max(sin(3.14159 * min(1.02 * y, 1.0)), 0.0)) * (1.0 - 0.3 * smoothstep(0.75, 1.0, y)) * ragged;
  let vein = 22.0 * y + 1.2 * ax + 0.3 * sin(31.0 * y + 10.0 * fseed);
  let k = floor(vein);
  let chance = vegHash12(vec2f(k + select(0.0, 40.0, x > 0.0), 7.7 * fseed));
  let reach = vegHash12(vec2f(k + 0.5, 3.3 * fseed + seed));
  let isTorn = chance < select(0.12, 0.2, part == PART_STRELITZIA) + 0.45 * age;
  return VegBroad(w, isTorn && ax / max(w, 0.05) > mix(0.25, 0.8, reach) && abs(vein - k - 0.5) > 0.44);
}

fn vegBroadShape(part: f32, y: f32, x: f32, age: f32, W: f32, fseed: f32, seed: f32) -> VegBroad {
  if (part == PART_BRACT) {
    let w = sin(3.14159 * min(1.0, 0.15 + 0.9 * y)) * (1.0 - 0.4 * smoothstep(0.7, 1.0, y));
    return VegBroad(w, false);
  }
  if (part == PART_BIRD) {
    let w = sin(3.14159 * min(1.0, 0.1 + 0.9 * y)) * (1.0 - 0.5 * smoothstep(0.6, 1.0, y));
    return VegBroad(w, false);
  }
  let ragged = 1.0 - 0.05 * vegNoise(vec2f(38.0 * y + select(0.0, 17.0, x > 0.0), 31.0 * fseed))
    - 0.12 * age * age * vegNoise(vec2f(11.0 * y, 7.0 * fseed + x));
  if (part != PART_MONSTERA && part != PART_ELEPHANT) { return _paddleShape(part, y, x, age, fseed, seed, ragged); }
  var shape: VegBroad;
  if (part == PART_MONSTERA) {
    shape = _monsteraShape(y, x, age, W, fseed, ragged);
  } else {
    shape = _elephantShape(y, x, ragged);
  }
  let eaten = vegNoise(vec2f(26.0 * y + 17.0 * fseed, 11.0 * x + 9.0 * seed));
  shape.cut = shape.cut || eaten > 0.95 - 0.08 * age;
  return shape;
}

fn _bractColor(y: f32, ax: f32, age: f32, tone: f32) -> vec3f {
  let scarlet = mix(mix(BROAD_scarletDark, BROAD_scarlet, tone), BROAD_yellowLip, smoothstep(0.62, 0.9, ax));
  // The top bracts are the youngest.
  return mix(scarlet, BROAD_greenTip, 0.7 * smoothstep(0.8, 1.0, y) * smoothstep(0.6, 1.0, age));
}

// The piece's age tells the tongue from the sepals and from the beak that they rise from.
fn _birdColor(y: f32, ax: f32, age: f32, tone: f32) -> vec3f {
  if (age > 0.75) { return mix(BROAD_tongueDark, BROAD_tongue, tone); }
  if (age > 0.25) { return mix(BROAD_sepal, BROAD_sepalPale, tone); }
  let beak = mix(BROAD_beak, BROAD_beakRed, 0.7 * smoothstep(0.3, 0.9, ax));
  return mix(beak, BROAD_beakTip, 0.4 * smoothstep(0.8, 1.0, y));
}

fn _monsteraColor(y: f32, ax: f32, age: f32, W: f32, fseed: f32, tone: f32, mottle: f32) -> vec3f {
  let young = smoothstep(0.1, 0.35, age);
  var green = mix(BROAD_monsteraYoung, mix(BROAD_monsteraDark, BROAD_monstera, tone), young);
  green = mix(green, BROAD_monsteraOld, smoothstep(0.85, 0.97, age) * (0.6 + 0.4 * mottle));
  let vein = 1.0 - smoothstep(0.0, 0.1, abs(fract(_monsteraGap(y, ax, W, fseed)) - 0.5));
  let color = green * (0.92 + 0.16 * mottle) * (1.0 + select(0.0, 0.12, y >= 0.16) * vein);
  return mix(color, BROAD_monsteraRib, 0.7 * (1.0 - smoothstep(0.0, 0.03, ax * W)));
}

fn _elephantColor(y: f32, ax: f32, age: f32, W: f32, tone: f32, mottle: f32) -> vec3f {
  let green = mix(
    mix(BROAD_elephantDark, BROAD_elephant, tone),
    BROAD_elephantOld,
    smoothstep(0.85, 0.97, age) * (0.6 + 0.4 * mottle),
  );
  // The veins fan out from where the stalk joins.
  let angle = atan2(ax * W, (y - 0.3) * W / 0.4);
  let vein = 0.7 * (1.0 - smoothstep(0.0, 0.1, abs(fract(2.6 * angle) - 0.5) - 0.38));
  let rib = select(0.0, 0.5 * (1.0 - smoothstep(0.0, 0.025, ax * W)), y >= 0.3);
  return mix(green * (0.93 + 0.14 * mottle), BROAD_elephantVein, 0.35 * vein + rib);
}

fn _strelitziaColor(ax: f32, age: f32, W: f32, tone: f32, mottle: f32) -> vec3f {
  let leaf = mix(BROAD_strelitziaDark, BROAD_strelitzia, tone);
  let color = mix(leaf, BROAD_strelitziaOld, smoothstep(0.8, 0.95, age)) * (0.95 + 0.1 * mottle);
  return mix(color, BROAD_strelitziaRib, 0.6 * (1.0 - smoothstep(0.0, 0.015, ax * W)));
}

fn _heliconiaColor(y: f32, ax: f32, age: f32, W: f32, tone: f32, mottle: f32) -> vec3f {
  let leaf = mix(BROAD_heliconiaDark, BROAD_heliconia, tone);
  let ribbed = 0.95 + 0.06 * (0.5 + 0.5 * sin(180.0 * y + 30.0 * ax));
  let color = mix(leaf, BROAD_heliconiaOld, smoothstep(0.8, 0.95, age)) * ribbed * (0.94 + 0.12 * mottle);
  return mix(color, BROAD_heliconiaRib, 0.7 * (1.0 - smoothstep(0.0, 0.02, ax * W)));
}

fn vegBroadAlbedo(
  part: f32,
  y: f32,
  x: f32,
  age: f32,
  W: f32,
  fseed: f32,
  seed: f32,
  iv: f32,
  hGround: f32,
) -> vec3f {
  let ax = abs(x);
  let leafRandom = vegHash12(vec2f(51.3 * fseed, 17.9 * seed));
  let tone = 0.6 * iv + 0.4 * leafRandom;
  let mottle = vegNoise(vec2f(9.0 * y + 13.0 * fseed, 4.0 * x));
  let grain = vegNoise(vec2f(37.0 * y + 3.0 * fseed, 17.0 * x + 5.0 * seed));
  if (part == PART_BRACT) { return _bractColor(y, ax, age, 0.6 * mottle + 0.4 * leafRandom); }
  if (part == PART_BIRD) { return _birdColor(y, ax, age, mottle); }
  var color: vec3f;
  if (part == PART_MONSTERA) {
    color = _monsteraColor(y, ax, age, W, fseed, tone, mottle);
  } else if (part == PART_ELEPHANT) {
    color = _elephantColor(y, ax, age, W, tone, mottle);
  } else if (part == PART_STRELITZIA) {
    color = _strelitziaColor(ax, age, W, tone, mottle);
  } else {
    color = _heliconiaColor(y, ax, age, W, tone, mottle);
  }

  // Dry margins, spots, soil splashed up by the rain, and at last death.
  let dryEdge = smoothstep(0.8, 1.0, ax + 0.25 * grain - 0.1) * (0.25 + 0.9 * age);
  color = mix(color, mix(BROAD_dry, BROAD_dryDark, grain), 0.85 * sat(dryEdge));
  let spot = vegNoise(vec2f(14.0 * y + 9.0 * fseed, 6.0 * x + 3.0 * seed));
  color = mix(color, BROAD_spot, 0.5 * smoothstep(0.86, 0.93, spot) * (0.4 + age));
  color = mix(color, BROAD_soil, 0.5 * (1.0 - smoothstep(0.0, 0.55, hGround)) * smoothstep(0.5, 0.75, grain));
  return mix(color, mix(BROAD_dead, BROAD_deadPale, mottle), smoothstep(0.93, 0.99, age));
}

// a runs around the stalk, f from its foot to the blade, both 0..1.
fn vegBroadStem(part: f32, a: f32, f: f32, seed: f32, age: f32) -> vec3f {
  let mottle = vegNoise(vec2f(6.0 * a, 30.0 * f + 11.0 * seed));
  if (part == PART_MONSTERA) {
    return mix(STALK_monstera, STALK_monsteraPale, mottle) * mix(1.0, 0.8, smoothstep(0.7, 1.0, age));
  }
  if (part == PART_ELEPHANT) { return mix(STALK_elephant, STALK_elephantDark, 0.5 * mottle); }
  if (part == PART_HELICONIA) {
    let blotch = smoothstep(0.6, 0.8, vegNoise(vec2f(3.0 * a, 8.0 * f + 5.0 * seed)));
    return mix(mix(STALK_heliconia, STALK_heliconiaPale, mottle), STALK_heliconiaDark, 0.6 * blotch);
  }
  if (part == PART_BRACT) { return BROAD_scarletDark; }
  return mix(STALK_strelitzia, STALK_strelitziaPale, mottle);
}
