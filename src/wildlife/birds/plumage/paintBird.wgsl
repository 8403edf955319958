struct BirdPaint {
  color: vec3f,
  roughness: f32,
  // How much light thin feathers let through.
  translucency: f32,
}

// Counts the long feathers of a wing or tail. On the hand they sweep out toward the tip, and on a folded wing they
// lie along the body.
fn featherNumber(b: BirdSpot) -> f32 {
  if (b.part == BIRD_TAIL) {
    return 6.0 * b.u;
  }
  if (b.fold > 0.5) {
    return 7.0 * b.v + 3.0 * b.u;
  }
  return 22.0 * (b.u - mix(0.04, 0.55, rise(0.4, 0.9, b.u)) * b.v);
}

// 1 where one feather lies over the next. From afar the seams run together.
fn featherSeam(b: BirdSpot, across: f32, width: f32) -> f32 {
  let seam = rise(0.5 - max(0.1, width), 0.5, across) * fall(0.25, 0.7, width);
  if (b.part == BIRD_TAIL) {
    return seam;
  }
  // Short feathers hide the roots of the long ones; between spread and folded the seams change places.
  return seam * rise(0.3, 0.5, b.v) * abs(2.0 * b.fold - 1.0);
}

// Whether air shows between the outermost feathers of a broad wing.
fn isBetweenFingers(b: BirdSpot) -> bool {
  let across = abs(fract(5.0 * b.v + 8.0 * b.u) - 0.5);
  let inward = min((1.0 - b.u) / 0.16, (1.0 - b.v) / 0.35);
  return b.fold < 0.5 && b.u > 0.78 && across > 0.5 - 0.13 * (1.0 - inward);
}

fn paintFeathers(b: BirdSpot, species: u32) -> vec3f {
  switch species {
    case BIRD_GULL: { return paintGull(b); }
    case BIRD_TERN: { return paintTern(b); }
    case BIRD_PELICAN: { return paintPelican(b); }
    case BIRD_FRIGATE: { return paintFrigate(b); }
    default: { return paintSanderling(b); }
  }
}

fn paintBird(b: BirdSpot, species: u32, eye: vec4f) -> BirdPaint {
  let number = featherNumber(b);
  let across = abs(fract(number) - 0.5);
  let seam = featherSeam(b, across, fwidth(number));
  let isThin = isWing(b) || b.part == BIRD_TAIL;
  var p = BirdPaint(vec3f(0.0), 0.72, select(0.0, 0.18, isThin));
  p.color = paintFeathers(b, species);
  if (isWing(b) && b.fold > 0.0) {
    p.translucency *= 1.0 - b.fold;
    // Of the feathers of the flank, which cover the front edge of a folded wing.
    var flank = b;
    flank.part = BIRD_BODY;
    flank.at = vec3f(0.0);
    flank.normal = vec3f(1.0, 0.0, 0.0);
    let front = max(fall(0.1, 0.35, b.v), fall(0.04, 0.12, b.u) * fall(0.5, 0.9, b.v));
    let hidden = b.fold * front * fall(0.35, 0.55, b.u);
    p.color = mix(p.color, paintFeathers(flank, species), hidden);
  }
  if (species == BIRD_PELICAN) {
    if (isWing(b) && isBetweenFingers(b)) {
      discard;
    }
    p.translucency *= 0.5;
  } else if (species == BIRD_FRIGATE) {
    p.roughness = 0.55;
    p.translucency *= 0.3;
  }
  if (b.part == BIRD_BILL || b.part == BIRD_LEG) {
    p.roughness = 0.4;
  }
  if (b.part < BIRD_BILL && abs(b.at.x) > 0.004) {
    paintEye(b, species, eye, &p);
  }
  // Feathers differ a little, and spread ones darken toward the trailing edge.
  p.color *= 1.0 + 0.06 * b.noise;
  if (isWing(b)) {
    p.color *= mix(1.0, 0.92, rise(0.5, 1.0, b.v) * (1.0 - b.fold));
  }
  if (isThin) {
    p.color *= 1.0 - 0.2 * seam;
  }
  return p;
}

fn paintEye(b: BirdSpot, species: u32, eye: vec4f, p: ptr<function, BirdPaint>) {
  let r = besideBird(b, eye.z, eye.y) / eye.w;
  let iris = fall(0.8, 1.0, r);
  let color = pow(select(vec3f(0.05, 0.03, 0.02), vec3f(0.8, 0.75, 0.55), species == BIRD_PELICAN), DISPLAY);
  (*p).color = mix(mix((*p).color, color, iris), pow(vec3f(0.01), DISPLAY), fall(0.45, 0.6, r));
  (*p).roughness = mix((*p).roughness, 0.15, iris);
}
