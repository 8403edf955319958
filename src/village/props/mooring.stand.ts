/*
 * Sets out mooring gear on the ground and on a short wall, with a loop and its line around the
 * bollard.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { addBollard, addCleat, addLifeRing, addMooringLoop, addRopeCoil, addTyreFender } from './mooring.ts';

export default kitStand(kit => {
  addBollard(kit, 0, 0, 0);
  addMooringLoop(kit, 0, 0.33, 0, 0.155, [1, 0.1, -0.8]);
  addCleat(kit, 0.1, 0, 0.6);
  addRopeCoil(kit, 0.8, 0, 0.3);
  kit.box('wood', -0.9, 0.5, 0, 0.2, 1, 1.4);
  addTyreFender(kit, -0.8, 1, 0, 0, 0.55);
  // The wall ends at z = 0.7, so a ring 0.06 thick to each side clears it by 0.01.
  addLifeRing(kit, -0.9, 0.6, 0.77);
});
