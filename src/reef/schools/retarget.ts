/*
 * Picks where a group swims next and for how long. Patrolling and cruising groups follow their
 * zone's path; the others, and any group in flight, try random points until one suits the species,
 * and go home if none does.
 */
import { clamp } from '../../math/numbers.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { Range, SchoolMode } from './SchoolSpecies.ts';
import type { SchoolWaters } from './SchoolWaters.ts';

/** Seconds for which a goal holds. */
const PATIENCE: Partial<Record<SchoolMode, Range>> = {
  solo: [12, 25],
  lurk: [12, 25],
  forage: [3, 7],
  surface: [10, 20],
};
const USUAL_PATIENCE: Range = [6, 12];
const TRIES = 24;
/** A fleeing group tries so often to get away before it takes any goal. */
const FLIGHTS = 16;

/** Chooses a group's next goal, if possible in the direction (x, z) in which it flees. */
export function retarget(
  waters: SchoolWaters,
  group: SchoolGroup,
  flight?: { readonly x: number; readonly z: number },
) {
  const { species, zone, center, home, heading, random } = group;
  const { mode, homeRadius } = species;
  if (!flight && (mode === 'patrol' || mode === 'cruise') && zone.path && zone.path.length > 1) {
    const [x, z] = zone.path[nextOnPath(group, zone.path.length)];
    setGoal(waters, group, x, z);
    return;
  }
  for (let i = 0; i < TRIES; i++) {
    const away = i < FLIGHTS ? flight : undefined;
    let { x, z } = center;
    let angle: number;
    let distance: number;
    if (away) {
      // Each failure widens the angle, from 0.3 rad to either side at first to about 1.4 at the
      // sixteenth try.
      angle = Math.atan2(away.z, away.x) + (random() - 0.5) * (0.6 + 0.15 * i);
      distance = 6 + 6 * random();
    } else if (mode === 'surface') {
      angle = Math.atan2(heading.z, heading.x) + (random() - 0.5) * 1.6;
      distance = 15 + 20 * random();
    } else {
      ({ x, z } = home);
      angle = 2 * Math.PI * random();
      // The square root spreads the points evenly over the disc instead of crowding them at its
      // centre.
      distance = Math.sqrt(random()) * Math.max(homeRadius, 0.8 * zone.r);
    }
    x += Math.cos(angle) * distance;
    z += Math.sin(angle) * distance;
    const isAstray = mode === 'surface' && !away && Math.hypot(x - zone.x, z - zone.z) > zone.r;
    if (isAstray || !waters.fits(species, zone, x, z)) continue;
    // Over sand the floor may stand at most 0.1 m above the plain depth: at 5 m a floor at -4.8 is
    // refused.
    if (zone.sand && waters.floorAt(x, z) > 0.1 - waters.depthAt(x, z)) continue;
    setGoal(waters, group, x, z);
    return;
  }
  group.goal.copy(home);
  // A short wait, since home is only a makeshift.
  group.timer = 4;
}

function nextOnPath(group: SchoolGroup, length: number): number {
  // Goes two to four points on. From point 8 of 10 a step of 3 would reach 11, so the group turns
  // round and takes point 6; the clamp serves very short paths.
  let next = group.pathIndex + group.pathDir * (2 + Math.floor(3 * group.random()));
  if (next < 0 || next >= length) {
    group.pathDir = -group.pathDir;
    next = clamp(group.pathIndex + 2 * group.pathDir, 0, length - 1);
  }
  group.pathIndex = next;
  return next;
}

function setGoal(waters: SchoolWaters, group: SchoolGroup, x: number, z: number) {
  const { species, goal, random } = group;
  goal.set(x, waters.goalHeight(species, x, z, random()), z);
  const [shortest, longest] = PATIENCE[species.mode] ?? USUAL_PATIENCE;
  group.timer = shortest + (longest - shortest) * random();
}
