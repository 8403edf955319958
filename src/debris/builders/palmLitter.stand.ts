import { debrisStand } from '../../testing/debrisStand.ts';
import { addDriftStick } from './driftStick.ts';
import { addFallenFrond } from './fallenFrond.ts';

/** Fronds and a stick, all pointing away. */
export default debrisStand(1.3, [
  (site, x, z) => addFallenFrond(site, x, z + 1.2, Math.PI / 2, 3, { dry: 0.4 }),
  (site, x, z) => addFallenFrond(site, x, z + 1.2, Math.PI / 2, 3, { dry: 0.9 }),
  (site, x, z) => addDriftStick(site, x, z, Math.PI / 2 + 0.3, 1.7, 0.04),
]);
