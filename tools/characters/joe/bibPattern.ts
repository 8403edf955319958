import { type Profile, valueAt } from '../kit/profile.ts';
import { blendMin } from '../kit/Shape.ts';

// The pattern by which Joe's oilskins are cut, in centimetres on his body.

export const HEM = 19;
export const BIB_TOP = 128;
export const STRAP_WIDTH = 4.2;
const WAIST = 102;

/** Half the width of the bib at a height. */
const FRONT_WIDTH: Profile = [
  [100, 17],
  [106, 13.5],
  [118, 10.5],
  [130, 9.2],
];
const BACK_WIDTH: Profile = [
  [100, 15],
  [112, 9],
  [126, 5],
];
/** How far from the middle a strap runs, from the back to the chest. */
const STRAP: Profile = [
  [-14, 4],
  [-6, 9],
  [2, 9.4],
  [14, 7.6],
];

/** Negative where the cloth covers the trunk: below the waist, on the bib, and on its smaller piece behind. */
export function bibOutline(x: number, y: number, z: number): number {
  const front = Math.max(Math.abs(x) - valueAt(FRONT_WIDTH, y), y - BIB_TOP, 3 - z);
  const back = Math.max(Math.abs(x) - valueAt(BACK_WIDTH, y), y - 124, z + 3);
  return blendMin(blendMin(y - WAIST, front, 3), back, 3);
}

/** How far a place lies beside the middle of its strap. */
export function besideStrap(x: number, z: number): number {
  return Math.abs(Math.abs(x) - valueAt(STRAP, z));
}
