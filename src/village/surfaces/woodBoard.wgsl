// Every board takes its own piece of the baked timber.

struct WoodPart {
  seed: f32,
  // Raw timber: a factor on its tone. Painted: the paint.
  tint: vec3f,
  // 0 raw; above that the share of paint that has survived; -1 - u for a path worn into a deck at u.
  paint: f32,
  kind: i32,
  // 0 fresh and brown, 1 silver-grey.
  weather: f32,
  // Cut across the grain: 1 at the end of a beam, 2 on top of a round post.
  cut: u32,
  uv: vec2f,
}

// What all layers of a board need.
struct WoodBoard {
  // The part's seed, mixed with the board's number.
  piece: f32,
  shift: vec2f,
  isPainted: bool,
  isUpright: bool,
  isDeck: bool,
  // 1 at arm's length, 0 where fine detail would flicker.
  near: f32,
  // Place in the timber's texture, along and across the grain.
  at: vec2f,
  grain: vec4f,
  relief: vec4f,
  dirt: vec4f,
  // Dirt as it lies on raw timber, in long streaks along the grain.
  streaks: vec4f,
  broad: f32,
  weather: f32,
}

fn woodTap(map: texture_2d<f32>, at: vec2f, scale: vec2f, isUpright: bool) -> vec4f {
  let dx = select(vlmDUVdx, vlmDUVdx.yx, isUpright);
  let dy = select(vlmDUVdy, vlmDUVdy.yx, isUpright);
  return textureSampleGrad(map, smpAnisoRepeat, at, scale * dx, scale * dy);
}

fn woodBoard(w: WoodPart, number: f32, px: f32) -> WoodBoard {
  var b: WoodBoard;
  b.isPainted = w.paint >= 0.001;
  b.isUpright = w.kind == WOOD_batten || w.kind == WOOD_tongueAndGroove;
  b.isDeck = w.kind >= WOOD_deck;
  b.near = woodFade(0.0012, 0.005, px);
  b.piece = 131.0 * w.seed + 7.13 * number;
  b.shift = vec2f(cellHash(vec2f(b.piece, 1.7)), cellHash(vec2f(b.piece, 9.2)));

  let g = select(w.uv, w.uv.yx, b.isUpright);
  let scale = vec2f(0.5, 1.0);
  b.at = scale * g + b.shift;
  b.grain = woodTap(vlgWoodA, b.at, scale, b.isUpright);
  b.relief = woodTap(vlgWoodN, b.at, scale, b.isUpright);
  b.dirt = vlmTap(vlgGrime, 0.5 * w.uv + 0.5 * b.shift.yx, vec2f(0.5));
  b.streaks = b.dirt;
  if (!b.isPainted || b.isDeck) {
    let stretch = vec2f(0.035, 0.55);
    b.streaks = woodTap(vlgGrime, stretch * g + 0.5 * b.shift, stretch, b.isUpright);
  }
  b.broad = vlmTap(vlgGrime, 0.07 * w.uv + vec2f(0.37, 0.71) * w.seed, vec2f(0.07)).a;
  b.weather = saturate(w.weather + 0.35 * (b.broad - 0.5));
  return b;
}

// The side grain bent into rings around the pith, which lies outside a beam's end but inside a post.
fn woodEndGrain(w: WoodPart, shift: vec2f) -> vec3f {
  var pith = vec2f(0.4 * cellHash(vec2f(w.seed, 5.3)) - 0.6, 0.3 * cellHash(vec2f(w.seed, 6.1)) + 0.25);
  if (w.cut == 2u) {
    pith = (vec2f(cellHash(vec2f(w.seed, 3.1)), cellHash(vec2f(w.seed, 4.7))) - 0.5) * 0.02;
  }
  let out = w.uv - pith;
  let radius = length(out);
  let growth = (abs(dot(out, vlmDUVdx)) + abs(dot(out, vlmDUVdy))) / max(radius, 1e-4);
  // Around a ring the texture is crossed a little way and back: the rings wander, but close.
  let at = shift + vec2f(0.1 * out.x / max(radius, 1e-4), radius);
  return textureSampleLevel(vlgWoodA, smpAnisoRepeat, at, log2(max(1024.0 * growth, 1.0))).rgb;
}

fn woodColor(w: WoodPart, b: WoodBoard) -> vec3f {
  var c: vec3f;
  if (w.cut > 0u) {
    let rings = woodEndGrain(w, b.shift);
    c = 0.66 * mix(rings * vec3f(1.3, 1.0, 0.7), rings, b.weather);
  } else {
    // Paint has kept the weather off.
    let weather = select(b.weather, 0.6 * b.weather, b.isPainted);
    let brown = b.grain.rgb * vec3f(1.26, 1.02, 0.78) * 1.04;
    c = mix(brown, b.grain.rgb, smoothstep(0.12, 0.6, weather));
  }
  c *= select(w.tint, vec3f(1.2), b.isPainted) * (0.2 * b.broad + 0.9);
  let tone = 0.16 * (cellHash(vec2f(b.piece, 3.3)) - 0.5) + 0.14 * (b.streaks.a - 0.5);
  return c * select(1.0 + tone, 1.0, b.isPainted);
}
