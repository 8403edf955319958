/*
 * Shows a single house, picked by name from the village's seeded draw, at the origin of a flat
 * context.
 */
import { seededRandom } from '../../math/numbers.ts';
import { kitStand } from '../../testing/kitStand.ts';
import { flatContext } from '../flatContext.ts';
import { drawHouses } from '../layout/drawHouses.ts';
import { RandomStream } from '../RandomStream.ts';
import { buildHouse } from './buildHouse.ts';

/** A house of the village by its name: `--query house=S1`, or house A. */
export default kitStand(kit => {
  const name = new URLSearchParams(location.search).get('house') ?? 'A';
  const house = drawHouses(new RandomStream(seededRandom(90_210))).find(spec => spec.name === name);
  if (!house) throw new Error(`There is no house ${name}`);
  // A fixed floor height comes down by 0.6, so 2.4 becomes 1.8; without one, the house works out
  // its own.
  const floorY = house.floorY === undefined ? undefined : house.floorY - 0.6;
  buildHouse(flatContext(0, kit), { ...house, x: 0, z: 0, yaw: 0, floorY });
});
