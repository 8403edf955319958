import { BirdPart } from '../BirdPart.ts';
import type { BirdShape } from '../BirdShape.ts';
import type { BirdMeshBuilder } from './BirdMeshBuilder.ts';

/** From the base of the feathers to their tips. */
const ROWS = [0, 0.5, 1];

/** A fan of feathers, in an upper and a lower layer. */
export function addTail(builder: BirdMeshBuilder, { tail, length }: BirdShape) {
  const size = length / 0.4;
  for (const face of [1, -1]) {
    const rows = ROWS.map(v =>
      [-3, -2, -1, 0, 1, 2, 3].map(feather => {
        const angle = (feather / 3) * tail.spread;
        const reach = tail.len[Math.abs(feather)] * v;
        const half = 0.0012 * (1 - 0.6 * v);
        return builder.add({
          at: [
            (feather / 3) * tail.w + Math.sin(angle) * reach,
            tail.y + (face * half - 0.004 * v * v) * size,
            tail.z - Math.cos(angle) * reach,
          ],
          part: BirdPart.TAIL,
          u: (feather + 3) / 6,
          v,
        });
      }),
    );
    for (let r = 1; r < rows.length; r++) builder.strip(rows[r - 1], rows[r], face > 0);
  }
}
