/*
 * Sets evenly spaced triangles on the outline of back and belly, sized by the height of the body
 * at each place.
 */
import { lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import { fishSection } from './fishSection.ts';

/** The small fins in a row along back and belly: a triangle each, with two faces. */
export function addFinlets(builder: FishMeshBuilder, shape: FishShape) {
  const { body, finlets } = shape;
  if (!finlets) return;
  const { from, to, dorsal, ventral } = finlets;
  for (const [side, count] of [
    [1, dorsal],
    [-1, ventral],
  ]) {
    // In shares of the body: four finlets from 0.6 to 0.9 stand 0.075 apart and are 0.056 long.
    // With a count of 0 the loop below never uses this.
    const length = (0.75 * (to - from)) / count;
    for (let i = 0; i < count; i++) {
      const u = lerp(from, to, (i + 0.5) / count);
      const { upperHeight, lowerHeight } = fishSection(shape, u);
      const bodyHeight = side > 0 ? upperHeight : lowerHeight;
      const base = side * 0.85 * bodyHeight;
      const tip = base + side * (0.006 + 0.12 * bodyHeight);
      const corner = (y: number, at: number, s: number, t: number) =>
        builder.v(0, y, 0.5 - at * body, at * body, FishPart.FINLET, s, t);
      // Each face gets its own three vertices, as one normal cannot serve two opposite sides; the
      // order of the corners turns the second face round.
      for (const isBack of [false, true]) {
        const front = corner(base, u, 0, 0);
        const rear = corner(base, u + length, 0, 1);
        const point = corner(tip, u + 1.6 * length, 1, 0.5);
        if (isBack) builder.tri(front, point, rear);
        else builder.tri(front, rear, point);
      }
    }
  }
}
