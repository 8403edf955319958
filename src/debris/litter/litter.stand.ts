import { debrisStand } from '../../testing/debrisStand.ts';
import { addFloat, addNet, addRope } from './fishingGear.ts';
import { addBottle, addFlipFlop, addTyre } from './litter.ts';
import { addPlank } from './plank.ts';
import { addLumberPile, addWheelbarrow } from './yardGear.ts';

/** What people have lost, thrown away or left standing. */
export default debrisStand(0.75, [
  (site, x, z) => addBottle(site, x, z),
  (site, x, z) => addFlipFlop(site, x, z),
  (site, x, z) => addFloat(site, x, z),
  (site, x, z) => addFloat(site, x, z),
  (site, x, z) => addRope(site, x, z),
  (site, x, z) => addRope(site, x, z, true),
  (site, x, z) => addNet(site, x, z, { w: 0.8, d: 0.6 }),
  (site, x, z) => addPlank(site, x, z, 1.3, [0.9, 0.14, 0.025], { paint: 0.4 }),
  (site, x, z) => addTyre(site, x, z),
  (site, x, z) => addWheelbarrow(site, x + 0.4, z, 1.2),
  (site, x, z) => addLumberPile(site, x + 1, z, 1.4, { len: 1.8 }),
]);
