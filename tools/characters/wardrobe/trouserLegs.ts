import { mirror, type Physique, SIDES } from '../anatomy/Physique.ts';
import { add, mix } from '../kit/Frame.ts';
import type { Sculpture } from '../kit/Sculpture.ts';
import { capsule } from '../kit/solids.ts';
import { fold, type LimbPlace, turnTo } from './folds.ts';

export interface LegOptions {
  /** How much wider than the legs the cloth is. */
  loose: number;
  /** Height of the hem. */
  hem: number;
}

/** Few and deep: cloth hangs from the hips, breaks at the knee and piles up over the boots. */
const FOLDS: readonly [places: LimbPlace[], radius: number][] = [
  [
    [
      [0.1, -75],
      [0.24, -10],
      [0.42, 50],
    ],
    1.9,
  ],
  [
    [
      [0.3, -95],
      [0.5, -25],
      [0.66, 30],
    ],
    1.6,
  ],
  [
    [
      [0.74, 70],
      [0.88, 5],
      [0.96, -70],
    ],
    1.7,
  ],
  [
    [
      [1.26, -80],
      [1.12, 0],
      [1.06, 70],
    ],
    1.9,
  ],
  [
    [
      [1.3, 85],
      [1.46, 10],
      [1.56, -70],
    ],
    1.8,
  ],
  [
    [
      [0.9, 110],
      [1.02, 180],
      [0.93, 250],
    ],
    2,
  ],
  [
    [
      [1.2, 250],
      [1.14, 180],
      [1.26, 115],
    ],
    1.7,
  ],
  [
    [
      [1.5, 120],
      [1.6, 190],
      [1.54, 260],
    ],
    1.8,
  ],
  [
    [
      [0.16, 110],
      [0.2, 180],
      [0.1, 230],
    ],
    1.6,
  ],
];

/** Puts both legs of a pair of trousers on. */
export function addLegs(cloth: Sculpture, { thigh, knee, ankle, leg }: Physique, { loose, hem }: LegOptions) {
  const end = mix(knee, ankle, (knee[1] - hem) / (knee[1] - ankle[1]));
  const [top, middle, bottom] = leg.map(radius => radius + loose);
  for (const side of SIDES) {
    const [t, k, e] = [thigh, knee, end].map(joint => mirror(joint, side));
    cloth
      .add(capsule(t, k, top, middle), side === 'Left' ? 3 : 4)
      .add(capsule(k, add(e, [0, -8, 0]), middle * 0.98, bottom + 0.4), 2);
  }
  const folds = SIDES.flatMap((side, i) => {
    const limb = { joints: [thigh, knee, ankle].map(joint => mirror(joint, side)), radius: middle };
    return FOLDS.map(([places, radius], n) => {
      // No leg falls like the other.
      const shift = i === 0 ? 0 : 0.07 * Math.sin(5 * n + 1);
      const moved = places.map(([down, angle]): LimbPlace => [down + shift, angle + 120 * shift]);
      return fold(cloth, limb, turnTo(moved, side), radius);
    });
  });
  for (const crease of folds) cloth.add(crease, 2.6);
  cloth.keep((_, y) => hem - y, 0.5);
}
