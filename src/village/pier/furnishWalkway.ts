/*
 * Scatters small props along the walkway at fixed z values, with x measured from the centre line
 * and heights from the deck, so they follow the pier sideways and up but not along its length.
 * Crates and the trap get colliders here; buckets, coils and cleats don't.
 */
import { Vector3 } from 'three';
import { propPalette } from '../../render/kit/propColors.ts';
import { addBucket } from '../props/furniture.ts';
import { addCleat, addMooringLoop, addRopeCoil } from '../props/mooring.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { pierDims } from './pierDims.ts';

const { x: pierX, deck, halfW } = pierDims;
const { white, orange, ropeDark, ropeBlue } = propPalette;

const cleats = [
  { z: -47.3, side: 1 },
  { z: -15.4, side: -1 },
  { z: 27.8, side: 1 },
];

/** What lies about on the way out. */
export function addWalkwayClutter({ B, rand, inst, colliders }: VillageBuildContext) {
  addBucket(B, pierX + 0.9, deck, -21.3, white, rand.next());
  addBucket(B, pierX - 0.95, deck, 12.6, orange, rand.next());
  addRopeCoil(B, pierX + 0.85, deck, -33, 0.07, 0.24, 3, rand.next(), ropeDark);
  addRopeCoil(B, pierX - 0.85, deck, 21.5, 0.06, 0.22, 4, rand.next());
  for (const { z, side } of cleats) {
    const x = pierX + side * (halfW - 0.18);
    addCleat(B, x, deck, z, 0, rand.next());
    // The loop's far end hangs 0.35 outside the deck's edge and 1.4 below its top, shifted along z
    // at random.
    const end = [pierX + side * (halfW + 0.35), deck - 1.4, z + rand.range(-0.4, 0.4)] as const;
    addMooringLoop(B, x, deck + 0.06, z, 0.08, end, rand.next());
  }

  const addBox = (tag: string, x: number, y: number, z: number, half: Vector3, yaw = 0) =>
    colliders.addBox(new Vector3(x, deck + y, z), half, yaw, { tag });
  inst.add('crate', pierX - 0.95, deck, -3.1, 1.4, [0.9, 0.85, 0.8]);
  inst.add('crate', pierX - 0.92, deck + 0.4, -3.05, 1.2, [1, 0.95, 0.9]);
  // One box covers both stacked crates, 0 to 0.8 above the deck. They are turned by nearly a
  // quarter, so the unrotated box is longer along z.
  addBox('crate', pierX - 0.95, 0.4, -3.1, new Vector3(0.3, 0.4, 0.35));
  inst.add('trap', pierX + 0.8, deck, 30.4, 0.05, [0.9, 0.9, 0.85]);
  addBox('trap', pierX + 0.8, 0.25, 30.4, new Vector3(0.48, 0.3, 0.28), 0.05);
  addRopeCoil(B, pierX - 0.8, deck, 4.5, 0.07, 0.26, 4, rand.next(), ropeBlue);
  inst.add('crate', pierX + 0.95, deck, -40.2, 0.1, [1, 0.95, 0.9]);
  addBox('crate', pierX + 0.95, 0.2, -40.2, new Vector3(0.33, 0.2, 0.24), 0.1);
}
