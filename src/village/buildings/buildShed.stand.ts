/*
 * Builds a shed of default size and colours, unturned, at the origin.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { flatContext } from '../flatContext.ts';
import { buildShed } from './buildShed.ts';

export default kitStand(kit => {
  buildShed(flatContext(0, kit), { x: 0, z: 0, yaw: 0 });
});
