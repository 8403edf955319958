/*
 * Shows a painted bench, two buckets, a woodpile and an oar next to each other.
 */
import { seededRandom } from '../../math/numbers.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import { kitStand } from '../../testing/kitStand.ts';
import { RandomStream } from '../RandomStream.ts';
import { addBench, addBucket, addOar, addWoodpile } from './furniture.ts';

export default kitStand(kit => {
  addBench(kit, 0, 0, 0, 0.2, 1.6, 0.5, propPalette.blue);
  addBucket(kit, 0.9, 0, 0.5);
  addBucket(kit, 0.3, 0, 0.6, propPalette.orange, 0.2);
  // A fixed seed gives the same logs each time.
  addWoodpile(kit, -1.3, 0, 0.4, 0.3, new RandomStream(seededRandom(7)));
  // The oar lies almost flat, a little above the ground.
  addOar(kit, [-0.9, 0.03, 1.1], [1.3, 0.02, 1], 0.3, propPalette.red);
});
