import { blendMin } from '../kit/Shape.ts';

// The pattern by which Joe's oilskins are cut, in centimetres on his body.

export const HEM = 19;
export const BIB_TOP = 128;
export const STRAP_WIDTH = 4.2;
const WAIST = 102;

/** Half the width of the bib at a height. */
const FRONT_WIDTH = [
  [100, 17],
  [106, 13.5],
  [118, 10.5],
  [130, 9.2],
] as const;
const BACK_WIDTH = [
  [100, 15],
  [112, 9],
  [126, 5],
] as const;
/** How far from the middle a strap runs, from the back to the chest. */
const STRAP = [
  [-14, 4],
  [-6, 9],
  [2, 9.4],
  [14, 7.6],
] as const;

/** Negative where the cloth covers the trunk: below the waist, on the bib, and on its smaller piece behind. */
export function bibOutline(x: number, y: number, z: number): number {
  const front = Math.max(Math.abs(x) - follow(y, FRONT_WIDTH), y - BIB_TOP, 3 - z);
  const back = Math.max(Math.abs(x) - follow(y, BACK_WIDTH), y - 124, z + 3);
  return blendMin(blendMin(y - WAIST, front, 3), back, 3);
}

function follow(at: number, points: readonly (readonly [number, number])[]): number {
  const next = points.findIndex(([place]) => place > at);
  if (next === 0) return points[0][1];
  if (next < 0) return points[points.length - 1][1];
  const [[a, from], [b, to]] = [points[next - 1], points[next]];
  return from + ((to - from) * (at - a)) / (b - a);
}

/** How far a place lies beside the middle of its strap. */
export function besideStrap(x: number, z: number): number {
  return Math.abs(Math.abs(x) - follow(z, STRAP));
}
