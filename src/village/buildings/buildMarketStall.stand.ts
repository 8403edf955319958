/*
 * Builds the stall with its fish at the origin, unturned.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { flatContext } from '../flatContext.ts';
import { buildMarketStall } from './buildMarketStall.ts';

export default kitStand(kit => {
  buildMarketStall(flatContext(0, kit), { x: 0, z: 0, yaw: 0 });
});
