struct VegPlant {
  pos: vec3f,
  // Not normalised.
  normal: vec3f,
  // Metres up the stem, and the stem's direction there.
  trunkY: f32,
  trunkT: vec3f,
}

// How far the top of a stem leans in the wind, in stem heights.
fn _vegStemWind(seed: f32, w: f32, gust: f32, t: f32) -> vec3f {
  let phase = 6.2832 * seed;
  let along = w * w * 0.014 * (0.9 * gust + 0.3) + sin(0.83 * t + phase) * w * 0.0065 * (gust + 0.45);
  let across = sin(0.61 * t + 1.7 * phase) * w * 0.0028;
  return vegWindDir3() * along + vegWindPerp3() * across;
}

// Fronds and leaves swing about the crown's centre and keep their length.
fn _vegSwing(
  offset: vec3f,
  N: vec3f,
  veg: vec4f,
  scale: f32,
  seed: f32,
  w: f32,
  gust: f32,
  t: f32,
) -> vec3f {
  let s = veg.y;
  let flutter = veg.z;
  let phase = veg.w;
  let s2 = s * s;
  let swing = sin(t * (0.5 * phase + 1.3) + 23.0 * phase + 6.2832 * seed) * w * 0.075 * (gust + 0.3);
  let bend = s2 * scale * 4.5 * (w * w * 0.16 * (0.8 * gust + 0.35) + swing);
  let bounce = sin(t * (phase + 2.1) + 41.0 * phase) * s2 * w * scale * 0.1;
  let shiver = sin(t * (5.0 * phase + 11.0) + 60.0 * phase + 9.0 * s) * (0.045 * w + 0.008);
  let storm = sin(23.0 * t + 13.0 * phase + 17.0 * s) * max(w - 1.0, 0.0) * 0.05;
  let push = vegWindDir3() * bend + VEG_UP * (bounce - 0.3 * bend) + N * (flutter * scale * (shiver + storm));
  return normalize(offset + push + vec3f(0.0, 1e-5, 0.0)) * length(offset);
}

// P and N0 are the vertex and its normal as the instance matrix places them, t is the time.
fn vegPlantDeform(
  P: vec3f,
  N0: vec3f,
  iPos: vec4f,
  iDat: vec4f,
  veg: vec4f,
  aMat: vec4f,
  aLobe: vec4f,
  lodRange: vec3f,
  t: f32,
) -> VegPlant {
  let base = iPos.xyz;
  let lean = vec3f(cos(iDat.x), 0.0, sin(iDat.x)) * iDat.y;
  let height = iDat.z;
  let seed = fract(iDat.w);
  let u = veg.x;
  let w = vegWindStrength();
  let gust = vegGustAt(base.xz);
  let wind = _vegStemWind(seed, w, gust, t);

  // Some stems lean straight, others rise from a leaning foot.
  let curve = fract(7.31 * seed);
  let stemOffset = lean * mix(u, u * (2.0 - u), curve) + wind * u * u;
  let stemT = normalize(VEG_UP + lean * mix(1.0, 2.0 * (1.0 - u), curve) + 2.0 * u * wind);

  var plant: VegPlant;
  plant.trunkY = u * height;
  plant.trunkT = stemT;
  if (aMat.x < 0.5) {
    let radial = vec3f(P.x - base.x, 0.0, P.z - base.z);
    plant.pos = base + vec3f(0.0, u * height, 0.0) + stemOffset * height + vegRotUpTo(radial, stemT);
    plant.normal = vegRotUpTo(N0, stemT);
  } else {
    let topT = normalize(VEG_UP + lean * (1.0 - curve) + 2.0 * wind);
    let tilt = normalize(VEG_UP + topT);
    let crown = base + vec3f(0.0, height, 0.0) + (lean + wind) * height;
    plant.normal = vegRotUpTo(N0, tilt);
    plant.pos = crown + _vegSwing(vegRotUpTo(P - base, tilt), plant.normal, veg, iPos.w, seed, w, gust, t);
    // Only some palms keep their dead fronds.
    let isHanging = aMat.x < 1.5 && aMat.y > 0.95;
    if (isHanging && fract(13.7 * seed) > 0.4) { plant.pos = crown; }
  }

  // Several kinds share a geometry: of each instance only its own kind's vertices stay.
  let kind = floor(iDat.w);
  let vertexKind = -aLobe.w - 1.0;
  let isOwn = vertexKind < 0.5 || abs(vertexKind - kind) < 0.5;
  var size = select(0.0, vegLodScale(base, lodRange), isOwn);
  if (kind == FERN_KIND) {
    size *= 1.0 - smoothstep(FERN_FADE_START, FERN_FADE_END, length(vegParams.camPos - base));
  }
  plant.pos = base + (plant.pos - base) * size;
  return plant;
}
