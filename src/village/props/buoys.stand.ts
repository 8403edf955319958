/*
 * Shows a string of buoys before a wall, the three shapes side by side, and a hook and a loop on a
 * rod.
 */
import { seededRandom } from '../../math/numbers.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import { kitStand } from '../../testing/kitStand.ts';
import { RandomStream } from '../RandomStream.ts';
import { addBuoy, addBuoyString } from './buoys.ts';
import { addHangLoop, addHook } from './hangers.ts';

const { red, white, yellow, black, orange } = propPalette;

export default kitStand(kit => {
  kit.box('wood', 0, 0.6, -0.2, 2, 1.2, 0.06);
  // The fixed seed keeps the string the same on each run.
  addBuoyString(kit, [-0.9, 1.1, -0.02], [0.5, 1.1, -0.02], 5, new RandomStream(seededRandom(7)));
  addBuoy(kit, -0.4, 0, 0.3, red, white);
  // Raised by 0.1 because this shape's stick reaches 0.12 below its foot.
  addBuoy(kit, 0, 0.1, 0.3, yellow, black, 1);
  addBuoy(kit, 0.4, 0, 0.3, orange, orange, 2);
  kit.rod('wood', [0.5, 1, 0], [1, 1, 0], 0.06);
  addHook(kit, 0.7, 1, 0);
  addHangLoop(kit, [0.9, 0.95, 0.03], [0.9, 0.8, 0.03]);
});
