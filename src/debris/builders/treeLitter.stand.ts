/*
 * Lays out a small scene of fallen leaves and a twig by giving debrisStand four placing functions,
 * the first of which piles up a heap.
 */
import { debrisStand } from '../../testing/debrisStand.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { addDriftStick } from './driftStick.ts';
import { addFallenLeaf } from './fallenLeaf.ts';

function heap(site: DebrisSite, x: number, z: number) {
  for (let leaf = 0; leaf < 40; leaf++) {
    const angle = 2 * Math.PI * site.rand();
    // An evenly drawn distance, with no square root, crowds the leaves toward the middle.
    const away = 0.5 * site.rand();
    addFallenLeaf(site, x + away * Math.cos(angle), z + away * Math.sin(angle), 0.02 * site.rand());
  }
}

/** A drift of leaves, a few single ones and a twig, on the valley's soil. */
export default debrisStand(
  0.35,
  [
    heap,
    (site, x, z) => addFallenLeaf(site, x + 0.25, z),
    (site, x, z) => addFallenLeaf(site, x + 0.1, z + 0.1),
    (site, x, z) => addDriftStick(site, x, z, 0.5, 0.5, 0.009, { fallen: true, twigs: 1 }),
  ],
  { at: [27, -208] },
);
