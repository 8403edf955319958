/*
 * Moves a bait school by giving each fish a place and a wished velocity, then pulling it there
 * like a damped spring. Two shapes are worked out from the fish's slot, a cloud ahead of the group
 * and a ball turning round its middle, and group.ball blends them from 0 to 1. The group's center,
 * radius and timer must be up to date before the call. Results go straight into the pos, vel and
 * panic arrays that all groups share.
 */
import { Vector3 } from 'three';
import { retarget } from './retarget.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';
import type { SchoolWaters } from './SchoolWaters.ts';

/** Turns of the ball, radians per second. */
const SPIN = 0.9;
/** The school travels as a cloud of these proportions, along its way, across it and in height. */
const CLOUD = { along: 2.4, across: 1.1, height: 0.55 } as const;

/**
 * Scratch vectors, overwritten at each use; none carries a value from one step to the next.
 */
const direction = new Vector3();
const lead = new Vector3();
const place = new Vector3();
const wanted = new Vector3();
const velocity = new Vector3();

/** Bait travels as a long cloud; when something comes near it closes up into a turning ball. */
export function stepBait(sea: SchoolSea, group: SchoolGroup, dt: number, threat: Vector3 | undefined) {
  const { fish, waters, time } = sea;
  const { species, center, goal, heading, count, offset, random, spin } = group;
  const { max, burst, flee, ceiling } = species;
  const length = species.length[1];
  const distance = threat ? center.distanceTo(threat) : Infinity;
  const isAlarmed = distance < 14 + group.radius || isHunted(sea, group);
  // The ball closes faster than it opens: with a dt of 0.1 s, alarm covers 8 % of the remaining
  // way, calm only 1.5 %.
  group.ball += (Number(isAlarmed) - group.ball) * Math.min(1, dt * (isAlarmed ? 0.8 : 0.15));
  const { ball } = group;

  if (group.timer <= 0 || center.distanceTo(goal) < 3) {
    const flees = threat !== undefined && distance < 8;
    retarget(waters, group, flees ? direction.subVectors(center, threat) : undefined);
  }
  const speed = species.cruise * length * (1 - 0.75 * ball) * 3;
  direction.subVectors(goal, center);
  // A goal within 0.1 m gives no usable direction, so the old heading stays.
  if (direction.length() > 0.1) heading.lerp(direction.normalize(), Math.min(1, 0.5 * dt)).normalize();

  lead.copy(center).addScaledVector(heading, 1.5 * speed);
  // Size follows the cube root of the number of fish, as volume does: 1000 fish give 0.8 + 0.9 =
  // 1.7.
  const scale = 0.8 + 0.09 * Math.cbrt(count);
  const lowest = 0.6 + highestFloor(waters, lead, 2 * scale);
  const along = scale * CLOUD.along;
  const across = scale * CLOUD.across;
  for (let k = offset; k < offset + count; k++) {
    const sx = fish.slot[4 * k];
    const sy = fish.slot[4 * k + 1];
    const sz = fish.slot[4 * k + 2];
    const reach = fish.slot[4 * k + 3] * scale;
    // No fish is asked to go round faster than it can swim: that would draw them all into a thin pipe.
    const turn =
      spin * Math.min(SPIN, (0.75 * max * length) / (Math.sqrt(sx * sx + sz * sz) * reach + 0.001));
    // The angle comes from the running time, so no fish needs a stored angle and the slots stay as
    // they are.
    const sin = Math.sin(turn * time);
    const cos = Math.cos(turn * time);
    const x = (sx * cos - sz * sin) * reach;
    const z = (sx * sin + sz * cos) * reach;
    place.set(
      lead.x + along * sx * heading.x - across * sz * heading.z,
      lead.y + CLOUD.height * scale * sy,
      lead.z + along * sx * heading.z + across * sz * heading.x,
    );
    place.x += (center.x + x - place.x) * ball;
    place.y += (center.y + 0.8 * sy * reach - place.y) * ball;
    place.z += (center.z + z - place.z) * ball;
    const travel = speed * (1 - ball);
    // In the ball the wish is the tangent of the circle: at x = 1, z = 0 and a turn of 0.9 it is
    // 0.9 m/s along z.
    wanted.set(heading.x * travel - z * turn * ball, 0, heading.z * travel + x * turn * ball);

    const at = 3 * k;
    let panic = Math.max(0, fish.panic[k] - dt);
    if (threat) {
      const dx = fish.pos[at] - threat.x;
      const dy = fish.pos[at + 1] - threat.y;
      const dz = fish.pos[at + 2] - threat.z;
      const gap = Math.sqrt(dx * dx + dy * dy + dz * dz) + 0.001;
      if (gap < flee) {
        // Fright is 0 at the flee distance and nears 1 at the threat. Halfway it is 0.5, which
        // shifts the place by up to 1.1 m sideways.
        const fright = 1 - gap / flee;
        place.x += (2.2 * fright * dx) / gap;
        place.y += (1.2 * fright * dy) / gap;
        place.z += (2.2 * fright * dz) / gap;
        wanted.x += (fright * burst * length * dx) / gap;
        wanted.z += (fright * burst * length * dz) / gap;
        panic = Math.max(panic, fright);
      }
    }
    fish.panic[k] = panic;
    // Limits come after the flight, which may have pushed the place out of the water. Where the
    // two cross, the ceiling wins.
    place.y = Math.min(ceiling - 0.2, Math.max(lowest, place.y));

    velocity.set(fish.vel[at], fish.vel[at + 1], fish.vel[at + 2]);
    const ax = (place.x - fish.pos[at]) * 2.5 + (wanted.x - velocity.x) * 2.2 + (random() - 0.5) * 0.6;
    const ay = (place.y - fish.pos[at + 1]) * 2.5 + (wanted.y - velocity.y) * 2.2;
    const az = (place.z - fish.pos[at + 2]) * 2.5 + (wanted.z - velocity.z) * 2.2 + (random() - 0.5) * 0.6;
    velocity.set(velocity.x + ax * dt, velocity.y + ay * dt, velocity.z + az * dt);
    // Panic of 0.5 allows a speed halfway between max and burst.
    velocity.clampLength(0, (max + (burst - max) * panic) * length);
    fish.vel[at] = velocity.x;
    fish.vel[at + 1] = velocity.y;
    fish.vel[at + 2] = velocity.z;
    fish.pos[at] += velocity.x * dt;
    fish.pos[at + 1] += velocity.y * dt;
    fish.pos[at + 2] += velocity.z * dt;
  }
}

/** A patrol is near. */
function isHunted({ groups }: SchoolSea, { center, radius }: SchoolGroup): boolean {
  for (const group of groups) {
    if (group.active && group.species.mode === 'patrol' && group.center.distanceTo(center) < 12 + radius) {
      return true;
    }
  }
  return false;
}

/** At a place, and in four directions round it. */
function highestFloor(waters: SchoolWaters, { x, z }: Vector3, reach: number): number {
  let highest = waters.floorAt(x, z);
  for (let i = 1; i < 5; i++) {
    const angle = 0.4 * Math.PI * i;
    highest = Math.max(highest, waters.floorAt(x + reach * Math.cos(angle), z + reach * Math.sin(angle)));
  }
  return highest;
}
