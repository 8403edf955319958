/*
 * Shapes the fin on her back as level rings stacked upwards, each a wing section laid between the
 * front and rear curves, its thickness running sideways.
 */
import { lerp } from '../../src/math/numbers.ts';
import { curve } from './curve.ts';
import type { Surface } from './Surface.ts';
import { wingSection } from './wing.ts';

/** Front and rear edge from within the back to the hooked tip. */
const frontAt = curve([
  [0, -2.75],
  [0.4, -3.1],
  [0.7, -3.4],
  [0.86, -3.58],
  [0.95, -3.74],
  [1, -3.95],
]);
const rearAt = curve([
  [0, -4.15],
  [0.4, -3.98],
  [0.7, -3.9],
  [0.86, -3.91],
  [0.95, -3.94],
  [1, -3.95],
]);

export const dorsalFin: Surface = {
  ring(along) {
    const [front, rear] = [frontAt(along), rearAt(along)];
    // The square root reaches 0 at along = 1, where both edges meet at −3.95, so the last ring
    // closes to a point.
    const thickness = lerp(0.3, 0.12, along) * Math.sqrt(1 - along ** 6);
    return around => {
      const { back, up } = wingSection(around);
      return [thickness * up, 0.62 + 0.63 * along, lerp(front, rear, back)];
    };
  },
};
