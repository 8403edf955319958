/*
 * Gives a new group its course, its height and a first state for each of its fish, then has
 * `retarget` replace the provisional goal at home. Everything is drawn from the group's own
 * `random` in a fixed sequence, so one more draw shifts all that follow.
 */
import { retarget } from './retarget.ts';
import type { SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolMode } from './SchoolSpecies.ts';
import type { SchoolWaters } from './SchoolWaters.ts';

/** How far fish start from their home (m). */
const SPREAD: Partial<Record<SchoolMode, number>> = {
  ...{ school: 1.5, fry: 1.5, jumper: 1.5, bait: 3 },
  ...{ solo: 0, lurk: 0, glide: 0, turtle: 0, cruise: 0 },
};
const USUAL_SPREAD = 1.2;

/** Puts a group's fish into the water round its home, each with its own length and habits. */
export function placeFish(waters: SchoolWaters, fish: SchoolFish, group: SchoolGroup) {
  const { species, home, count, offset, random, zone } = group;
  const { mode, length, cruise } = species;
  const course = 2 * Math.PI * random();
  const spread = SPREAD[mode] ?? USUAL_SPREAD;
  group.heading.set(Math.cos(course), 0, Math.sin(course));
  home.y = waters.goalHeight(species, home.x, home.z, 0.5);
  group.goal.copy(home);
  group.center.copy(home);
  for (let k = offset; k < offset + count; k++) {
    let { x, z } = home;
    for (let i = 0; i < 10; i++) {
      const tryX = home.x + (random() - 0.5) * 2 * spread;
      const tryZ = home.z + (random() - 0.5) * 2 * spread;
      // A place must be 0.3 m deeper than the species needs; after ten failures the fish starts at
      // home itself.
      if (waters.depthAt(tryX, tryZ) <= species.minDepth + 0.3) continue;
      x = tryX;
      z = tryZ;
      break;
    }
    const y = waters.clampHeight(species, x, z, home.y + (random() - 0.5) * spread * 0.5);
    fish.pos.set([x, y, z], 3 * k);
    // Equal to the position, so that the first displacement is zero.
    fish.prev.set([x, y, z], 3 * k);
    const size = length[0] + (length[1] - length[0]) * random();
    const angle = course + (random() - 0.5) * 0.5;
    fish.size[k] = size;
    fish.head.set([Math.cos(angle), 0, Math.sin(angle)], 3 * k);
    // Cruise counts body lengths per second: 0.8 at a size of 0.3 m is 0.24 m/s.
    fish.vel.set([cruise * size * Math.cos(angle), 0, cruise * size * Math.sin(angle)], 3 * k);
    fish.phase[k] = 2 * Math.PI * random();
    fish.speedMul[k] = 0.85 + 0.3 * random();
    fish.seed[k] = random();
    // An even height with the matching `wide` spreads directions evenly over a sphere.
    const height = 2 * random() - 1;
    const turn = 2 * Math.PI * random();
    const wide = Math.sqrt(1 - height * height);
    const last = random();
    const piles = mode === 'pile' ? zone.piles : undefined;
    // The last number is the index of a pile, or else a share of the radius from 0.45 to 1; the
    // cube root favours the outside.
    const reach = piles ? Math.floor(last * piles.length) : 0.45 + 0.55 * Math.cbrt(last);
    fish.slot.set([wide * Math.cos(turn), height, wide * Math.sin(turn), reach], 4 * k);
  }
  retarget(waters, group);
}
