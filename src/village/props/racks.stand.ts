/*
 * Stands a net rack and a drying rack side by side, turned opposite ways.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { addDryingRack } from './addDryingRack.ts';
import { addNetRack } from './addNetRack.ts';

export default kitStand(kit => {
  addNetRack(kit, -1.8, 0, 0, 0.1);
  addDryingRack(kit, 1.6, 0, 0, -0.1);
});
