import { Vector3 } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { angleDelta, approach, clamp, smoothstep } from '../../math/numbers.ts';
import type { BirdBay } from './BirdBay.ts';
import type { PerchingBird } from './PerchingBird.ts';

/** A glide down to a perch: where and how fast it began, and how many seconds it takes. */
export interface Landing {
  x0: number;
  y0: number;
  z0: number;
  vx: number;
  vy: number;
  vz: number;
  T: number;
}

/** Places along the way down that must be free. */
const CHECKS = 24;
/** Ways to come in, as turns from straight against the wind. */
const WAYS_IN = [0, 0.45, -0.45, 0.9, -0.9, 1.35, -1.35];

/** Nearer to the perch a bird may still turn on the way down. */
const TURNING_ROOM = 8;

const end = new Vector3();
const start = new Vector3();
const here = new Vector3();

/** Finds the way in that is nearest to the wind and free of lamp posts and roofs; false if there is none. */
export function planApproach(bird: PerchingBird, bay: BirdBay): boolean {
  findEnd(bird, bay);
  for (const turn of WAYS_IN) {
    bird.approachTurn = turn;
    findApproach(bird, bay, start);
    if (isFree(bay, share => here.lerpVectors(start, end, share))) return true;
  }
  return false;
}

/** Where the way down begins: some way downwind of the perch, and higher. */
export function findApproach(bird: PerchingBird, bay: BirdBay, out: Vector3): Vector3 {
  const { perch, habits, approachTurn } = bird;
  if (!perch) return out;
  bay.perchPosition(perch, out);
  const distance = bay.wind.lengthSq() > 0 ? habits.approach : 0;
  const yaw = bay.windYaw + Math.PI + approachTurn;
  out.x += distance * Math.sin(yaw);
  out.y += habits.approachHeight;
  out.z += distance * Math.cos(yaw);
  return out;
}

/** Begins to come down onto the reserved perch; false if it flies away from it, or something is in the way. */
export function beginLanding(bird: PerchingBird, bay: BirdBay): boolean {
  const { f, land } = bird;
  findEnd(bird, bay);
  const dx = end.x - f.x;
  const dz = end.z - f.z;
  const ground = Math.hypot(dx, dz);
  if (ground > TURNING_ROOM && dx * f.vx + dz * f.vz < 0) return false;
  land.x0 = f.x;
  land.y0 = f.y;
  land.z0 = f.z;
  land.vx = f.vx;
  land.vy = f.vy;
  land.vz = f.vz;
  land.T = clamp((Math.hypot(ground, end.y - f.y) / Math.max(4, f.speed)) * 1.7, 1.2, 4);
  if (!isFree(bay, share => follow(land, share, here))) return false;
  bird.t = 0;
  return true;
}

function isFree(bay: BirdBay, wayTo: (share: number) => Vector3): boolean {
  const above = end.y + 0.1;
  for (let k = 1; k < CHECKS; k++) {
    const { x, y, z } = wayTo(k / CHECKS);
    if (bay.things.blocks(here, above) || y < bay.terrain.heightAt(x, z) + 0.05) return false;
  }
  return true;
}

/** Follows a curve that ends on the perch, slower and slower; true once it stands there. */
export function comeDown(bird: PerchingBird, bay: BirdBay, dt: number): boolean {
  const { f, land } = bird;
  bird.t += dt;
  findEnd(bird, bay);
  const s = Math.min(1, bird.t / land.T);
  follow(land, s, here);
  f.x = here.x;
  f.y = here.y;
  f.z = here.z;
  slopeOf(land, s, here);
  f.vx = here.x;
  f.vy = here.y;
  f.vz = here.z;

  const ground = Math.hypot(f.vx, f.vz);
  if (ground > 0.3) {
    const yaw = Math.atan2(f.vx, f.vz);
    // Until now the wind pushed it sideways.
    const turn = angleDelta(yaw, f.yaw) * approach(8, dt);
    const turning = (turn / Math.max(dt, 0.001)) * ground;
    f.bank += (clamp(turning / GRAVITY, -0.6, 0.6) - f.bank) * approach(6, dt);
    f.yaw += turn;
  }
  f.bank *= 1 - f.flare * approach(12, dt);
  f.speed = Math.hypot(ground, f.vy);
  f.gamma = Math.atan2(f.vy, Math.max(ground, 0.1));
  f.flare = smoothstep(0.45, 0.9, s);
  f.legs = smoothstep(0.3, 0.75, s);
  f.flapWant = s > 0.55 ? 0.6 : 0.15;
  f.animate(dt);
  if (s < 1) return false;

  bird.perchYaw = 0;
  bird.perchYaw = f.yaw - bird.heading(bay);
  bird.t = 25 + 120 * bay.rng();
  bird.fold = 0;
  bird.stretch = 0.8;
  bird.hy = f.headYaw;
  bird.hp = f.headPitch;
  f.flare = 0;
  f.legs = 0;
  return true;
}

/** Where the body will be; the boat's roof moves. */
function findEnd(bird: PerchingBird, bay: BirdBay) {
  if (!bird.perch) return;
  bay.perchPosition(bird.perch, end);
  end.y += bird.standing * bird.f.P.scale;
}

/** The point of the way down at a share of its time. */
function follow(land: Landing, s: number, out: Vector3): Vector3 {
  const { T } = land;
  return out.set(
    hermite(s, land.x0, land.vx * T, end.x, (end.x - land.x0) * 0.05 * T),
    hermite(s, land.y0, land.vy * T, end.y, 0.2 * T),
    hermite(s, land.z0, land.vz * T, end.z, (end.z - land.z0) * 0.05 * T),
  );
}

/** The velocity there. */
function slopeOf(land: Landing, s: number, out: Vector3): Vector3 {
  const { T } = land;
  return out
    .set(
      hermiteSlope(s, land.x0, land.vx * T, end.x, (end.x - land.x0) * 0.05 * T),
      hermiteSlope(s, land.y0, land.vy * T, end.y, 0.2 * T),
      hermiteSlope(s, land.z0, land.vz * T, end.z, (end.z - land.z0) * 0.05 * T),
    )
    .divideScalar(T);
}

function hermite(s: number, from: number, leaving: number, to: number, arriving: number): number {
  const s2 = s * s;
  const s3 = s2 * s;
  return (
    from * (2 * s3 - 3 * s2 + 1) + leaving * (s3 - 2 * s2 + s) + to * (3 * s2 - 2 * s3) + arriving * (s3 - s2)
  );
}

function hermiteSlope(s: number, from: number, leaving: number, to: number, arriving: number): number {
  const s2 = s * s;
  return 6 * (from - to) * (s2 - s) + leaving * (3 * s2 - 4 * s + 1) + arriving * (3 * s2 - 2 * s);
}
