// Flames and embers of a small wood fire. Places are in metres from the middle of the sand below it.

const FLAME_STEPS = 24;
const FLAME_FAINTEST = 0.004;
const TONGUES = 5;
// Foot, height and radius.
const TONGUE = array<vec4f, TONGUES>(
  vec4f(0.01, 0.0, 0.92, 0.115),
  vec4f(0.15, 0.03, 0.62, 0.085),
  vec4f(-0.08, 0.14, 0.74, 0.09),
  vec4f(-0.13, -0.08, 0.55, 0.08),
  vec4f(0.06, -0.15, 0.68, 0.08),
);

// Eddies carry the flames aside as they rise, the more the higher: each is smaller than the last.
fn flameEddies(p: vec3f) -> vec2f {
  let risen = p.y - FLAME_RISE * frame.time;
  let room = sat(0.35 + 1.6 * p.y);
  var at = p.xz;
  var scale = 10.0;
  for (var i = 0; i < 4; i++) {
    let k = f32(i);
    let turn = (k + 1.0) * frame.time;
    let swing = vec2f(
      sin(scale * (risen + 0.6 * at.y) + 1.7 * k + 0.5 * turn),
      sin(scale * (0.9 * risen - 0.7 * at.x) + 2.9 * k + 1.3 - 0.4 * turn),
    );
    at += swing * (select(0.6, 0.36, i == 0) * room / scale);
    scale *= 1.8;
  }
  return at;
}

fn flameHeights() -> array<f32, TONGUES> {
  var heights: array<f32, TONGUES>;
  for (var i = 0; i < TONGUES; i++) {
    let k = f32(i);
    let waver = 0.22 * sin((5.1 + 1.3 * k) * frame.time + 2.2 * k) + 0.1 * sin((11.3 - k) * frame.time + k);
    heights[i] = TONGUE[i].z * mat.vigour * (0.96 + waver);
  }
  return heights;
}

// How much burns at p, and whether a flame may soon be there or has just left.
fn flameAt(p: vec3f, heights: array<f32, TONGUES>) -> vec2f {
  let at = flameEddies(p);
  var flame = vec2f(0.0);
  for (var i = 0; i < TONGUES; i++) {
    let tongue = TONGUE[i];
    let up = p.y / heights[i];
    if (up > 1.15) {
      continue;
    }
    let rest = max(1.0 - up, 0.0);
    let aside = length(at - tongue.xy * (1.1 - 0.35 * up));
    let radius = 1.25 * tongue.w * pow(rest, 0.65) * sqrt(sat(0.35 + 3.0 * up));
    let inside = sat(1.0 - pow2(aside / max(radius, 0.001)));
    // The gas burns where it meets the air: the middle is darker.
    flame.x += inside * (1.0 - 0.7 * inside) * (1.0 - 0.8 * up * up);
    flame.y = max(flame.y, step(aside, radius + 0.02));
  }
  // It is drawn out into fibres.
  let fibres = 0.8 + 0.6 * sin(93.0 * at.x + 9.0 * p.y) * sin(87.0 * at.y - 7.0 * p.y);
  return flame * vec2f(fibres * sat(12.0 * p.y), 1.0);
}

// Coals and charred wood at p glow where the air reaches them, now here, now there.
fn emberLight(p: vec3f) -> vec3f {
  let bed = (1.0 - smoothstep(0.08, 0.25, length(p.xz))) * (1.0 - smoothstep(0.08, 0.24, p.y));
  if (bed <= 0.0) {
    return vec3f(0.0);
  }
  let ash = perlin3(38.0 * p) + 0.5 * perlin3(90.0 * p);
  let draught = perlin3(vec3f(9.0 * p.xz, 0.7 * frame.time));
  let heat = bed * sat(0.55 + 0.9 * ash + 0.5 * draught);
  return vec3f(3.2, 0.9 * heat, 0.12 * heat * heat) * heat * heat;
}

// Premultiplied light of the fire on the way to the eye. `entry` is the place P where the ray enters the box.
fn fireColor(entry: vec3f, P: vec3f, V: vec3f, pixel: vec2f) -> vec4f {
  let depth = textureLoad(flameSceneDepth, vec2u(pixel), 0);
  let solid = worldFromDepth(pixel * frame.invResolution, max(depth, 1e-6));
  let toSolid = dot(P - solid, V);
  let walls = (select(FLAME_BOX_MIN, FLAME_BOX_MAX, V < vec3f(0.0)) - entry) / -V;
  let way = min(toSolid, min(walls.x, min(walls.y, walls.z)));

  let noise = interleavedGradientNoise(pixel + f32(frame.frameIndex % 64u) * 5.588238);
  let heights = flameHeights();
  let stride = way / f32(FLAME_STEPS);
  var flame = vec2f(0.0);
  for (var i = 0; i < FLAME_STEPS; i++) {
    flame += flameAt(entry - V * (stride * (f32(i) + noise)), heights);
  }
  let deep = flame.x * stride / 0.09;
  let clear = exp(-1.5 * deep);
  // Thin flames are orange, deep ones yellow.
  let flames = vec3f(3.2 * deep, 0.85 * pow(deep, 1.45), 0.1 * deep * deep);
  let embers = clear * emberLight(entry - V * toSolid);
  if (flame.y == 0.0 && all(embers <= vec3f(0.0))) {
    discard;
  }
  return vec4f(flames + embers, max(1.0 - clear, FLAME_FAINTEST));
}

// Tongues come and go faster than frames can be added up. Around them something always seems to move a little: the
// past then leaves no ghosts.
fn flameRestlessness(alpha: f32) -> vec2f {
  return vec2f(0.0, -0.15 / (frame.outputResolution.y * alpha));
}
