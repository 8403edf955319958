import { Vector3 } from 'three';
import type { SchoolSea } from './SchoolSea.ts';
import { stepGroup } from './stepGroup.ts';

const STEPS = 40;

/**
 * Steps all groups for a moment, half of the time in fright, and takes them back to where they were. So their
 * code is compiled and the floors are known before the first frame, which would stutter otherwise.
 */
export function warmUpSchools(sea: SchoolSea) {
  const { fish, groups } = sea;
  const fishBefore = [fish.pos, fish.vel, fish.head, fish.panic, fish.leap].map(values => values.slice());
  const groupsBefore = groups.map(({ goal, timer, alarm, ball, rest, breath, jumpTimer }) => {
    return { goal: goal.clone(), state: { timer, alarm, ball, rest, breath, jumpTimer } };
  });
  const threat = new Vector3();
  for (let i = 0; i < STEPS; i++) {
    for (const group of groups) {
      threat.copy(group.center);
      threat.x += 1.5;
      stepGroup(sea, group, 1 / 60, i % 2 === 1 ? threat : undefined);
    }
  }
  [fish.pos, fish.vel, fish.head, fish.panic, fish.leap].forEach((values, i) => {
    values.set(fishBefore[i]);
  });
  fish.prev.set(fish.pos);
  groups.forEach((group, i) => {
    const { goal, state } = groupsBefore[i];
    Object.assign(group, state);
    group.goal.copy(goal);
    group.center.copy(group.home);
  });
}
