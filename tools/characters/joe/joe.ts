import { eyes } from '../anatomy/eyes.ts';
import { hands } from '../anatomy/hands.ts';
import { head } from '../anatomy/head.ts';
import { landmarksOf } from '../anatomy/landmarks.ts';
import { headFrame } from '../anatomy/Physique.ts';
import { type Complexion, paintFace, skinRelief } from '../anatomy/skin.ts';
import { teeth } from '../anatomy/teeth.ts';
import { noise } from '../kit/noise.ts';
import { type Color, type FigurePlan, type Part, shade } from '../kit/Part.ts';
import { boots, SOLE } from '../wardrobe/boots.ts';
import { sweater } from '../wardrobe/sweater.ts';
import { beanie, underBeanie } from './beanie.ts';
import { beard, brows, nape } from './beard.ts';
import { bibOutline } from './bibPattern.ts';
import { bibTrousers, trunk } from './bibTrousers.ts';
import { buckles } from './buckles.ts';
import { FEATURES, PHYSIQUE } from './build.ts';

const COMPLEXION: Complexion = {
  skin: [0.84, 0.62, 0.5],
  blush: [0.8, 0.36, 0.28],
  warmth: 0.55,
  lips: [0.66, 0.33, 0.28],
  lashes: [0.36, 0.24, 0.19],
  freckles: 0,
};

const NAVY: Color = [0.2, 0.29, 0.47];

const face = headFrame(PHYSIQUE);

const headPart: Part = {
  name: 'head',
  frame: face,
  shape: head(FEATURES),
  cell: 0.11,
  triangles: 6600,
  isHidden: ([x, y, z]) =>
    underBeanie(y, z) || y < -16 || (z < -4.5 && y > -2.5) || beard.shape.distance(x, y, z) < -0.7,
  side: ([x, , z]) => (z > 2.5 && Math.abs(x) < 6.4 ? 1 : z > -2 ? 2 : 0),
  detail: side => (side === 1 ? 2.6 : 1.3),
  relief: skinRelief,
  paint: paintFace(FEATURES, COMPLEXION),
};

/** Joe, who buys fish: a stout old man with a white beard, in oilskins. */
export default {
  name: 'joe',
  landmarks: landmarksOf(PHYSIQUE, FEATURES),
  eyeRadius: 0.01 * FEATURES.eyeRadius * PHYSIQUE.head.scale,
  mapSize: 2048,
  parts: [
    beard,
    headPart,
    bibTrousers,
    buckles,
    sweater({
      physique: PHYSIQUE,
      sleeve: 1,
      collar: { radius: 1.9, rolls: 2 },
      triangles: 4400,
      detail: 0.95,
      // What the bib covers, up to a finger's breadth from its edges.
      isHidden: ([x, y, z]) => bibOutline(x, y, z) < -1.5 && trunk.distance(x, y, z) < 0.6,
      color: ({ at: [x, y, z] }) => shade(NAVY, 1 + 0.09 * noise(1.7 * x, 1.7 * y, 1.7 * z)),
    }),
    ...hands({ physique: PHYSIQUE, complexion: COMPLEXION, arm: 3.5, triangles: 1700, detail: 1.35 }),
    beanie,
    nape,
    brows,
    boots({
      physique: PHYSIQUE,
      triangles: 1600,
      detail: 0.8,
      paint: ({ at: [, y], hollow }) =>
        y < SOLE + 0.05
          ? { color: [0.55, 0.46, 0.33], roughness: 0.7 }
          : { color: [0.16 - 0.05 * hollow, 0.27 - 0.08 * hollow, 0.18], roughness: 0.36 },
    }),
    ...eyes(FEATURES, face, [0.34, 0.55, 0.7]),
    teeth(FEATURES, face),
  ],
} satisfies FigurePlan;
