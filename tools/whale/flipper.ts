import { Vector3 } from 'three';
import { smoothstep } from '../../src/math/numbers.ts';
import { curve } from './curve.ts';
import type { Point, Surface } from './Surface.ts';
import { wingSection } from './wing.ts';

/** Where the left flipper turns. */
export const SHOULDER: Point = [1.09739, -0.29017, 1.189];

/** How far the flipper begins within the body, and its whole length. */
const SUNK = 0.4;
const LENGTH = 4.75;

/** Along the flipper, towards its trailing edge, and towards its upper side, as she glides. */
const OUT = new Vector3(0.83, -0.36, -0.42).normalize();
const UP = new Vector3(0.36, 0.93, -0.08).projectOnPlane(OUT).normalize();
const BACK = UP.clone().cross(OUT);

const chordAt = curve([
  [0, 0.8],
  [0.09, 0.86],
  [0.2, 0.98],
  [0.33, 1],
  [0.5, 0.9],
  [0.66, 0.78],
  [0.8, 0.64],
  [0.9, 0.48],
  [0.97, 0.27],
  [1, 0],
]);
/** How far the middle of the chord is swept back. */
const sweepAt = curve([
  [0, 0.02],
  [0.2, -0.03],
  [0.45, -0.07],
  [0.65, -0.03],
  [0.8, 0.08],
  [0.92, 0.25],
  [1, 0.43],
]);
/** The knobs of the leading edge, of which the first and the fourth are the largest. */
const KNOBS = [
  [0.24, 0.095],
  [0.33, 0.05],
  [0.41, 0.055],
  [0.5, 0.085],
  [0.58, 0.045],
  [0.65, 0.05],
  [0.72, 0.04],
  [0.785, 0.045],
  [0.85, 0.035],
  [0.905, 0.03],
] as const;

/** The left (1) or right (−1) flipper, from within the shoulder to its tip. */
export function flipper(side: 1 | -1): Surface {
  return {
    ring(along) {
      const chord = chordAt(along);
      let knob = 0;
      for (const [at, size] of KNOBS) knob += size * Math.exp(-(((along - at) / 0.02) ** 2));
      const scallop =
        0.02 *
        Math.sin(47 * along + 2 * Math.sin(9 * along)) *
        smoothstep(0.25, 0.5, along) *
        smoothstep(1, 0.9, along);
      const thickness = chord * (0.17 + 0.17 * smoothstep(0.26, 0.04, along) - 0.05 * along);
      const out = LENGTH * along - SUNK;
      const droop = -0.17 * along * along;
      return around => {
        const { back, up } = wingSection(around);
        const front = Math.max(0, 1 - 3 * back);
        const aft =
          sweepAt(along) + (back - 0.45) * chord - knob * front + scallop * smoothstep(0.8, 1, back);
        const above = up * (thickness + 0.7 * knob * front) + droop;
        const at = new Vector3(...SHOULDER).addScaledVector(OUT, out).addScaledVector(BACK, aft);
        at.addScaledVector(UP, above);
        return [side * at.x, at.y, at.z];
      };
    },
  };
}
