/*
 * Lays out a small yard: two kinds of fence that meet, a water tank, a flagpole and a line of
 * washing.
 */
import { seededRandom } from '../../math/numbers.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import { kitStand } from '../../testing/kitStand.ts';
import { RandomStream } from '../RandomStream.ts';
import { addClothesline } from './addClothesline.ts';
import { addFence } from './addFence.ts';
import { addFlagpole } from './addFlagpole.ts';
import { addWaterTank } from './addWaterTank.ts';

const { red, white, yellow, blue } = propPalette;

export default kitStand(kit => {
  const fence = [
    [-3, 1.5],
    [0.5, 1.5],
    [1.5, 0.5],
  ] as const;
  addFence(kit, fence, () => 0);
  // Starts at the picket fence's last point, so that the two join.
  addFence(
    kit,
    [
      [1.5, 0.5],
      [4, 0.5],
    ],
    () => 0,
    'rail',
  );
  addWaterTank(kit, -2, 0, 0);
  addFlagpole(kit, 3.5, 0, 0, 3.5);
  // The poles are 2.2 high, and the line is tied 0.1 below their tops.
  for (const x of [0, 3]) kit.cyl('wood', x, 0, -0.5, 0.04, 0.05, 2.2, { segs: 6 });
  addClothesline(kit, [0, 2.1, -0.5], [3, 2.1, -0.5], new RandomStream(seededRandom(7)), [
    red,
    white,
    yellow,
    blue,
  ]);
});
