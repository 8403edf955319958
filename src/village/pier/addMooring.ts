/*
 * Places the mooring gear along the `headX1` edge of the head. Both bollards, the cleat and the
 * fenders draw their seeds from the shared random stream, so a call added or moved here changes
 * the look of what later builders draw.
 */
import { addBollard, addCleat, addMooringLoop, addRopeCoil, addTyreFender } from '../props/mooring.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { pierDims } from './pierDims.ts';

const { deck, headX1, headZ0, zEnd } = pierDims;
const middle = (headZ0 + zEnd) / 2;

/** Where boats make fast: bollards, a cleat and tyres on the open side of the head. */
export function addMooring({ B, rand, colliders }: VillageBuildContext) {
  for (const z of [34.3, 38.7]) {
    const x = headX1 - 0.45;
    addBollard(B, x, deck, z, rand.next());
    addMooringLoop(B, x, deck + 0.36, z, 0.155, undefined, rand.next());
    // The sign shifts the coil 0.35 towards the middle of the head: a bollard below `middle` gets
    // it at higher z, one above at lower z.
    addRopeCoil(B, x - 0.75, deck, z + 0.35 * Math.sign(middle - z), 0.08, 0.3, 4, rand.next());
    colliders.addCylinder(x, z, 0.22, deck, deck + 0.5, { tag: 'bollard' });
  }
  addCleat(B, headX1 - 0.22, deck, middle, Math.PI / 2, rand.next());
  for (const z of [33.75, 36, 37.35, 39.25]) {
    const drop = rand.range(0.65, 0.85);
    addTyreFender(B, headX1, deck - 0.04, z, 0, drop, rand.next());
  }
}
