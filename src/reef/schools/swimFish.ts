/*
 * Moves a single fish of a group that swims freely. Forces from neighbours, goal, threat and water
 * add up in one shared vector, are capped, and change the velocity; the velocity is then held to
 * the species' pace and moves the fish. The helpers work on the module's force, velocity and aim,
 * so one fish must be finished before the next begins. A leaping fish passes from rising to
 * flying, where only gravity acts, and back to swimming when it falls in.
 */
import { Vector3 } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { clamp } from '../../math/numbers.ts';
import { type Aim, aimFish } from './aimFish.ts';
import { Leap, UNKNOWN_FLOOR } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';
import type { SchoolMode } from './SchoolSpecies.ts';
import { schoolConstants } from './schoolConstants.ts';
import { splash } from './splash.ts';

/** These may stand still. */
const STILL: ReadonlySet<SchoolMode> = new Set(['hover', 'solo', 'mill', 'lurk', 'pile', 'glide']);
/** Floors are looked up every so many frames. */
const FLOOR_FRAMES = 4;
/** How fast a fish rises over a coral head that it comes upon (m/s). */
const LIFT = 1;

const force = new Vector3();
const velocity = new Vector3();
const aim: Aim = { x: 0, y: 0, z: 0, speed: 0 };

/** Moves the fish `i` of a group, frightened by a near threat, drawn to near prey. */
export function swimFish(
  sea: SchoolSea,
  group: SchoolGroup,
  i: number,
  dt: number,
  threat: Vector3 | undefined,
  prey: SchoolGroup | undefined,
) {
  const { fish, sums } = sea;
  const { pos, vel, size, speedMul, leap } = fish;
  const { species, offset, random } = group;
  const { mode, accel, ceiling } = species;
  const k = offset + i;
  if (leap[k] === Leap.FLYING) {
    fly(sea, k, dt);
    return;
  }
  const length = size[k];
  const rises = leap[k] === Leap.RISING;
  const cruise = species.cruise * length * speedMul[k];
  velocity.set(vel[3 * k], vel[3 * k + 1], vel[3 * k + 2]);
  // The steps below only add to force, so this one comes first.
  sums.force(fish, group, i, force);
  aimFish(sea, group, k, cruise, prey, aim);
  seek(pos, k, length, species.wGoal);
  const panic = takeFright(sea, group, k, dt, threat);
  // This refreshes the floor and shallow marks that keepInWater and move read, so it must run
  // before both.
  lookAhead(sea, group, k);
  keepInWater(sea, group, k);
  if (rises) force.y += 6;
  // The cap grows with panic: 4 times accel times length when calm, 16 times in full fright, and
  // three times as much again while rising.
  force.clampLength(0, accel * length * 4 * (1 + 3 * panic) * (rises ? 3 : 1));
  velocity.addScaledVector(force, dt);

  holdPace(group, length, cruise, panic, rises);
  move(sea, group, k, dt);
  if (rises && pos[3 * k + 1] > -0.25) {
    leap[k] = Leap.FLYING;
    // Scales the speed over ground to between 1.8 and 2.6 m/s and keeps its direction. The tiny
    // addend guards a fish that rises straight up.
    const run = (1.8 + 0.8 * random()) / (paceOf(velocity) + 1e-6);
    velocity.set(velocity.x * run, 3 + 0.8 * random(), velocity.z * run);
    splash(sea, pos[3 * k], pos[3 * k + 2], velocity.x, velocity.z, length, 0.6);
  } else if (pos[3 * k + 1] > ceiling) {
    pos[3 * k + 1] = ceiling;
    velocity.y = Math.min(0, velocity.y);
  }
  const lowest = fish.floor[k] + (mode === 'glide' ? 0.02 : schoolConstants.clearance);
  if (pos[3 * k + 1] < lowest) {
    // A fish below the floor is lifted bit by bit and not set on it: 0.3 m takes 0.3 s, so it
    // doesn't jump on the screen.
    pos[3 * k + 1] = Math.min(lowest, pos[3 * k + 1] + LIFT * dt);
    velocity.y = Math.max(0, velocity.y);
  }
  vel[3 * k] = velocity.x;
  vel[3 * k + 1] = velocity.y;
  vel[3 * k + 2] = velocity.z;
}

/** Keeps the velocity within what the species can swim. */
function holdPace({ species }: SchoolGroup, length: number, cruise: number, panic: number, rises: boolean) {
  const { mode, max, burst } = species;
  const top = (max + (burst - max) * panic) * length * (rises ? 2 : 1);
  // Modes that may not stand still keep at least 30 % of their cruising speed.
  const least = STILL.has(mode) ? 0 : 0.3 * cruise;
  const speed = velocity.length() + 1e-6;
  if (speed > top || speed < least) velocity.multiplyScalar(clamp(speed, least, top) / speed);
  if (rises) return;
  // Steepness depends on pace, which keeps slow fish level: at 1 m/s over ground most may climb or
  // sink at 0.55 m/s, a turtle at 0.7.
  const climb = (mode === 'turtle' ? 0.3 : 0.15) + 0.4 * paceOf(velocity);
  velocity.y = clamp(velocity.y, -climb, climb);
}

/** Metres per second over ground. */
function paceOf({ x, z }: Vector3): number {
  return Math.sqrt(x * x + z * z);
}

/** Through the air, and back into the water. */
function fly(sea: SchoolSea, k: number, dt: number) {
  const { pos, vel, size, leap } = sea.fish;
  const x = 3 * k;
  const y = x + 1;
  const z = x + 2;
  vel[y] -= GRAVITY * dt;
  pos[x] += vel[x] * dt;
  pos[y] += vel[y] * dt;
  pos[z] += vel[z] * dt;
  // A leap starts just below the surface, so depth alone would end it at once; the fish must also
  // be falling.
  if (pos[y] >= -0.05 || vel[y] >= 0) return;
  leap[k] = Leap.NONE;
  // The splash takes the speed of the impact, so it comes before the water brakes the fish.
  splash(sea, pos[x], pos[z], vel[x], vel[z], size[k], 1.4);
  vel[x] *= 0.5;
  vel[y] *= 0.3;
  vel[z] *= 0.5;
}

/** Steers for the aim, and slows down on arrival. */
function seek(pos: Float32Array, k: number, length: number, weight: number) {
  const dx = aim.x - pos[3 * k];
  const dy = aim.y - pos[3 * k + 1];
  const dz = aim.z - pos[3 * k + 2];
  const distance = Math.sqrt(dx * dx + dy * dy + dz * dz) + 1e-6;
  // Full speed holds until 4 body lengths or 0.3 m from the aim, whichever is more. A fish of 0.2
  // m slows from 0.8 m on and has half its speed at 0.4 m.
  const speed = (aim.speed * Math.min(1, distance / Math.max(0.3, 4 * length))) / distance;
  force.x += (dx * speed - velocity.x) * weight;
  force.y += (dy * speed - velocity.y) * weight;
  force.z += (dz * speed - velocity.z) * weight;
}

/** Flees from a threat; fright wears off within two seconds. */
function takeFright(
  { fish }: SchoolSea,
  group: SchoolGroup,
  k: number,
  dt: number,
  threat: Vector3 | undefined,
): number {
  const { flee, accel } = group.species;
  let panic = Math.max(0, fish.panic[k] - 0.5 * dt);
  if (threat) {
    const dx = fish.pos[3 * k] - threat.x;
    const dy = fish.pos[3 * k + 1] - threat.y;
    const dz = fish.pos[3 * k + 2] - threat.z;
    const square = dx * dx + dy * dy + dz * dz;
    if (square < flee * flee) {
      const distance = Math.sqrt(square) + 1e-4;
      const fright = 1 - distance / flee;
      // The push rises steeply close by: 4.5 times accel at half the flee distance, nearly 15
      // times at the threat.
      const push = ((12 * fright * fright + 3 * fright) * accel) / distance;
      force.x += dx * push;
      force.y += 0.4 * dy * push;
      force.z += dz * push;
      // Panic is full well before contact, from a fright of about 0.56 on.
      panic = Math.max(panic, Math.min(1, 1.8 * fright));
      // One frightened fish ends the rest of the whole group.
      group.rest = 0;
    }
  }
  fish.panic[k] = panic;
  return panic;
}

/** Notes the floor below and ahead, and water that is too shallow or breaks. */
function lookAhead({ fish, waters, frame }: SchoolSea, { species }: SchoolGroup, k: number) {
  const { pos, floor, isShallow } = fish;
  // A quarter of the fish look in each frame, since floors are costly to look up for all; a fish
  // without a known floor looks at once.
  if ((frame + k) % FLOOR_FRAMES !== 0 && floor[k] !== UNKNOWN_FLOOR) return;
  const x = pos[3 * k];
  const z = pos[3 * k + 2];
  const aheadX = x + 0.7 * velocity.x;
  const aheadZ = z + 0.7 * velocity.z;
  // The higher of the floor here and 0.7 s ahead, so a fish starts to rise before it reaches a
  // coral head.
  floor[k] = Math.max(waters.floorAt(x, z), waters.floorAt(aheadX, aheadZ));
  const least = Math.max(species.minDepth, waters.breakDepthFast(aheadX, aheadZ));
  isShallow[k] = Number(waters.depthAt(aheadX, aheadZ) < least);
}

/** Pushes a fish off the floor, the surface and the shore. */
function keepInWater({ fish }: SchoolSea, { species }: SchoolGroup, k: number) {
  const { mode, ceiling } = species;
  const y = fish.pos[3 * k + 1];
  // This soft limit lies above the hard one in swimFish, so the push mostly acts before the lift
  // is needed.
  const lowest = fish.floor[k] + (mode === 'glide' ? 0.03 : schoolConstants.clearance + 0.8 * fish.size[k]);
  if (y < lowest) force.y += (lowest - y) * 8;
  if (fish.isShallow[k]) {
    force.x -= 3 * velocity.x;
    force.z -= 3 * velocity.z;
  }
  // The push starts 0.3 m under the ceiling and reaches 2.4 at it. Leaping fish are let through.
  if (y > ceiling - 0.3 && fish.leap[k] === Leap.NONE) force.y -= (y - ceiling + 0.3) * 8;
  if (mode !== 'turtle') force.y -= 1.5 * velocity.y;
}

/** A fish that would strand turns round on the spot. */
function move({ fish, waters }: SchoolSea, { species }: SchoolGroup, k: number, dt: number) {
  const { pos } = fish;
  const x = pos[3 * k] + velocity.x * dt;
  const z = pos[3 * k + 2] + velocity.z * dt;
  // The depth is looked up only for fish already marked as shallow. One that is stopped keeps its
  // x and z for this step and leaves at half speed, but still moves up or down.
  if (fish.isShallow[k] && waters.depthAt(x, z) < species.minDepth) {
    velocity.x *= -0.5;
    velocity.z *= -0.5;
  } else {
    pos[3 * k] = x;
    pos[3 * k + 2] = z;
  }
  pos[3 * k + 1] += velocity.y * dt;
}
