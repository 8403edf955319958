/*
 * Puts up one wreck, sunk by 0.1 and slightly turned, from a fixed seed.
 */
import { seededRandom } from '../../math/numbers.ts';
import { kitStand } from '../../testing/kitStand.ts';
import { RandomStream } from '../RandomStream.ts';
import { addWreckRibs } from './addWreckRibs.ts';

export default kitStand(kit => addWreckRibs(kit, 0, -0.1, 0, 1, new RandomStream(seededRandom(7))));
