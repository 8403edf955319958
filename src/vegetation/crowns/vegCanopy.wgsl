// Part codes of trees and shrubs: 0 tree bark, 1 tree leaves, 4 shrub leaves, 5 shrub stems.
fn vegIsBark(part: f32) -> bool {
  return part < 0.5 || part > 4.5;
}

// Share of a crown's cards that throw shadows.
const SHADOW_CARDS = 0.45;

fn vegIsShrubPart(part: f32) -> bool {
  return part > 2.5;
}

// Species: trees are dark, medium, yellowish or bluish green; shrubs are sea grape, croton or hibiscus.

fn vegPick4(s4: f32, a: vec3f, b: vec3f, c: vec3f, d: vec3f) -> vec3f {
  return select(select(a, b, s4 > 0.5), select(c, d, s4 > 2.5), s4 > 1.5);
}

fn vegPick3(s3: f32, a: vec3f, b: vec3f, c: vec3f) -> vec3f {
  return select(select(a, b, s3 > 0.5), c, s3 > 1.5);
}

fn vegTreeSpecies(seed: f32) -> f32 {
  return floor(4.0 * fract(5.31 * seed));
}

fn vegShrubSpecies(seed: f32) -> f32 {
  let h = fract(3.17 * seed);
  return select(select(2.0, 1.0, h < 0.6), 0.0, h < 0.45);
}

// cr is the card's own random number.
fn vegCanopyLeafColor(seed: f32, cr: f32, isShrub: bool) -> vec3f {
  let iv = vegHash12(vec2f(17.3 * seed, 4.1));
  let tone = 0.74 + 0.36 * iv;
  if (isShrub) {
    return tone * vegPick3(
      vegShrubSpecies(seed),
      mix(CANOPY_seaGrape, CANOPY_seaGrapePale, cr),
      mix(CANOPY_croton, CANOPY_crotonPale, cr),
      mix(CANOPY_hibiscus, CANOPY_hibiscusPale, cr),
    );
  }
  let darkGreen = mix(CANOPY_dark, CANOPY_darkPale, cr);
  var tree = vegPick4(
    vegTreeSpecies(seed),
    mix(darkGreen, CANOPY_bronze, 0.5 * smoothstep(0.96, 0.995, cr)),
    mix(CANOPY_medium, CANOPY_mediumPale, cr),
    mix(CANOPY_yellowish, CANOPY_yellowishPale, cr),
    mix(CANOPY_bluish, CANOPY_bluishPale, cr),
  ) * tone;
  // Some crowns are dry, a few are in flower.
  let fate = vegHash12(vec2f(5.9 * seed, 8.3));
  if (fate <= 0.035) { tree = mix(tree, mix(CANOPY_dry, CANOPY_dryPale, cr), 0.5); }
  if (fate >= 0.988 && cr >= 0.5) { tree = mix(tree, CANOPY_flower, 0.5); }
  return tree;
}

fn vegBarkColor(fine: f32, coarse: f32) -> vec3f {
  let bark = mix(CANOPY_barkDark, CANOPY_bark, 0.6 * fine + 0.4 * coarse);
  return mix(bark, CANOPY_barkLichen, 0.3 * smoothstep(0.64, 0.8, coarse));
}

// Which picture of leaves the cards of an instance wear.
fn vegLeafTile(seed: f32, isShrub: bool) -> f32 {
  if (isShrub) { return select(2.0, 3.0, vegShrubSpecies(seed) == 1.0); }
  return select(0.0, 1.0, fract(0.5 * vegTreeSpecies(seed)) > 0.25);
}

// Cards read from small mip levels keep more of their leaves, or far crowns would thin out.
fn vegCoverageThreshold(st: vec2f) -> f32 {
  let width = fwidth(st);
  let lod = log2(max(max(width.x, width.y) * 256.0, 1e-4));
  return mix(0.5, 0.3, sat(0.25 * lod));
}

// Leaves inside a crown get less light than those on its skin, whose exposure is 1.
fn vegCrownShade(exposure: f32) -> f32 {
  return mix(0.7, 1.0, exposure);
}

// Near crowns throw shadows on themselves; far ones are darker from the start, most so inside.
fn vegCrownShadow(exposure: f32) -> f32 {
  return mix(0.37, 0.92, exposure);
}

// Share of the light through a single leaf that comes through a whole crown.
const CROWN_THROUGH = 0.03;

// A far crown's leaves and limbs.
fn vegImpostorColor(seed: f32, cr: f32, leaf: f32, bright: f32, isShrub: bool) -> vec3f {
  let leafColor = vegCanopyLeafColor(seed, cr, isShrub) * 1.4 * bright;
  let limbColor = mix(CANOPY_limbDark, CANOPY_limb, (bright - 0.4) / 0.5);
  return max(mix(limbColor, leafColor, smoothstep(0.05, 0.55, leaf)), vec3f(0.0));
}

// How the wind moves a crown, at a height whose fraction's square is h2.
fn vegCrownSway(seed: f32, height: f32, h2: f32, w: f32, gust: f32, t: f32) -> vec3f {
  let phase = 6.2832 * seed;
  let along = w * w * 0.009 * (0.8 * gust + 0.3) + sin(0.9 * t + phase) * w * 0.0045 * (gust + 0.4);
  let across = sin(0.67 * t + 1.3 * phase) * w * 0.002;
  return (vegWindDir3() * along + vegWindPerp3() * across) * (height * h2);
}

// How far the wind has moved a point of a near crown at time t: with the whole crown, its branch and its leaf.
fn vegCrownMotion(
  P: vec3f,
  N: vec3f,
  scale: f32,
  iDat: vec4f,
  veg: vec4f,
  w: f32,
  gust: f32,
  t: f32,
) -> vec3f {
  let seed = iDat.w;
  let phase = veg.w;
  let sway = vegCrownSway(seed, iDat.z, veg.x * veg.x, w, gust, t);
  let swing = sin(t * (phase + 1.7) + 20.0 * phase + 6.2832 * seed) * w * 0.07 * (gust + 0.5);
  let branch = veg.y * scale * (swing - w * w * 0.04 * (gust + 0.3));
  let shiver = sin(9.5 * t + 50.0 * phase + 1.9 * P.x + 2.3 * P.z) * veg.z * scale * (0.035 * w + 0.005);
  return sway + VEG_UP * branch + N * shiver;
}
