/*
 * Fences a porch with up to four straight runs: two along the front, on either side of the stairs,
 * and one along each side. Each run carries its own rails, filling and collider, and very short
 * ones are dropped. A net may hang over the front rail left of the stairs; it is a bent grid whose
 * points are computed from their place along and across the rail.
 */
import { clamp } from '../../math/numbers.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import { gridShape } from '../../render/kit/shapes/gridShape.ts';
import type { House } from './House.ts';
import { FACES } from './OpeningStyle.ts';
import type { PorchPlan } from './PorchPlan.ts';

/** The rail around a porch, open where the stairs begin, and the net that may hang over it. */
export function addPorchRails(house: House, porch: PorchPlan) {
  const { railNet } = house.spec;
  const { left, right, wallZ, postZ, deckY, openingLeft, openingRight } = porch;
  if (railNet && openingLeft - left > 1) addRailNet(house, porch, railNet);
  addPorchRailRun(house, porch, left + 0.08, postZ, openingLeft, postZ);
  addPorchRailRun(house, porch, openingRight, postZ, right - 0.08, postZ);
  addPorchRailRun(house, porch, left + 0.08, wallZ + 0.08, left + 0.08, postZ);
  addPorchRailRun(house, porch, right - 0.08, wallZ + 0.08, right - 0.08, postZ);
  for (const x of [openingLeft, openingRight]) {
    // Thinner than the 0.12 posts that `addPorchPosts` may set at the same two places, so there it
    // disappears inside them.
    house.kit.box('wood', x, deckY + 0.5, postZ, 0.106, 1, 0.106, { grain: 1, ...house.trimFinish() });
  }
}

/** One straight run, along the front or along a side. */
function addPorchRailRun(
  house: House,
  { deckY, rail }: PorchPlan,
  x0: number,
  z0: number,
  x1: number,
  z1: number,
) {
  const { kit, frame } = house;
  const length = Math.hypot(x1 - x0, z1 - z0);
  // Stairs close to a corner leave almost no front run; it then gets neither rail nor collider.
  if (length < 0.2) return;
  const at = (fraction: number, height: number) =>
    [x0 + (x1 - x0) * fraction, deckY + height, z0 + (z1 - z0) * fraction] as const;
  kit.beam('wood', at(0, 0.86), at(1, 0.86), 0.1, 0.045, house.trimFinish());
  kit.beam('wood', at(0, 0.13), at(1, 0.13), 0.07, 0.045, house.trimFinish());

  if (rail === 'balusters') {
    // A run of 2 has 16 gaps and so 15 balusters, 0.125 apart. The loop leaves out both ends,
    // where posts or corners are.
    const gaps = Math.floor(length / 0.12);
    for (let k = 1; k < gaps; k++) {
      // The balusters reach from 0.14 to 0.85, into both rails, so their end faces are hidden and
      // can be skipped.
      kit.box('wood', ...at(k / gaps, 0.495), 0.034, 0.71, 0.034, {
        grain: 1,
        skip: FACES.topAndBottom,
        ...house.trimFinish(),
      });
    }
  } else {
    const bays = Math.max(1, Math.round(length / 1.1));
    for (let k = 0; k < bays; k++) {
      const start = k / bays;
      const end = (k + 1) / bays;
      kit.beam('wood', at(start, 0.16), at(end, 0.83), 0.035, 0.07, house.trimFinish());
      // A little slimmer than the first diagonal, so that their faces don't coincide where they
      // cross.
      kit.beam('wood', at(start, 0.83), at(end, 0.16), 0.03, 0.07, house.trimFinish());
    }
  }

  // The collider isn't turned, so this works for runs parallel to x or z, as the four above are.
  const alongX = Math.abs(x1 - x0) > Math.abs(z1 - z0);
  const [x, y, z] = at(0.5, 0.55);
  frame.addBoxL(x, y, z, alongX ? length / 2 : 0.06, 0.55, alongX ? 0.06 : length / 2, { tag: 'porchRail' });
}

/** A fishing net thrown over the rail left of the stairs: a short end inside, a long one outside. */
function addRailNet({ kit, rand }: House, { left, stairX, deckY, postZ }: PorchPlan, color: Rgb) {
  const x0 = left + 0.2;
  const length = stairX - 0.8 - x0;
  const rail = deckY + 0.9;
  const overRail = 0.35;
  const net = gridShape(10, 8, (i, j) => {
    const along = i / 10;
    const over = j / 8;
    const inside = over < overRail;
    // Runs from 0 on the rail to 1 at either free edge. At j = 4, `over` is 0.5, so `down` is 0.15
    // / 0.65 = 0.23 and the point hangs about 0.18 below the rail, before the droop. Droop and
    // folds scale with it too, which keeps the net on the rail.
    const down = inside ? (overRail - over) / overRail : (over - overRail) / (1 - overRail);
    const droop = Math.sin(along * Math.PI) * 0.06 * down;
    const out = inside ? -0.05 - 0.05 * down : 0.06 + 0.1 * down;
    const fold = Math.sin(17 * along + 2 * over) * 0.035 * down;
    const tilt = Math.hypot(0.3, 1);
    return {
      p: [x0 + along * length, rail - down * (inside ? 0.35 : 0.78) - droop, postZ + out + fold],
      n: [0, 0.3 / tilt, (inside ? -1 : 1) / tilt],
      uv: [along * length, 1.2 * over],
    };
  });
  const seed = rand.next();
  kit.part('net', net, 0, 0, 0, {
    tint: color,
    // The second value is 0 on the rail and grows with the distance below it: 0.39 at 0.78.
    data: (_x, y) => [seed, 0.5 * clamp(rail - y, 0, 1), 0.04, 0],
  });
}
