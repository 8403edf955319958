import { Vector3 } from 'three';
import { propPalette } from '../../render/kit/propColors.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { capBottom, pierDims } from './pierDims.ts';

const { deck, headX1 } = pierDims;
const x = headX1 + 0.07;
const z = 35.1;
const HALF_WIDTH = 0.24;

/** The way out of the water: rungs down the side of the pier's head, with arcs to hold on to at the top. */
export function addLadder({ B, rand, colliders }: VillageBuildContext) {
  const steel = { tint: propPalette.galv, data: hardData(rand.next(), 0.45, 0.85, 0.4) };
  const top = deck + 0.7;
  for (const side of [-1, 1]) {
    const railZ = z + HALF_WIDTH * side;
    B.rod('hard', [x, -2.2, railZ], [x, top, railZ], 0.024, 0.024, { segs: 7, ...steel });
    const arc = Array.from({ length: 7 }, (_, k) => {
      const angle = (k * Math.PI) / 6;
      return new Vector3(x - 0.25 + 0.25 * Math.cos(angle), top + 0.15 * Math.sin(angle), railZ);
    });
    B.tube('hard', arc, 0.024, steel);
    B.rod('hard', [x - 0.5, top, railZ], [x - 0.5, deck, railZ], 0.024, 0.024, { segs: 7, ...steel });
    B.box('hard', x - 0.5, deck + 0.004, railZ, 0.12, 0.008, 0.12, steel);
    B.box('hard', x - 0.1, capBottom + 0.12, railZ, 0.2, 0.05, 0.03, steel);
  }
  for (let k = 0; k < 14; k++) {
    const y = -1.95 + 0.3 * k;
    B.rod('hard', [x, y, z - HALF_WIDTH], [x, y, z + HALF_WIDTH], 0.018, 0.018, steel);
    if (y < -0.4) continue;
    // Reaches out over the water, so that a swimmer's feet find it.
    colliders.addBox(new Vector3(x + 0.25, y - 0.15, z), new Vector3(0.27, 0.15, 0.3), 0, {
      walkable: true,
      solid: false,
      tag: 'ladder',
    });
  }
}
