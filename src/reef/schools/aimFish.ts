/*
 * Turns a fish's seed, the time and the state of its group into a target point and a speed,
 * written into an `Aim` that the caller owns. Modes with fixed orbits or places return from the
 * switch at once. The others chase prey if there is any, else rest, else head for the group's
 * goal, with a pull back to the group for strays. Nothing here moves a fish.
 */
import { smoothstep } from '../../math/numbers.ts';
import type { SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';
import { schoolConstants } from './schoolConstants.ts';

/** Where a fish wants to be, and how fast it goes there (m/s). */
export interface Aim {
  x: number;
  y: number;
  z: number;
  speed: number;
}

/** Sets what the fish `k` wants; `cruise` is its usual speed (m/s), `prey` the bait that its group hunts. */
export function aimFish(
  sea: SchoolSea,
  group: SchoolGroup,
  k: number,
  cruise: number,
  prey: SchoolGroup | undefined,
  aim: Aim,
) {
  const { goal, home, spin, species } = group;
  const { time, fish } = sea;
  const { homeRadius } = species;
  const seed = fish.seed[k];
  aim.speed = cruise;
  switch (species.mode) {
    case 'mill':
    case 'pair': {
      // At 0.12 radians per second a mill takes about 52 s for a round, a pair at 0.25 about 25 s.
      const angle = time * (species.mode === 'pair' ? 0.25 : 0.12) * spin + 0.8 * seed;
      setRound(aim, home, angle, homeRadius * (0.5 + 0.5 * seed), (seed - 0.5) * 0.4);
      return;
    }
    case 'hover': {
      const angle = 2 * Math.PI * seed + 0.4 * Math.sin(0.3 * time + 9 * seed);
      const level = (fract(7.3 * seed) - 0.5) * 0.8;
      // The square root keeps the cloud from crowding at its middle: a seed of 0.25 already lies
      // at half the radius.
      setRound(aim, home, angle, homeRadius * Math.sqrt(seed), level);
      // Whenever the sine is negative, half of the time, the fish idles at 0.3 of its cruise; at
      // the peak it reaches the full speed.
      aim.speed = cruise * (0.3 + 0.7 * Math.max(0, Math.sin(0.8 * time + 20 * seed)));
      return;
    }
    case 'lurk':
      setRound(aim, home, 0.05 * time + 6 * seed, homeRadius, 0);
      aim.speed = 0.6 * cruise;
      return;
    case 'pile':
      circlePile(sea, group, k, aim);
      return;
  }
  if (prey) {
    // It circles the bait, and now and then darts into it.
    const strikes = Math.sin(0.4 * time + 11 * seed) > 0.8;
    // The sine above passes 0.8 for about 3 s in every 16, shifted by seed, so that the fish don't
    // all dart in together.
    const angle = 0.35 * time * spin + 2 * Math.PI * seed;
    setRound(aim, prey.center, angle, strikes ? 0.5 : 5 + 2 * seed, (seed - 0.5) * 2);
    aim.speed = cruise * (strikes ? 2.2 : 1.3);
  } else if (group.rest > 0) {
    restOnFloor(sea, fish, k, aim);
  } else {
    aim.x = goal.x;
    aim.y = goal.y;
    aim.z = goal.z;
    rejoin(fish, group, k, aim);
  }
}

/** Whoever has lost the others hurries back to them before it goes on. */
function rejoin({ pos }: SchoolFish, { center, count, species }: SchoolGroup, k: number, aim: Aim) {
  // The room a flock needs grows with its count, so its radius grows with the cube root: 64 fish
  // that keep 0.3 m apart give 1.2 m. The pull starts there and is complete at 2.4 m, where the
  // aim is the centre itself and the speed has doubled.
  const reach = species.sep * species.length[1] * Math.cbrt(count);
  const dx = center.x - pos[3 * k];
  const dy = center.y - pos[3 * k + 1];
  const dz = center.z - pos[3 * k + 2];
  const lost = smoothstep(reach, 2 * reach, Math.sqrt(dx * dx + dy * dy + dz * dz));
  aim.x += (center.x - aim.x) * lost;
  aim.y += (center.y - aim.y) * lost;
  aim.z += (center.z - aim.z) * lost;
  aim.speed *= 1 + lost;
}

/** A point on a circle round a centre, and a little above or below it. */
function setRound(
  aim: Aim,
  center: { readonly x: number; readonly y: number; readonly z: number },
  angle: number,
  radius: number,
  above: number,
) {
  aim.x = center.x + radius * Math.cos(angle);
  aim.y = center.y + above;
  aim.z = center.z + radius * Math.sin(angle);
}

function circlePile({ waters, fish, time }: SchoolSea, group: SchoolGroup, k: number, aim: Aim) {
  const { goal, species, zone, spin } = group;
  const { ceiling, depth, homeRadius } = species;
  const seed = fish.seed[k];
  // The fourth number of a fish's slot picks its pile. If that finds none it takes the first, and
  // in a zone without piles it circles the goal.
  const pile = zone.piles?.[fish.slot[4 * k + 3]] ?? zone.piles?.[0];
  const x = pile ? pile[0] : goal.x;
  const z = pile ? pile[1] : goal.z;
  const angle = 0.2 * time * spin * (0.7 + 0.6 * seed) + 2 * Math.PI * seed;
  const radius = 0.5 + homeRadius * (0.4 + 0.6 * seed);
  aim.x = x + radius * Math.cos(angle);
  aim.z = z + radius * Math.sin(angle);
  // Read at the point on the circle, so x and z must be set before; the height then follows the
  // ground around the pile.
  const floor = -waters.depthAt(aim.x, aim.z);
  const layer = depth[0] + (depth[1] - depth[0]) * fract(5.7 * seed);
  aim.y = floor + schoolConstants.clearance + 0.3 + (ceiling - floor) * layer;
}

function restOnFloor({ waters }: SchoolSea, { pos }: SchoolFish, k: number, aim: Aim) {
  aim.x = pos[3 * k];
  aim.z = pos[3 * k + 2];
  // Uses the fish's own x and z, so it settles straight down where it is, 4 cm above the floor,
  // solid reef included.
  aim.y = waters.floorAt(aim.x, aim.z) + 0.04;
  aim.speed = 0;
}

/**
 * Stays from 0 up to 1 for negative numbers too: -0.25 gives 0.75.
 */
function fract(x: number): number {
  return x - Math.floor(x);
}
