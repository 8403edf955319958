import { smoothstep } from '../../src/math/numbers.ts';
import { curve } from './curve.ts';
import type { Surface } from './Surface.ts';
import { wingSection } from './wing.ts';

export const NOTCH_Z = -8.7;
const HALF_SPAN = 2.3;

/** Leading and trailing edge, from the notch to a tip. */
const frontAt = curve([
  [0, -7.05],
  [0.05, -7.25],
  [0.12, -7.5],
  [0.25, -7.72],
  [0.45, -7.92],
  [0.65, -8.19],
  [0.82, -8.53],
  [0.93, -8.87],
  [1, -9.26],
]);
const rearAt = curve([
  [0, NOTCH_Z],
  [0.04, -8.8],
  [0.1, -8.95],
  [0.2, -9.02],
  [0.35, -9.01],
  [0.55, -8.99],
  [0.75, -9.01],
  [0.9, -9.1],
  [1, -9.26],
]);
const thicknessAt = curve([
  [0, 0.17],
  [0.12, 0.17],
  [0.3, 0.13],
  [0.6, 0.08],
  [0.9, 0.03],
  [1, 0],
]);

/** Both lobes as one fin, from the right tip to the left one. */
export const flukes: Surface = {
  ring(along) {
    const across = 2 * along - 1;
    const out = Math.abs(across);
    const front = frontAt(out);
    // Teeth of uneven size, which differ from lobe to lobe.
    const teeth = Math.sin(38 * across + 2 * Math.sin(9 * across + 1)) + 0.5 * Math.sin(67 * across + 2);
    const rear = rearAt(out) + 0.026 * teeth * smoothstep(0.08, 0.2, out) * smoothstep(1, 0.85, out);
    return around => {
      const { back, up } = wingSection(around);
      const y = -0.375 + 0.13 * out * out - 0.06 * out + thicknessAt(out) * up;
      return [HALF_SPAN * across, y, front + (rear - front) * back];
    };
  },
};
