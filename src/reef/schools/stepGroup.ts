/*
 * Runs one step for one group and picks the way it moves by the mode of its species. The group is
 * measured first, because center and radius feed every later decision. Bait and escorts then go to
 * steppers of their own, while the others choose a goal, gather their sums and swim fish by fish.
 * Goals change when the timer runs out, and for roaming groups also on arrival or in flight.
 */
import { Vector3 } from 'three';
import { retarget } from './retarget.ts';
import { Leap, type SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';
import type { SchoolMode } from './SchoolSpecies.ts';
import { stepBait } from './stepBait.ts';
import { stepEscort } from './stepEscort.ts';
import { swimFish } from './swimFish.ts';

/** These stay where they live; all others are on their way to a goal. */
const SETTLED: ReadonlySet<SchoolMode> = new Set(['mill', 'hover', 'pile', 'lurk']);
/** Patrols hunt bait that is nearer (m). */
const HUNT = 30;

const away = new Vector3();

/** Moves the fish of a group; a threat is what they flee from. */
export function stepGroup(sea: SchoolSea, group: SchoolGroup, dt: number, threat: Vector3 | undefined) {
  const { fish, waters } = sea;
  const { species, center, goal, count } = group;
  const { mode, flee } = species;
  measureGroup(fish, group);
  group.timer -= dt;
  group.alarm = Math.max(0, group.alarm - dt);
  if (mode === 'bait') {
    stepBait(sea, group, dt, threat);
    return;
  }
  if (mode === 'escort' || mode === 'remora') {
    // Until the whale is ready and the group attached, escorts stay where they are.
    if (sea.whale?.ready && group.attached) stepEscort(fish, group, sea.whale, dt);
    return;
  }
  const roams = !SETTLED.has(mode);
  // Only the way over ground counts, and 1.5 is a square, so arrival means within about 1.2 m.
  const hasArrived = (goal.x - center.x) ** 2 + (goal.z - center.z) ** 2 < 1.5;
  if (group.timer <= 0 || (roams && hasArrived)) retarget(waters, group);
  if (mode === 'turtle') breathe(sea, group, dt);
  if (mode === 'glide') rest(group, dt);

  let nearThreat: Vector3 | undefined;
  if (threat) {
    const distance = away.subVectors(center, threat).length();
    // Fish look at the threat only if it is near the group; others are spared the test.
    if (distance < flee + 24 + group.radius) nearThreat = threat;
    // The alarm doubles as a pause: a fleeing group takes a new goal at most once in 4 s, though
    // its fish go on dodging one by one.
    if (roams && group.alarm <= 0 && distance < flee + 4) {
      group.alarm = 4;
      group.rest = 0;
      retarget(waters, group, away);
    }
  }
  const prey = mode === 'patrol' ? findPrey(sea, center) : undefined;
  // Gathered once, before any fish of the group moves, because swimFish draws on these sums.
  sea.sums.gather(sea, group);
  for (let i = 0; i < count; i++) swimFish(sea, group, i, dt, nearThreat, prey);
  if (mode === 'jumper') startLeaps(fish, group, dt);
  face(group);
}

/** Finds the group's middle, and how far it spreads. */
function measureGroup({ pos }: SchoolFish, group: SchoolGroup) {
  const { center, offset, count } = group;
  let x = 0;
  let y = 0;
  let z = 0;
  const end = 3 * (offset + count);
  for (let at = 3 * offset; at < end; at += 3) {
    x += pos[at];
    y += pos[at + 1];
    z += pos[at + 2];
  }
  // The mean divides by count, so a group needs at least one fish.
  center.set(x / count, y / count, z / count);
  let largest = 0;
  // About 16 fish are enough for the spread: of 100 every sixth is measured, and below 32 all are.
  // The 2 m added later make up for those passed over.
  const stride = 3 * Math.max(1, Math.floor(count / 16));
  for (let at = 3 * offset; at < end; at += stride) {
    const dx = pos[at] - center.x;
    const dy = pos[at + 1] - center.y;
    const dz = pos[at + 2] - center.z;
    largest = Math.max(largest, dx * dx + dy * dy + dz * dz);
  }
  group.radius = 2 + Math.sqrt(largest);
}

/** A turtle rises now and then, and stays up for some seconds. */
function breathe({ waters }: SchoolSea, group: SchoolGroup, dt: number) {
  const { center, heading, goal, species, random } = group;
  const before = group.breath;
  group.breath -= dt;
  // True in just one step, when the countdown passes zero. The timer of 14 s outlasts the 12 s
  // until the countdown starts again.
  if (before >= 0 && group.breath < 0) {
    goal.set(center.x + 4 * heading.x, species.ceiling, center.z + 4 * heading.z);
    group.timer = 14;
  }
  if (group.breath < -12) {
    group.breath = 40 + 50 * random();
    retarget(waters, group);
  }
}

/** A ray lies down every minute or so. */
function rest(group: SchoolGroup, dt: number) {
  if (group.rest > 0) group.rest -= dt;
  else if (group.random() < 0.02 * dt) group.rest = 6 + 12 * group.random();
}

function findPrey({ groups }: SchoolSea, center: Vector3): SchoolGroup | undefined {
  let prey: SchoolGroup | undefined;
  for (const group of groups) {
    if (group.species.mode !== 'bait' || !group.active) continue;
    // Depth is left out. With several schools in range, the last in the list is taken.
    if (Math.hypot(group.center.x - center.x, group.center.z - center.z) < HUNT) prey = group;
  }
  return prey;
}

/** Every few seconds one of the group makes for the surface, if it is not too deep. */
function startLeaps({ leap, pos }: SchoolFish, group: SchoolGroup, dt: number) {
  group.jumpTimer -= dt;
  if (group.jumpTimer > 0) return;
  // The timer starts again before the fish is checked, so a pick that is too deep or already
  // leaping uses up this turn.
  group.jumpTimer = 4 + 10 * group.random();
  const k = group.offset + Math.floor(group.random() * group.count);
  if (leap[k] === Leap.NONE && pos[3 * k + 1] > -2.5) leap[k] = Leap.RISING;
}

function face({ goal, center, heading }: SchoolGroup) {
  const x = goal.x - center.x;
  const z = goal.z - center.z;
  const distance = Math.hypot(x, z);
  // Within half a metre of the goal the old heading is kept, which also avoids dividing by zero.
  if (distance > 0.5) heading.set(x / distance, 0, z / distance);
}
