import { seededRandom, smoothstep } from '../../../src/math/numbers.ts';
import { head, mouthFront, mouthHeight } from '../anatomy/head.ts';
import { headFrame } from '../anatomy/Physique.ts';
import { type Complexion, paintFace, skinRelief } from '../anatomy/skin.ts';
import { noise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, shade } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { ellipsoid } from '../kit/solids.ts';
import { flowOver, strand } from '../kit/strands.ts';
import { FEATURES, PHYSIQUE } from './build.ts';
import { paintHair } from './hairColor.ts';
import { overHairline } from './hairline.ts';

export const COMPLEXION: Complexion = {
  skin: [0.83, 0.6, 0.46],
  blush: [0.79, 0.37, 0.27],
  warmth: 0.36,
  lips: [0.7, 0.3, 0.26],
  lashes: [0.1, 0.06, 0.05],
  freckles: 0.6,
};
const MOUTH: Color = [0.16, 0.05, 0.05];
const BROWS: Color = [0.2, 0.12, 0.09];

const paintSkin = paintFace(FEATURES, COMPLEXION);
const faceShape = head(FEATURES)
  // A firm little chin, and some fullness under the lip.
  .add(ellipsoid([0, -9, 7.3], [1.8, 1.35, 1.6]), 2)
  .add(ellipsoid([0, -7.7, 6.9], [2.2, 1.2, 1.9]), 1.6)
  // Round cheeks down to the jaw.
  .add(ellipsoid([3.6, -5.8, 4.2], [1.5, 2.1, 1.9]), 2.5)
  .add(ellipsoid([-3.6, -5.8, 4.2], [1.5, 2.1, 1.9]), 2.5);

export const face: Part = {
  name: 'head',
  frame: headFrame(PHYSIQUE),
  shape: faceShape,
  cell: 0.1,
  triangles: 7000,
  isHidden: at => overHairline(at) > 1.8 || at[1] < -13,
  side: ([x, , z]) => (z > 2.5 && Math.abs(x) < 6.4 ? 1 : z > -2 ? 2 : 0),
  detail: side => (side === 1 ? 2.6 : 1.3),
  relief: skinRelief,
  paint(spot) {
    const [x, y, z] = spot.at;
    // The skin between the lips is all that one sees of the mouth when it opens.
    const toMouth = Math.abs(y - mouthHeight(FEATURES, x));
    if (toMouth < 0.14 && z > 4 && z < mouthFront(x) + 0.16 && Math.abs(x) < FEATURES.mouthWidth + 0.05) {
      return { color: MOUTH, roughness: 0.9 };
    }
    const skin = paintSkin(spot);
    // The hair begins with single short hairs.
    const cover = smoothstep(-0.9, 0.3, overHairline(spot.at) + 0.9 * noise(5 * x, 0.7 * y, 2 * z));
    if (cover === 0) return skin;
    return { ...skin, color: blendColors(skin.color, paintHair(spot).color, 0.9 * cover) };
  },
};

export const brows: Part = {
  name: 'brows',
  frame: headFrame(PHYSIQUE),
  shape: browShape(),
  cell: 0.08,
  triangles: 600,
  detail: 1.3,
  side: (_, [, , nz]) => (nz > -0.2 ? 0 : 1),
  paint: ({ at: [x, y, z] }) => ({
    color: shade(BROWS, 1 + 0.3 * noise(4 * x, 9 * y, 4 * z)),
    roughness: 0.75,
  }),
};

function browShape(): Shape {
  const random = seededRandom(8);
  const hairs = new Sculpture();
  for (const s of [-1, 1]) {
    for (let i = 0; i < 14; i++) {
      const t = i / 13;
      const way = flowOver(faceShape, {
        from: [s * (1.45 + 3.7 * t), 2.6 + 0.5 * Math.sin(2.6 * t) + 0.16 * (random() - 0.5), 8],
        length: 1.1,
        towards: () => [s, 0.38 - 0.8 * t, 0],
        height: u => -0.02 + 0.1 * u,
        steps: 4,
      });
      hairs.add(strand(way, 0.25 - 0.1 * t, 0.06), 0.12);
    }
  }
  return hairs;
}
