/*
 * Plants each kind in `reefKinds` on a centred grid so that they can be compared. One `ReefPlacer`
 * collects the items over a test seabed of constant depth, then a second pass shrinks and lifts
 * them. `DrawnReef` is built last, from the items as they then stand.
 */
import { seededRandom } from '../math/numbers.ts';
import type { Stand } from '../testing/Stand.ts';
import { DrawnReef } from './drawing/DrawnReef.ts';
import { buildReefVariants } from './organisms/buildReefVariants.ts';
import { type ReefKindName, reefKinds } from './placement/kinds/reefKinds.ts';
import { ReefFloor } from './placement/ReefFloor.ts';
import { ReefPlacer } from './placement/ReefPlacer.ts';
import { testSeabed } from './testSeabed.ts';

/** They are planted in deep water and then raised to the stand. */
const DEPTH = 30;
const COLUMNS = 6;
const STEP = 0.9;

/** Every kind of coral, sponge and weed side by side. */
export default {
  size: [COLUMNS * STEP, 0.6, 5 * STEP],
  lookAt: [0, 0.2, 0],
  place({ scene, spot }) {
    const { kinds, models } = buildReefVariants();
    const seabed = testSeabed(() => DEPTH);
    const placer = new ReefPlacer(seabed, models, new ReefFloor(seabed.heightAt));
    const rng = seededRandom(11);
    const names = Object.keys(reefKinds) as ReefKindName[];
    const rows = Math.ceil(names.length / COLUMNS);
    names.forEach((name, k) => {
      const column = k % COLUMNS;
      // Columns are centred on the spot: with six of them, 0.9 apart, x runs from -2.25 to 2.25
      // around it.
      const x = spot.x + (column - (COLUMNS - 1) / 2) * STEP;
      const z = spot.z + (Math.floor(k / COLUMNS) - (rows - 1) / 2) * STEP;
      placer.place(name, x, z, rng, { allow: 1 });
    });
    const { items } = placer;
    for (const item of [...items.hard, ...items.soft]) {
      // Rocks and the largest sponges would hide their neighbours.
      const shrunk = Math.min(1, (0.45 * STEP) / item.radius);
      item.s *= shrunk;
      item.radius *= shrunk;
      // Scales the height above the planting floor, not the raw y: an item at -29.6 that shrinks
      // by half ends 0.2 above the spot.
      item.y = spot.y + (item.y + DEPTH) * shrunk;
    }
    const reef = new DrawnReef(items, kinds);
    scene.add(reef.group);
    return { update: (_dt, camera) => reef.update(camera) };
  },
} satisfies Stand;
