/*
 * Builds the boathouse at the origin, unturned, with default size and colours.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { flatContext } from '../flatContext.ts';
import { buildBoathouse } from './buildBoathouse.ts';

export default kitStand(kit => {
  buildBoathouse(flatContext(0, kit), { x: 0, z: 0, yaw: 0 });
});
