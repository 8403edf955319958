// What tells the species apart, on bodies and fins. Individuals of some wear one of two dresses, by their seed.
fn paintMarkings(f: FishSpot, back: f32, belly: f32, p: ptr<function, FishPaint>) {
  let c = (*p).color;
  switch f.model {
    case FISH_silverside: { markSilverside(f, p); }
    case FISH_chromis: { (*p).color = markChromis(f, c); }
    case FISH_grunt: { (*p).color = markGrunt(f, belly, c); }
    case FISH_yellowtail: { (*p).color = markYellowtail(f, back, c); }
    case FISH_tang: { (*p).color = markTang(f, c); }
    case FISH_sergeant: { (*p).color = markSergeant(f, belly, c); }
    case FISH_wrasse: { (*p).color = markWrasse(f, c); }
    case FISH_parrot: { (*p).color = markParrot(f, c); }
    case FISH_angel: { (*p).color = markAngel(f, c); }
    case FISH_barracuda: { (*p).color = markBarracuda(f, c); }
    case FISH_redSnapper: {
      let rows = smoothstep(0.6, 0.95, sin(210.0 * f.at.y + 120.0 * f.at.z));
      (*p).color = c * (1.0 - 0.15 * rows * max(f.scaleFade, 0.3) * f.isBody);
    }
    case FISH_grouper: { (*p).color = markGrouper(f, belly, c); }
    case FISH_tuna: { (*p).color = markTuna(f, c); }
    case FISH_mahi: { (*p).color = markMahi(f, belly, c); }
    case FISH_mullet: {
      let rows = smoothstep(0.7, 0.95, sin(280.0 * f.t)) * smoothstep(-0.1, 0.3, f.w);
      (*p).color = c * (1.0 - 0.25 * rows * f.isBody);
    }
    case FISH_needlefish: {
      let stripe = fishBand(f.w, 0.0, 0.06, f.pixelW + 0.05) * f.isBody;
      let beak = smoothstep(0.32, 0.36, f.at.z) * f.isBody;
      (*p).color = mix(mix(c, vec3f(0.12, 0.25, 0.45), 0.6 * stripe), vec3f(0.12, 0.16, 0.16), 0.7 * beak);
    }
    case FISH_jack: { (*p).color = markJack(f, c); }
    case FISH_tarpon: {
      (*p).color = c * (1.0 - 0.35 * smoothstep(0.8, 0.97, f.scale) * f.scaleFade * f.isBody);
    }
    default: {}
  }
}

fn markSilverside(f: FishSpot, p: ptr<function, FishPaint>) {
  let band = fishBand(f.w, 0.02, 0.1, f.pixelW + 0.05) * f.isBody;
  let line = fishBand(f.w, 0.14, 0.015, f.pixelW + 0.02) * f.isBody;
  (*p).color = mix(mix((*p).color, vec3f(0.78, 0.82, 0.84), 0.8 * band), vec3f(0.12, 0.2, 0.2), 0.6 * line);
  (*p).metalness += 0.25 * band;
}

fn markChromis(f: FishSpot, c: vec3f) -> vec3f {
  let lobes = smoothstep(5.5, 7.5, abs(f.w - 8.0)) * f32(f.part == FISH_CAUDAL);
  let line = fishBand(f.at.y - 0.35 * (f.at.z - f.eye.x), f.eye.y + 0.015, 0.004, 0.003)
    * smoothstep(f.eye.x - 0.02, f.eye.x + 0.05, f.at.z) * f.isBody;
  return mix(mix(c, vec3f(0.01, 0.015, 0.03), lobes), vec3f(0.3, 0.6, 0.95), 0.7 * line);
}

fn markGrunt(f: FishSpot, belly: f32, c: vec3f) -> vec3f {
  let isBlue = fract(3.7 * f.seed) < 0.4;
  let slope = select(0.45 * (1.0 - smoothstep(0.35, 0.45, f.w)), 0.0, isBlue);
  let wave = sin((f.at.y - slope * f.at.z) * select(150.0, 190.0, isBlue));
  let stripe = smoothstep(0.45, 0.8, wave) * f.isBody * (1.0 - 0.7 * belly);
  let color = select(vec3f(0.52, 0.6, 0.7), vec3f(0.12, 0.26, 0.55), isBlue);
  return mix(c, color, stripe * select(0.7, 0.9, isBlue));
}

fn markYellowtail(f: FishSpot, back: f32, c: vec3f) -> vec3f {
  if (f.part == FISH_CAUDAL) {
    return vec3f(0.86, 0.66, 0.06);
  }
  let width = mix(0.006, 0.035, 1.0 - smoothstep(-0.25, 0.1, f.at.z));
  let stripe = fishBand(f.at.y - 0.004, 0.0, width, 0.004);
  let q = 70.0 * f.at.zy;
  let cell = floor(q);
  let jitter = 0.5 * (vec2f(cellHash(cell + 3.1), cellHash(cell + 7.7)) - 0.5);
  let radius = 0.1 + 0.14 * cellHash(cell + 1.3);
  let spot = (1.0 - smoothstep(radius, radius + 0.12, length(fract(q) - 0.5 - jitter)))
    * step(0.4, cellHash(cell + f.seed)) * back;
  return mix(c, vec3f(0.85, 0.62, 0.05), max(stripe, 0.8 * spot) * f.isBody);
}

fn markTang(f: FishSpot, c: vec3f) -> vec3f {
  if (f.isBody == 0.0) {
    return mix(c, f.edge, smoothstep(0.8, 1.0, f.t));
  }
  let lines = smoothstep(0.75, 0.95, sin(170.0 * f.at.y + 30.0 * f.at.z + 3.0 * f.noiseA));
  // The blade at the root of the tail that gives surgeonfish their name.
  let blade = 1.0 - smoothstep(0.01, 0.02, length(vec2f(f.at.z + 0.27, 1.5 * f.at.y)));
  return mix(c * (1.0 - 0.3 * lines), vec3f(0.85, 0.8, 0.55), blade);
}

fn markSergeant(f: FishSpot, belly: f32, c: vec3f) -> vec3f {
  let z = f.at.z;
  let five = smoothstep(0.45, 0.7, sin(52.0 * (z - 0.215) + 1.57))
    * smoothstep(-0.29, -0.24, z) * (1.0 - smoothstep(0.225, 0.26, z));
  let bars = max(five, 0.4 * fishBand(z, -0.33, 0.012, 0.01)) * (1.0 - 0.8 * belly);
  let spot = 1.0 - smoothstep(0.012, 0.02, length(vec2f(z - f.gill + 0.03, f.at.y + 0.005)));
  let barred = mix(c, vec3f(0.02, 0.02, 0.03), bars * mix(0.4, 0.92, f.isBody));
  return mix(barred, vec3f(0.03, 0.035, 0.05), 0.8 * spot * f.isBody);
}

fn markWrasse(f: FishSpot, c: vec3f) -> vec3f {
  let z = f.at.z;
  if (fract(7.1 * f.seed) >= 0.15) {
    let stripe = fishBand(f.w, 0.05, 0.1, f.pixelW + 0.04) * (1.0 - smoothstep(0.1, 0.25, z));
    return mix(c, vec3f(0.04, 0.04, 0.03), 0.9 * stripe * f.isBody);
  }
  // A male: green, with a blue head and a black collar.
  let dress = mix(vec3f(0.1, 0.42, 0.28), vec3f(0.05, 0.14, 0.62), smoothstep(0.12, 0.17, z));
  return mix(dress, vec3f(0.02), fishBand(z, 0.13, 0.012, 0.006) * f.isBody);
}

fn markParrot(f: FishSpot, c: vec3f) -> vec3f {
  let isQueen = fract(4.3 * f.seed) < 0.4;
  let base = select(vec3f(0.1, 0.42, 0.26), vec3f(0.06, 0.34, 0.42), isQueen);
  let shade = smoothstep(0.3, 0.9, f.scale) * f.scales;
  let mark = fishBand(f.at.y - 0.4 * (f.at.z - 0.3), -0.03, 0.008, 0.008) * smoothstep(0.18, 0.35, f.at.z);
  let spot = 1.0 - smoothstep(0.01, 0.02, length(vec2f(f.at.z - f.gill - 0.02, f.at.y - 0.05)));
  var color = mix(c, base * mix(0.8, 1.1, shade), 0.75 * f.isBody);
  color = mix(color, select(vec3f(0.85, 0.45, 0.32), vec3f(0.75, 0.42, 0.28), isQueen), mark * f.isBody);
  return mix(color, vec3f(0.88, 0.72, 0.12), select(spot, 0.0, isQueen) * f.isBody);
}

fn markAngel(f: FishSpot, c: vec3f) -> vec3f {
  let rims = smoothstep(0.72, 0.95, f.scale) * max(f.scaleFade, 0.35);
  let face = smoothstep(0.4, 0.43, f.at.z);
  let e = length(f.at.zy - f.eye.xy) / f.eye.z;
  let ring = smoothstep(1.05, 1.2, e) * (1.0 - smoothstep(1.45, 1.65, e));
  var color = mix(c, vec3f(0.62, 0.48, 0.06), 0.6 * rims * f.isBody);
  color = mix(color, vec3f(0.55, 0.45, 0.2), 0.6 * face * f.isBody);
  return mix(color, vec3f(0.7, 0.52, 0.06), 0.85 * ring * f.isBody);
}

fn markBarracuda(f: FishSpot, c: vec3f) -> vec3f {
  if (f.part == FISH_CAUDAL) {
    return mix(c, vec3f(0.75, 0.78, 0.8), smoothstep(0.85, 1.0, f.t) * smoothstep(5.0, 7.0, abs(f.w - 8.0)));
  }
  let bars = smoothstep(0.35, 0.8, sin(58.0 * f.at.z + 1.5 * f.w + f.noiseA)) * smoothstep(0.2, 0.55, f.w);
  let blotches = smoothstep(0.6, 0.78, f.noiseB)
    * (1.0 - smoothstep(-0.25, 0.1, f.at.z)) * (1.0 - smoothstep(-0.3, 0.2, f.w));
  return mix(c * (1.0 - 0.45 * bars * f.isBody), vec3f(0.03, 0.03, 0.035), 0.9 * blotches * f.isBody);
}

fn markGrouper(f: FishSpot, belly: f32, c: vec3f) -> vec3f {
  let z = f.at.z;
  let back = 0.5 - z;
  let bars = smoothstep(0.2, 0.6, sin(34.0 * (back + 0.03 * (f.noiseB - 0.5)) - 1.2))
    * smoothstep(0.3, 0.38, back) * (1.0 - smoothstep(0.78, 0.86, back)) * (1.0 - 0.85 * belly);
  let eyeStripe = fishBand(f.at.y - f.eye.y - 0.25 * (z - f.eye.x), 0.0, 0.008, 0.006)
    * smoothstep(f.eye.x - 0.08, f.eye.x, z) * (1.0 - smoothstep(0.45, 0.5, z));
  let saddle = smoothstep(0.4, 0.7, f.w) * fishBand(back, 0.8, 0.025, 0.01);
  let spots = smoothstep(0.72, 0.85, fishVnoise(160.0 * f.at.zy + 3.0 * f.seed))
    * smoothstep(f.eye.x - 0.12, f.eye.x, z);
  let dark = max(max(0.85 * bars, 0.85 * eyeStripe), max(saddle, 0.7 * spots));
  let flecks = smoothstep(0.86, 0.93, fishVnoise(150.0 * f.at.zy + 9.0));
  return mix(mix(c, vec3f(0.13, 0.085, 0.05), dark * f.isBody), vec3f(0.85, 0.8, 0.72), 0.2 * flecks * f.isBody);
}

fn markTuna(f: FishSpot, c: vec3f) -> vec3f {
  if (f.part == FISH_FINLET) {
    return mix(c, vec3f(0.55, 0.48, 0.16), 0.85);
  }
  let z = f.at.z;
  let bronze = fishBand(f.w, 0.28, 0.05, f.pixelW + 0.06) * (1.0 - smoothstep(0.2, 0.3, z));
  let bars = smoothstep(0.6, 0.9, sin(95.0 * z)) * (1.0 - smoothstep(-0.3, 0.0, f.w))
    * (1.0 - smoothstep(0.1, 0.2, z));
  var color = mix(c, vec3f(0.42, 0.34, 0.14), 0.6 * bronze * f.isBody);
  color = mix(color, f.back, smoothstep(0.28, 0.4, f.w) * f.isBody);
  return mix(color, vec3f(0.85, 0.88, 0.9), 0.35 * bars * f.isBody);
}

fn markMahi(f: FishSpot, belly: f32, c: vec3f) -> vec3f {
  let q = 55.0 * f.at.zy;
  let cell = floor(q);
  let jitter = vec2f(cellHash(cell + 3.1), cellHash(cell + 7.7)) - 0.5;
  let radius = mix(0.1, 0.24, cellHash(cell + 1.3));
  let away = length((fract(q) - 0.5 - 0.55 * jitter) * vec2f(1.0, 1.25));
  let spot = (1.0 - smoothstep(radius, radius + 0.1, away))
    * step(0.45, cellHash(cell + 7.0 * f.seed)) * (1.0 - belly);
  let spotted = mix(c, vec3f(0.08, 0.22, 0.5), 0.75 * spot * f.isBody);
  return mix(spotted, vec3f(0.2, 0.5, 0.3), 0.35 * smoothstep(0.0, 0.5, f.w) * f.isBody);
}

fn markJack(f: FishSpot, c: vec3f) -> vec3f {
  if (f.part == FISH_CAUDAL) {
    // Rays count from the lowest.
    let lobe = (1.0 - smoothstep(5.5, 7.5, f.w)) * smoothstep(0.1, 0.3, f.t);
    return mix(c, vec3f(0.02, 0.03, 0.05), 0.8 * lobe);
  }
  let behind = (1.0 - smoothstep(0.05, 0.2, f.at.z)) * f.isBody;
  let blue = mix(c, vec3f(0.15, 0.45, 0.9), 0.5 * fishBand(f.w, 0.68, 0.05, f.pixelW + 0.05) * behind);
  return mix(blue, vec3f(0.02, 0.03, 0.05), 0.85 * fishBand(f.w, 0.82, 0.06, f.pixelW + 0.05) * behind);
}
