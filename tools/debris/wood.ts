/*
 * Lays out three pieces of driftwood, each as a main limb with two smaller ones growing out of it.
 * Every limb becomes a sheet of its own, which is given the other limbs it touches so that their
 * skins can meet. The sheets of one piece share a square map, so their areas must not overlap,
 * margins included.
 */
import type { Timber } from './driftwood.ts';
import { Limb } from './Limb.ts';
import type { Sheet } from './Sheet.ts';
import { woodSheet } from './woodSheet.ts';

/** Two metres of a trunk, with the stumps of two boughs. */
export function trunk(): Sheet[] {
  // All limbs of a piece get the same timber: `woodSheet` derives lumps and fillet from it, and
  // with different values the skins would not meet at the forks.
  const timber: Timber = { girth: 0.11, lumps: 0.1, flutes: 0.16, fillet: 0.05, twist: 1.1 };
  // The radii need not be as many as the points: here 7 go with 5.
  const stem = new Limb(
    [
      [-0.95, -0.02, 0.015],
      [-0.5, 0.012, -0.012],
      [0, 0.02, 0.008],
      [0.45, -0.005, 0.014],
      [0.9, 0.015, -0.02],
    ],
    [0.118, 0.108, 0.105, 0.1, 0.094, 0.09, 0.072],
  );
  // The first point lies near the middle of the stem, which is about 0.1 thick there, so the
  // beginning stays hidden in its wood.
  const stump = new Limb(
    [
      [0.3, 0, 0],
      [0.38, 0.075, 0.04],
      [0.45, 0.15, 0.06],
    ],
    [0.05, 0.042, 0.034],
    true,
  );
  const spur = new Limb(
    [
      [-0.38, 0, 0],
      [-0.31, -0.02, -0.08],
      [-0.27, -0.03, -0.135],
    ],
    [0.045, 0.034, 0.026],
    true,
  );
  // Only the stem has a `start`: both its ends are broken, and `woodSheet` adds a knot to it for
  // each limb that leaves it. The areas keep 16 texels between them, as 8 + 800 = 808 and the next
  // begins at 824; that leaves room for two painted margins of 5.
  return [
    woodSheet(stem, [stump, spur], {
      area: [8, 8, 1008, 800],
      cells: [120, 36],
      seed: 3.7,
      timber,
      knots: [
        [0.22, 0.3, 0.03],
        [0.58, 0.62, 0.024],
        [0.83, 0.1, 0.02],
        [0.45, 0.92, 0.018],
      ],
      start: 0.085,
      end: 0.075,
    }),
    woodSheet(stump, [stem], {
      area: [8, 824, 400, 190],
      cells: [20, 16],
      seed: 9.1,
      timber,
      end: 0.025,
    }),
    woodSheet(spur, [stem], {
      area: [424, 824, 400, 190],
      cells: [20, 16],
      seed: 15.3,
      timber,
      end: 0.02,
    }),
  ];
}

/** A crooked branch that forks once, with a short twig. */
export function branchA(): Sheet[] {
  const timber: Timber = { girth: 0.035, lumps: 0.08, flutes: 0.14, fillet: 0.016, twist: 3 };
  const stem = new Limb(
    [
      [-0.22, -0.07, 0.03],
      [-0.12, -0.01, 0.0],
      [-0.02, 0.0, -0.02],
      [0.08, -0.05, 0.01],
      [0.2, -0.07, 0.07],
    ],
    [0.024, 0.022, 0.021, 0.017, 0.013, 0.009],
  );
  const fork = new Limb(
    [
      [-0.04, 0, -0.02],
      [0.04, 0.05, -0.05],
      [0.1, 0.12, -0.07],
      [0.17, 0.16, -0.12],
    ],
    [0.018, 0.015, 0.012, 0.007],
    true,
  );
  // Leaves the stem near its second point, on the other side of the fork's beginning.
  const twig = new Limb(
    [
      [-0.13, -0.01, 0],
      [-0.14, 0.03, 0.04],
      [-0.11, 0.07, 0.08],
    ],
    [0.012, 0.009, 0.006],
    true,
  );
  return threeLimbs([stem, fork, twig], timber, 21);
}

/** A longer one, whose fork is nearly as strong as itself. */
export function branchB(): Sheet[] {
  const timber: Timber = { girth: 0.04, lumps: 0.08, flutes: 0.16, fillet: 0.018, twist: -2.2 };
  const stem = new Limb(
    [
      [-0.26, -0.1, -0.02],
      [-0.14, -0.04, 0.02],
      [0, 0, 0],
      [0.1, 0.07, 0.02],
      [0.2, 0.16, 0.0],
    ],
    [0.03, 0.027, 0.026, 0.019, 0.014, 0.009],
  );
  const fork = new Limb(
    [
      [-0.03, 0, 0],
      [0.07, -0.01, -0.05],
      [0.16, -0.06, -0.07],
      [0.26, -0.07, -0.11],
    ],
    [0.021, 0.017, 0.013, 0.007],
    true,
  );
  const twig = new Limb(
    [
      [-0.12, -0.03, 0.02],
      [-0.07, 0.0, 0.06],
      [-0.05, 0.05, 0.085],
    ],
    [0.014, 0.01, 0.007],
    true,
  );
  return threeLimbs([stem, fork, twig], timber, 34);
}

/**
 * The order counts: the first limb is broken at both ends and carries the forks, the other two
 * begin inside it. Each gets a seed of its own, so that their grain differs: 21 gives 21, 26 and
 * 30. Downwards the areas end at 438, 784 and 1010, which keeps the last margin within the map's
 * 1024.
 */
function threeLimbs([stem, fork, twig]: readonly [Limb, Limb, Limb], timber: Timber, seed: number): Sheet[] {
  return [
    woodSheet(stem, [fork, twig], {
      area: [8, 8, 1008, 430],
      cells: [96, 24],
      seed,
      timber,
      knots: [
        [0.3, 0.4, 0.008],
        [0.72, 0.8, 0.006],
      ],
      start: 0.012,
      end: 0.008,
    }),
    woodSheet(fork, [stem, twig], {
      area: [8, 454, 1008, 330],
      cells: [64, 20],
      seed: seed + 5,
      timber,
      knots: [[0.55, 0.3, 0.005]],
      end: 0.008,
    }),
    woodSheet(twig, [stem, fork], {
      area: [8, 800, 600, 210],
      cells: [32, 14],
      seed: seed + 9,
      timber,
      end: 0.006,
    }),
  ];
}
