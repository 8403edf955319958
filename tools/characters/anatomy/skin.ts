/*
 * Colours the skin of face and hands and gives it a fine relief. Each painter first works out the
 * shapes that stay the same for all spots, then returns a function that paints one spot. That
 * function starts from mottled bare skin and blends further colours over it, so the order matters:
 * a later layer covers an earlier one.
 */
import { smoothstep } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import { add, dot } from '../kit/Frame.ts';
import { layeredNoise, noise } from '../kit/noise.ts';
import { blendColors, type Color, type Paint, type Place, type Spot, shade } from '../kit/Part.ts';
import { DIGITS, nailFrame } from './hand.ts';
import { eyeCentre, eyeOpening, type Features, lips, mouthFront, mouthHeight } from './head.ts';

/** The colours of somebody's skin. */
export interface Complexion {
  skin: Color;
  /** Cheeks, nose, ears and knuckles, where blood lies near. */
  blush: Color;
  /** How strongly weather or warmth reddens them, from 0 to 1. */
  warmth: number;
  lips: Color;
  lashes: Color;
  /** From 0 to 1. */
  freckles: number;
}

const MOUTH: Color = [0.34, 0.13, 0.12];

/** Pores and fine creases. */
export function skinRelief({ at: [x, y, z] }: Place): number {
  const pores = noise(x * 7, y * 7, z * 7);
  // The higher frequency along y makes the creases wider than they are tall.
  return 0.006 * pores + 0.008 * noise(x * 2.6, y * 4.2, z * 2.6);
}

/** Paints the head in its own space. */
export function paintFace(features: Features, complexion: Complexion): (spot: Spot) => Paint {
  // The tubes are 0.03 thinner than the modelled lips, and the colour fades out around them.
  const lipShape = lips(features, -0.03);
  const eye = eyeCentre(features);
  const { blush, warmth } = complexion;
  return ({ at, hollow }) => {
    const [x, y, z] = at;
    const aside = Math.abs(x);
    // A soft spot that is 1 at its centre and about 0.37 at a distance of `size`. It measures with
    // `aside`, so one centre serves both halves of the face.
    const near = (cx: number, cy: number, cz: number, size: number) =>
      Math.exp(-((aside - cx) ** 2 + (y - cy) ** 2 + (z - cz) ** 2) / size ** 2);
    let color = bareSkin(complexion, at);
    color = blendColors(color, blush, warmth * near(4.4, -2.9, 8, 2.3));
    color = blendColors(color, blush, 0.85 * warmth * near(0, -3.3, 11.4, 1.8 * features.nose));
    color = blendColors(color, blush, 0.7 * warmth * smoothstep(7.3, 8.6, aside) * smoothstep(-6, -3, y));
    // The skin round the eyes is thin and darker.
    color = blendColors(color, shade(blush, 0.72), 0.3 * near(eye[0], -1.5, 8.3, 1.5));
    if (complexion.freckles > 0) {
      const freckle = smoothstep(0.4, 0.65, noise(x * 4.7, y * 4.7, z * 4.7));
      const where = near(3, -2.2, 8.6, 2.6) + near(0, -1.8, 10.5, 1.6);
      // The two areas, cheek and nose, overlap, so their sum is held at 1.
      color = blendColors(color, shade(blush, 0.75), complexion.freckles * freckle * Math.min(1, where));
    }
    // Full up to 0.02 from the lip shape and gone at 0.28; halfway, at 0.15, the lip colour weighs
    // 0.325.
    const lip = z > 7 ? smoothstep(0.28, 0.02, lipShape.distance(x, y, z)) : 0;
    color = blendColors(color, complexion.lips, 0.65 * lip);
    // In the middle of the mouth the dark sets in behind z = 8.37 and is full at 7.77. It comes
    // after the lip colour, to cover it there.
    const insideMouth = smoothstep(0, 0.6, mouthFront(x) - 1.05 - z);
    if (aside < features.mouthWidth + 0.1 && z > 4 && Math.abs(y - mouthHeight(features, x)) < 0.5) {
      color = blendColors(color, MOUTH, insideMouth);
    }
    color = blendColors(color, complexion.lashes, lashes(features, at));
    // A hollow of 1 leaves 55% of the light; a negative one brightens, but by 9% at most.
    color = shade(color, 1 - 0.45 * Math.max(-0.2, hollow));
    const oily = near(0, -1, 10, 3) + near(0, 6, 8, 3);
    return { color, roughness: 0.56 - 0.08 * Math.min(1, oily) - 0.16 * lip };
  };
}

/** Dark along the edge of the upper lid, faint along the lower one. */
function lashes(features: Features, [x, y, z]: Point): number {
  const [ex, , ez] = eyeCentre(features);
  const reach = Math.hypot(Math.abs(x) - ex, y, z - ez);
  // Keeps the lashes to a thin shell round the front of the eyeball, since the lids are balls only
  // 0.26 larger than it.
  if (reach > features.eyeRadius + 0.6 || z < ez + 0.4 || Math.abs(Math.abs(x) - ex) > 1.85) return 0;
  const edge = smoothstep(0.2, 0.06, eyeOpening(features, x, y, z));
  return edge * (y > 0.12 ? 0.92 : 0.35);
}

/** Paints a hand in its own space. */
export function paintHand(complexion: Complexion): (spot: Spot) => Paint {
  const nails = Object.values(DIGITS).map(({ joints, radius, up }) => ({
    ...nailFrame(joints, radius, up),
    radius,
  }));
  const knuckles = Object.values(DIGITS).flatMap(({ joints }) => joints.slice(0, 3));
  return ({ at, normal, hollow }) => {
    let color = bareSkin(complexion, at);
    // The nearest joint counts alone; a sum would redden the skin between neighbouring knuckles
    // too much.
    const joint = Math.max(
      ...knuckles.map(k =>
        Math.exp(-((at[0] - k[0]) ** 2 + (at[1] - k[1]) ** 2 + (at[2] - k[2]) ** 2) / 1.3),
      ),
    );
    const isBack = smoothstep(-0.2, 0.5, normal[2]);
    color = blendColors(
      color,
      complexion.blush,
      complexion.warmth * (0.55 * joint * isBack + 0.25 * smoothstep(6, 14, at[0])),
    );
    // Palms are paler.
    color = blendColors(color, shade(complexion.skin, 1.07), 0.5 * (1 - isBack));
    color = shade(color, 1 - 0.5 * Math.max(-0.2, hollow));
    // The first nail that holds the spot ends the search. `u` runs towards the fingertip, where
    // the pale edge begins at 0.62, and the test along the third axis keeps the plate off the pad
    // of the finger.
    for (const { centre, axes, radius } of nails) {
      const from = add(at, centre, -1);
      const [u, v] = [dot(from, axes[0]) / (0.74 * radius), dot(from, axes[1]) / (0.6 * radius)];
      const away = Math.hypot(u, v);
      if (away > 1.15 || dot(from, axes[2]) < -0.15 * radius) continue;
      const plate = smoothstep(1.05, 0.92, away);
      const white = smoothstep(0.62, 0.75, u);
      color = blendColors(color, blendColors([0.86, 0.66, 0.57], [0.92, 0.86, 0.78], white), 0.85 * plate);
      return { color, roughness: 0.55 - 0.2 * plate };
    }
    return { color, roughness: 0.58 };
  };
}

function bareSkin({ skin }: Complexion, [x, y, z]: Point): Color {
  const mottled = layeredNoise(x / 1.7, y / 1.7, z / 1.7);
  const fine = noise(x * 3.1, y * 3.1, z * 3.1);
  const [r, g, b] = shade(skin, 1 + 0.035 * mottled + 0.02 * fine);
  // Lighter patches lose a little green and blue, so they also turn warmer.
  return [r, g * (1 - 0.02 * mottled), b * (1 - 0.03 * mottled)];
}
