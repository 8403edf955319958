/*
 * Stands three lamps side by side, one hung on a board whose front is at z = 0.05.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { addLampPost, addPathLight, addWallLantern } from './lamps.ts';

export default kitStand(kit => {
  addLampPost(kit, 0, 0, 0, 0.6, 1.6);
  addPathLight(kit, 1, 0, 0);
  kit.box('wood', -1, 0.75, 0, 0.5, 1.5, 0.1);
  addWallLantern(kit, -1, 1.1, 0.05);
});
