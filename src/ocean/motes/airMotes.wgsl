// Dust, pollen, salt, seed tufts and gnats in the air before the eye. The box that they fill goes with the eye;
// who leaves it on one side returns on the other.

// The first instances are gnats, in swarms of so many; then come the seed tufts, and dust for the rest.
const AIR_SWARM = 12u;
const AIR_GNATS = 48u;
const AIR_SEEDS = 96u;
// Specks are drawn brighter than they are: on a screen real ones would vanish.
const AIR_COVERAGE = 28.0;

struct AirMote {
  P: vec3f,
  velocity: vec3f,
  // Toward the eye.
  V: vec3f,
  // Half the side of its quad.
  size: f32,
  // Alpha is the opacity in the middle.
  color: vec4f,
}

struct AirPath {
  offset: vec3f,
  velocity: vec3f,
}

// Two slow swings for each axis, on top of the wind.
fn airSwirl(own: vec3f, phase: vec3f, isSeed: bool) -> AirPath {
  let slow = 0.5 * own + 0.35;
  let quick = 1.4 * own.zxy + 1.5;
  let wide = vec3f(0.45, 0.22, 0.45) * select(1.0, 1.6, isSeed);
  let small = vec3f(0.07, 0.05, 0.07);
  let a = slow * frame.time + phase;
  let b = quick * frame.time + phase.zxy;
  let wind = frame.windSpeed * AIR_WIND_SHARE * vec3f(frame.windDir.x, 0.0, frame.windDir.y);
  return AirPath(wide * sin(a) + small * sin(b), wide * slow * cos(a) + small * quick * cos(b) + wind);
}

// A gnat darts about its place in the swarm.
fn airGnatPath(place: vec3f, own: vec3f, phase: vec3f, vigour: f32) -> AirPath {
  let slow = 2.2 * own + 1.8;
  let quick = 1.7 * slow.zxy;
  let wide = vec3f(0.3, 0.2, 0.3) * (0.6 * vigour + 0.6);
  let a = slow * frame.time + phase;
  let b = quick * frame.time + phase.yzx;
  let home = (place - 0.5) * vec3f(0.9, 0.6, 0.9);
  return AirPath(
    home + wide * (sin(a) + 0.45 * sin(b)),
    wide * (slow * cos(a) + 0.45 * quick * cos(b)),
  );
}

// Share of the particles of a kind that there are over ground of this height above the sea.
fn airDensity(instance: u32, xz: vec2f, height: f32) -> f32 {
  let land = smoothstep(0.3, 1.5, height);
  if (instance < AIR_GNATS) {
    // Swarms stand over higher ground, in one place out of three.
    let place = hash33(vec3f(floor(xz / AIR_BOX), f32(instance / AIR_SWARM))).x;
    return select(0.0, smoothstep(1.5, 4.0, height) * (1.0 - frame.night), place < 0.3);
  }
  let day = 1.0 - 0.75 * frame.night;
  if (instance < AIR_SEEDS) {
    return land * day;
  }
  return max(max(0.85 * land, smoothstep(-7.0, -2.0, height)), 0.06) * day;
}

// The key light that reaches the particle.
fn airSunlight(P: vec3f) -> vec3f {
  var lit = airShade(P);
  if (shadowParams.enabled > 0.5) {
    lit *= sunShadowCascadeHard(P, 0);
  }
  return frame.sunColor * lit;
}

// Small things shine when the sun is behind them. cosT is 1 where one looks into it; salt is 1 over the sea.
fn airLight(instance: u32, P: vec3f, cosT: f32, salt: f32) -> vec3f {
  let sun = airSunlight(P);
  let sky = frame.skyIrradiance;
  if (instance < AIR_GNATS) {
    return 0.12 * sun * waterPhaseHG(cosT, 0.9) + 0.02 * sky;
  }
  if (instance < AIR_SEEDS) {
    return sun * (0.8 * waterPhaseHG(cosT, 0.55) + 0.05) + 0.35 * sky;
  }
  let glare = waterPhaseHG(cosT, 0.93);
  let dust = 0.22 * glare + 0.43 * waterPhaseHG(cosT, 0.7) + 0.35 * waterPhaseHG(cosT, 0.15);
  let spray = 0.35 * glare + 0.5 * waterPhaseHG(cosT, 0.75) + 0.15 * waterPhaseHG(cosT, 0.2);
  return mix(vec3f(0.95, 0.85, 0.66), vec3f(1.0), salt) * (sun * mix(dust, spray, salt) + 0.2 * sky);
}

// Metres.
fn airRadius(instance: u32, own: vec3f, salt: f32) -> f32 {
  if (instance < AIR_GNATS) {
    return mix(0.0008, 0.0011, own.x);
  }
  if (instance < AIR_SEEDS) {
    return mix(0.0025, 0.0045, own.x);
  }
  let flake = select(1.0, 2.2, own.y > 0.96);
  return mix(0.00015, 0.0005, own.x * own.x) * mix(1.0, 0.6, salt) * flake;
}

fn airMote(instance: u32) -> AirMote {
  let isGnat = instance < AIR_GNATS;
  let isSeed = !isGnat && instance < AIR_SEEDS;
  let h = hash33(vec3f(f32(instance), 1.0, 0.0));
  let own = hash33(vec3f(f32(instance), 2.0, 0.0));
  let third = hash33(vec3f(f32(instance), 3.0, 0.0));
  let swarm = hash33(vec3f(f32(instance / AIR_SWARM), 4.0, 0.0));
  let eye = frame.cameraPos;

  // Gnats keep their place, the others go with the wind.
  let home = select(h.xz + air.drift / AIR_BOX, swarm.xz, isGnat);
  let beside = (fract(home - eye.xz / AIR_BOX) - 0.5) * AIR_BOX;
  let xz = eye.xz + beside;
  let groundY = airGround(xz);
  let height = groundY - frame.seaLevel;
  let salt = 1.0 - smoothstep(-0.5, 0.8, height);

  var path: AirPath;
  var up = 6.5 * pow(h.y, 1.8) + 0.2;
  if (isGnat) {
    path = airGnatPath(h, own, TWO_PI * third, third.x);
    up = 1.4 * swarm.y + 0.8;
  } else {
    path = airSwirl(own, TWO_PI * third, isSeed);
    up = select(up, 2.5 * h.y + 0.3, isSeed);
  }
  let floorY = max(groundY, frame.seaLevel + 0.25);
  let P = vec3f(xz.x, floorY + up, xz.y) + path.offset;

  var mote: AirMote;
  mote.P = P;
  mote.velocity = path.velocity;
  let dist = max(distance(eye, P), 0.05);
  mote.V = (eye - P) / dist;
  // A quad of less than some pixels would flicker: far specks are larger and fainter instead.
  let radius = airRadius(instance, own, salt);
  let pixel = 2.0 * dist / (frame.proj[1][1] * frame.resolution.y);
  mote.size = max(radius, 1.2 * pixel);

  let threshold = select(third.y, 0.5, isGnat);
  let aside = abs(P.xz - eye.xz);
  let half = 0.5 * AIR_BOX;
  let fade = (1.0 - smoothstep(0.72 * half, half, max(aside.x, aside.y)))
    * (1.0 - smoothstep(0.6 * half, half, dist))
    * smoothstep(0.12, 0.5, dist)
    * smoothstep(0.25, 0.9, P.y - frame.seaLevel);
  let opacity = min(AIR_COVERAGE * pow2(radius / mote.size), 1.0)
    * sat(8.0 * (airDensity(instance, xz, height) - threshold))
    * fade * air.intensity;
  if (opacity > 2e-4) {
    mote.color = vec4f(airLight(instance, P, -dot(mote.V, frame.sunDir), salt), opacity);
  }
  return mote;
}

// Premultiplied, for a pixel of the quad between -1 and 1.
fn airMoteColor(color: vec4f, corner: vec2f) -> vec4f {
  let soft = exp(-3.5 * dot(corner, corner));
  let alpha = min(color.a * soft / 0.65, 1.0);
  if (soft < 0.35 || alpha < 0.003) {
    discard;
  }
  return vec4f(color.rgb * alpha, alpha);
}
