import { debrisStand } from '../../testing/debrisStand.ts';
import { addCoconut, addHusk } from './coconut.ts';
import { addCoralPiece } from './coral.ts';
import { addDriftStick } from './driftStick.ts';
import { addSeaweed } from './seaweed.ts';
import { addShell } from './shell.ts';
import { addStone } from './stone.ts';

/** What one would pick up on a walk along the tide's line. */
export default debrisStand(0.24, [
  (site, x, z) => addStone(site, x, z, [0.08, 0.05, 0.07], { palette: 0.1 }),
  (site, x, z) => addStone(site, x, z, [0.08, 0.05, 0.07], { palette: 0.7, angular: 0.5 }),
  (site, x, z) => addStone(site, x, z, [0.08, 0.05, 0.07], { palette: 1.3, angular: 0.6 }),
  (site, x, z) => addCoconut(site, x, z, { age: 0.1 }),
  (site, x, z) => addCoconut(site, x, z, { age: 0.6 }),
  (site, x, z) => addHusk(site, x, z),
  (site, x, z) => addShell(site, x, z, 0.1, 'cup'),
  (site, x, z) => addShell(site, x, z, 0.08, 'turban'),
  (site, x, z) => addCoralPiece(site, x, z, 0.16, { head: true }),
  (site, x, z) => addCoralPiece(site, x, z, 0.16),
  (site, x, z) => addDriftStick(site, x, z, 1.2, 0.5, 0.016, { twigs: 2 }),
  (site, x, z) => addSeaweed(site, x + 0.2, z, 1.3, 0.2, 0.35),
]);
