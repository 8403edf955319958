/*
 * Shows one shed, unturned at the origin, on flat ground.
 */
import { flatContext } from '../flatContext.ts';
import { kitStand } from '../kitStand.ts';
import { buildShed } from './buildShed.ts';

export default kitStand(kit => {
  buildShed(flatContext(0, kit), { x: 0, z: 0, yaw: 0 });
});
