import { smoothstep } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import { type Profile, valueAt } from '../kit/profile.ts';

/** Height of the hairline over the face by the distance from its middle, down to the temples. */
const OVER_FACE: Profile = [
  [0, 8.7],
  [1.5, 8.6],
  [3, 8.2],
  [4, 7.5],
  [5, 6.5],
  [6, 5.2],
  [7, 3.5],
  [8, 1.6],
  [9, 0],
];

/** Its height beside the head by depth, from the nape over the ear to the temple. */
const BESIDE: Profile = [
  [-10, -4.4],
  [-8, -5],
  [-6.5, -5.2],
  [-4.8, -3.6],
  [-3.9, 0.2],
  [-2.6, 2.5],
  [-0.6, 2.4],
  [0.6, 0.4],
  [2, 0.6],
  [3, 3],
];

/** Centimetres over the hairline, in the head's own space. */
export function overHairline([x, y, z]: Point): number {
  const face = valueAt(OVER_FACE, Math.abs(x));
  const beside = valueAt(BESIDE, z);
  return y - (beside + (face - beside) * smoothstep(1.2, 3.4, z));
}
