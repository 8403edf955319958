/*
 * Shows one market stall, unturned at the origin, on flat ground.
 */
import { flatContext } from '../flatContext.ts';
import { kitStand } from '../kitStand.ts';
import { buildMarketStall } from './buildMarketStall.ts';

export default kitStand(kit => {
  buildMarketStall(flatContext(0, kit), { x: 0, z: 0, yaw: 0 });
});
