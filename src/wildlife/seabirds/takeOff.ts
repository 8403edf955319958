import { Quaternion, Vector2 } from 'three';
import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import { FlapMode } from '../flight/BirdFlight.ts';
import { setYawPitchRoll } from '../flight/poseBody.ts';
import type { BirdBay } from './BirdBay.ts';
import type { PerchingBird } from './PerchingBird.ts';

/** Seconds until the bird flies like any other. */
const LAUNCH = 1.1;
/** Seconds of the jump, and how far the bird throws up its breast in them. */
const JUMP = 0.15;
const REARED = 0.5;
/** Seconds in which the body turns to where it flies. */
const TURN = 0.45;
/** Seconds until the wind carries it like any other. */
const GRIP = 0.6;

/** Seconds for which the way must be free, and the speed through the air in them (m/s). */
const LOOKOUT = 2;
const FIRST_SPEED = 5;
/** How far a bird turns aside for that. */
const WAYS_OUT = [0, 0.4, -0.4, 0.8, -0.8, 1.2, -1.2, 1.6, -1.6];

const at = { x: 0, y: 0, z: 0 };
const turn = new Quaternion();
const breeze = new Vector2();

/** Jumps off the perch in a direction, but rather into the wind. */
export function takeOff(bird: PerchingBird, bay: BirdBay, dx: number, dz: number) {
  const { f } = bird;
  const away = Math.atan2(dx, dz);
  const yaw = findWayOut(bird, bay, away + clamp(angleDelta(bay.windYaw, away), -0.9, 0.9));
  bird.launchTurn = angleDelta(bird.heading(bay), yaw);
  bird.launchYaw = yaw;
  bird.unperch();
  bird.t = 0;
  bird.alarm = 0;
  f.yaw = yaw;
  f.speed = 0.55 * f.cfg.minSpeed;
  f.vy = 1.6;
  f.bank = 0;
  f.flap = 1;
  f.phase = 0.2;
  f.fold = bird.fold;
  f.headYaw = bird.hy;
  f.headPitch = bird.hp;
  f.legs = 1;
}

/** The heading nearest to a wish on which no lamp post stands, given how the wind carries the bird. */
function findWayOut({ f }: PerchingBird, { things, wind }: BirdBay, wish: number): number {
  for (const turn of WAYS_OUT) {
    const vx = FIRST_SPEED * Math.sin(wish + turn) + f.windK * wind.x;
    const vz = FIRST_SPEED * Math.cos(wish + turn) + f.windK * wind.y;
    let isFree = true;
    for (let t = 0.1; t < LOOKOUT && isFree; t += 0.1) {
      at.x = f.x + vx * t;
      at.y = f.y + 2 * t;
      at.z = f.z + vz * t;
      isFree = !things.blocks(at, f.y + 0.1);
    }
    if (isFree) return wish + turn;
  }
  return wish;
}

/** Turns the body, within so many seconds, from where it looked to where it already flies. */
export function turnToLaunch({ f, t, launchTurn }: PerchingBird, time: number) {
  const left = Math.max(0, 1 - t / time);
  f.P.q.premultiply(setYawPitchRoll(turn, launchTurn * left * left, 0));
}

/** Climbs away from the perch; true once the bird is on its way. */
export function climbAway(bird: PerchingBird, bay: BirdBay, dt: number): boolean {
  const { f } = bird;
  bird.t += dt;
  f.fold = Math.max(0, 1 - bird.t / 0.18);
  f.legs = Math.max(0, 1 - bird.t / 0.7);
  f.extraPitch = 0.35 * Math.max(0, 1 - bird.t / 0.9);
  if (bird.t < JUMP) f.pitch += (REARED - f.pitch) * approach(12, dt);
  const x = f.x + 30 * Math.sin(bird.launchYaw);
  const z = f.z + 30 * Math.cos(bird.launchYaw);
  breeze.copy(bay.wind).multiplyScalar(Math.min(1, bird.t / GRIP));
  f.steer(dt, x, f.y + 6, z, f.cfg.speed, FlapMode.POWER, 0.2, breeze);
  f.headYaw -= f.headYaw * approach(5, dt);
  f.headPitch -= f.headPitch * approach(5, dt);
  f.animate(dt);
  turnToLaunch(bird, TURN);
  if (bird.t < LAUNCH) return false;
  f.extraPitch = 0;
  f.legs = 0;
  f.fold = 0;
  return true;
}
