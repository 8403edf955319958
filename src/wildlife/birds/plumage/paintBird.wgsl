struct BirdPaint {
  color: vec3f,
  roughness: f32,
  // How much light thin feathers let through.
  translucency: f32,
}

fn paintBird(b: BirdSpot, species: u32, eye: vec4f) -> BirdPaint {
  let isThin = isWing(b) || b.part == BIRD_TAIL;
  var p = BirdPaint(vec3f(0.0), 0.72, select(0.0, 0.35, isThin));
  switch species {
    case BIRD_GULL: { p.color = paintGull(b); }
    case BIRD_TERN: { p.color = paintTern(b); }
    case BIRD_PELICAN: {
      p.color = paintPelican(b);
      p.translucency *= 0.5;
    }
    case BIRD_FRIGATE: {
      p.color = paintFrigate(b);
      p.roughness = 0.55;
      p.translucency *= 0.3;
    }
    default: { p.color = paintSanderling(b); }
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
  return p;
}

fn paintEye(b: BirdSpot, species: u32, eye: vec4f, p: ptr<function, BirdPaint>) {
  let r = besideBird(b, eye.z, eye.y) / eye.w;
  let iris = fall(0.8, 1.0, r);
  let color = pow(select(vec3f(0.05, 0.03, 0.02), vec3f(0.8, 0.75, 0.55), species == BIRD_PELICAN), DISPLAY);
  (*p).color = mix(mix((*p).color, color, iris), pow(vec3f(0.01), DISPLAY), fall(0.45, 0.6, r));
  (*p).roughness = mix((*p).roughness, 0.15, iris);
}
