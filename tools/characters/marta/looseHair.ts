/*
 * Builds the thin locks that have come loose from the tied hair, each from a few hand-placed
 * points in the head's own space. A smooth curve through those points becomes a strand, and all
 * strands are joined into one shape. Relief and paint come from the shared hair functions, so the
 * locks match the rest of the hair.
 */
import { CatmullRomCurve3, Vector3 } from 'three';
import { headFrame } from '../anatomy/Physique.ts';
import type { Point } from '../Figure.ts';
import type { Part } from '../kit/Part.ts';
import type { Shape } from '../kit/Shape.ts';
import { union } from '../kit/solids.ts';
import { strand } from '../kit/strands.ts';
import { PHYSIQUE } from './build.ts';
import { hairRelief, paintHair } from './hairColor.ts';

/** Places on the way of each lock, and its radius. */
const LOCKS: readonly (readonly [places: readonly Point[], radius: number])[] = [
  // Beside the face.
  [
    [
      [5.9, 7.8, 4.6],
      [7.3, 5.8, 5.6],
      [8, 2.8, 5.2],
      [7.7, -0.4, 5],
      [7.1, -2.8, 5.5],
      [7.3, -4.5, 5.5],
    ],
    0.34,
  ],
  [
    [
      [6.3, 7.2, 4.2],
      [7.8, 5, 4.8],
      [8.4, 2, 4.2],
      [8.1, -1, 4.2],
      [7.4, -2.6, 4.8],
    ],
    0.24,
  ],
  [
    [
      [-6, 7.6, 4.5],
      [-7.5, 5.4, 5.3],
      [-8.1, 2.4, 4.8],
      [-7.8, -0.6, 4.6],
      [-7.3, -2, 5.1],
    ],
    0.32,
  ],
  [
    [
      [-6.6, 6.6, 3.7],
      [-8.2, 4.3, 4],
      [-8.7, 1, 3.3],
      [-8.3, -2.2, 3.8],
      [-7.7, -4.4, 4.5],
    ],
    0.22,
  ],
  // At the neck.
  [
    [
      [2.2, -3.6, -8],
      [2.7, -5.2, -7.8],
      [2.4, -6.9, -7],
      [2.7, -8.2, -6.9],
    ],
    0.22,
  ],
  [
    [
      [-1.6, -3.6, -8.3],
      [-2.1, -5.5, -8],
      [-1.7, -7.2, -7.2],
    ],
    0.24,
  ],
  [
    [
      [0.4, -3.8, -8.4],
      [0.2, -5.4, -8],
      [0.6, -6.6, -7.4],
    ],
    0.2,
  ],
  // Tips of the knot.
  [
    [
      [2.6, 14, -6.4],
      [3.8, 15.2, -6],
      [5.2, 15.3, -6.1],
    ],
    0.36,
  ],
  [
    [
      [-0.9, 14.4, -8],
      [-2.2, 15.6, -8.3],
      [-3.5, 15.5, -9],
    ],
    0.34,
  ],
  [
    [
      [2.2, 13.6, -9.4],
      [3.2, 14.1, -10.8],
      [3.5, 13.2, -12],
    ],
    0.36,
  ],
];

/** Where the wind has been. */
export const looseHair: Part = {
  name: 'hairLoose',
  frame: headFrame(PHYSIQUE),
  shape: looseShape(),
  cell: 0.09,
  triangles: 1500,
  detail: 0.9,
  side: (_, [, , nz]) => (nz > 0 ? 0 : 1),
  relief: hairRelief,
  // The fixed −0.6 treats every lock as a ridge: paintHair then adds 0.12 of the bleached colour
  // and darkens nothing. The measured hollow is ignored.
  paint: ({ at }) => paintHair({ at, hollow: -0.6 }),
};

/**
 * Runs while the part above is being created, so the table of locks has to stay declared before
 * that.
 */
function looseShape(): Shape {
  return union(
    LOCKS.map(([places, radius]) => {
      // The curve passes through every listed place, so moving one point bends the lock right
      // there.
      const curve = new CatmullRomCurve3(places.map(at => new Vector3(...at)));
      // 18 divisions give 19 points, both ends included, whatever the number of places.
      const way = curve.getPoints(18).map((at): Point => [at.x, at.y, at.z]);
      return { shape: strand(way, radius, 0.08), width: 0.05 };
    }),
  );
}
