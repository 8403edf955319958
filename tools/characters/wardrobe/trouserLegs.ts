/*
 * Trousers are added to a cloth sculpture in three passes: two capsules for each leg, then folds,
 * then a cut at the hem. The folds wait until both legs are in place, and the cut comes last so
 * that it also trims cloth and folds that reach below the hem. Left and right start from the same
 * joints and fold table, mirrored for the side.
 */
import { mirror, type Physique, SIDES } from '../anatomy/Physique.ts';
import { add, mix } from '../kit/Frame.ts';
import type { Sculpture } from '../kit/Sculpture.ts';
import { capsule } from '../kit/solids.ts';
import { addFolds, type Fold, type LimbPlace, turnTo } from './folds.ts';

export interface LegOptions {
  /** How much wider than the legs the cloth is. */
  loose: number;
  /** Height of the hem. */
  hem: number;
}

/** Few and deep: cloth hangs from the hips, breaks at the knee and piles up over the boots. */
const FOLDS: readonly Fold[] = [
  {
    places: [
      [0.06, -85],
      [0.2, -20],
      [0.5, 35],
    ],
    height: 1.3,
    width: 3.6,
  },
  {
    places: [
      [0.16, -110],
      [0.42, -50],
      [0.72, -5],
    ],
    height: 1,
    width: 3.2,
  },
  {
    places: [
      [0.98, -100],
      [0.86, -30],
      [0.7, 40],
    ],
    height: 1.1,
    width: 3.2,
  },
  {
    places: [
      [1.02, -95],
      [1.14, -20],
      [1.3, 60],
    ],
    height: 1.4,
    width: 3.6,
  },
  {
    places: [
      [1.5, 100],
      [1.42, 20],
      [1.5, -50],
    ],
    height: 1.3,
    width: 3.2,
  },
  {
    places: [
      [1.62, -110],
      [1.66, -30],
      [1.58, 60],
    ],
    height: 1.2,
    width: 2.8,
  },
  {
    places: [
      [0.82, 110],
      [1, 175],
      [0.9, 240],
    ],
    height: 1.5,
    width: 3.6,
  },
  {
    places: [
      [1.3, 250],
      [1.12, 190],
      [1.2, 120],
    ],
    height: 1.3,
    width: 3.4,
  },
  {
    places: [
      [1.46, 130],
      [1.6, 200],
      [1.5, 270],
    ],
    height: 1.3,
    width: 3,
  },
  {
    places: [
      [0.1, 250],
      [0.24, 190],
      [0.5, 140],
    ],
    height: 1,
    width: 3.6,
  },
];

/** Puts both legs of a pair of trousers on. */
export function addLegs(cloth: Sculpture, { thigh, knee, ankle, leg }: Physique, { loose, hem }: LegOptions) {
  // The point of the shin at the hem's height. With the knee at 50, the ankle at 10 and the hem at
  // 20, the share is 30 / 40 = 0.75. Knee and ankle must differ in height, or this divides by
  // zero.
  const end = mix(knee, ankle, (knee[1] - hem) / (knee[1] - ankle[1]));
  const [top, middle, bottom] = leg.map(radius => radius + loose);
  for (const side of SIDES) {
    const [t, k, e] = [thigh, knee, end].map(joint => mirror(joint, side));
    // Both capsules meet at the knee. The lower one runs 8 past the hem, so that its round end
    // falls to the final cut and the leg ends flat.
    cloth
      .add(capsule(t, k, top, middle), side === 'Left' ? 3 : 4)
      .add(capsule(k, add(e, [0, -8, 0]), middle * 0.98, bottom + 0.4), 2);
  }
  for (const side of SIDES) {
    const limb = { joints: [thigh, knee, ankle].map(joint => mirror(joint, side)), radius: middle };
    const folds = FOLDS.map(({ places, height, width }, i) => {
      // No leg falls like the other.
      const shift = side === 'Left' ? 0 : 0.08 * Math.sin(5 * i + 1);
      // The left leg keeps the table's places. On the right, fold 0 has a shift of about 0.067, so
      // its first place [0.06, -85] becomes about [0.127, -74.9], and its height grows by a fifth.
      const moved = places.map(([down, angle]): LimbPlace => [down + shift, angle + 150 * shift]);
      return { places: turnTo(moved, side), height: height * (1 + 3 * shift), width };
    });
    addFolds(cloth, limb, folds);
  }
  // Negative above the hem and positive below it.
  cloth.keep((_, y) => hem - y, 0.5);
}
