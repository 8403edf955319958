import { approach, clamp, smoothstep } from '../../math/numbers.ts';
import { FlapMode } from '../flight/BirdFlight.ts';
import { isBlocked } from './goAround.ts';
import { poseOnGround, STAND_HEIGHT, turnOnFeet } from './poseOnGround.ts';
import type { Shorebird } from './Shorebird.ts';
import type { ShoreScene } from './ShoreScene.ts';

const { max, min } = Math;

/** With so much of the flock's way left, each bird goes for its own landing spot (m). */
const LAST_STRETCH = 14;
/** m/s. */
const FASTEST_DROP = 2.5;

/** Follows the leader in its place, and comes down where it will feed. */
export function flyWithFlock(bird: Shorebird, dt: number, scene: ShoreScene) {
  const { f } = bird;
  const { flight } = bird.F;
  bird.t += dt;
  if (bird.t < 0) {
    // It turns to the way that it will fly.
    turnOnFeet(bird, f.yaw, dt);
    poseOnGround(bird, dt, scene.time, 0);
    return;
  }
  if (bird.t < dt) {
    // From the ground, or out of a hop.
    bird.hop = 0;
    f.yaw = bird.yaw;
    f.fold = f.P.fold;
  }
  f.fold = max(0, f.fold - 8 * dt);
  const left = Math.hypot(bird.lx - f.x, bird.lz - f.z);
  const isLanding = flight.s > flight.len - LAST_STRETCH;
  if (isLanding) approachSpot(bird, dt, left, scene);
  else followLeader(bird, dt);

  // Over the boats on the beach.
  if (isBlocked(f, scene)) bird.climb = 0.3;
  f.lift += ((bird.climb > 0 ? 5 : 0) - f.lift) * approach(25, dt);
  f.y += f.lift * dt;
  bird.climb = max(0, bird.climb - dt);
  const floor = max(scene.terrain.heightAt(f.x, f.z), 0);
  // It comes from the ground.
  f.y = max(f.y, floor + min(0.25, 0.06 + 1.5 * bird.t));
  f.flare = smoothstep(3, 0.8, left) * (flight.s >= flight.len - 0.01 ? 1 : 0.5);
  f.legs = smoothstep(2.5, 0.8, left);
  // Level before it touches the ground.
  f.bank -= f.bank * smoothstep(3, 1, left) * approach(20, dt);
  f.animate(dt);
  if (isLanding && left < 1 && f.y < floor + 0.45) land(bird, scene);
}

function followLeader(bird: Shorebird, dt: number) {
  const { f, form } = bird;
  const { flight } = bird.F;
  const { leader } = flight;
  const [aside, up, ahead] = form;
  const x = leader.x + flight.hx * ahead - flight.hz * aside;
  const y = leader.y + 0.6 * up;
  const z = leader.z + flight.hz * ahead + flight.hx * aside;
  const speed = clamp(9 + 1.2 * (Math.hypot(x - f.x, z - f.z) - 2), 5, 16);
  f.steer(dt, x, y, z, speed, bird.t < 0.6 ? FlapMode.POWER : FlapMode.NORMAL, 2.2);
}

/** Slows down: at cruising speed its circles would be wider than the way to the spot. */
function approachSpot(bird: Shorebird, dt: number, left: number, scene: ShoreScene) {
  const { terrain } = scene;
  const { f, lx, lz } = bird;
  const ground = terrain.heightAt(lx, lz);
  const speed = clamp(1.2 * left, 3, 9);
  // Spread wings brake hard.
  f.speed += min(0, speed - f.speed) * approach(3, dt);
  f.steer(dt, lx, ground + min(1.2, 0.25 * left), lz, speed, FlapMode.NORMAL, 2.2);
  if (bird.climb > 0) return;
  const highest = max(terrain.heightAt(f.x, f.z), 0) + 0.25 + 0.25 * left;
  f.y -= min(max(0, f.y - highest) * approach(6, dt), FASTEST_DROP * dt);
}

function land(bird: Shorebird, { terrain }: ShoreScene) {
  const { f } = bird;
  bird.state = 'feed';
  bird.x = f.x;
  bird.z = f.z;
  bird.y = terrain.heightAt(f.x, f.z);
  bird.drop = max(0, f.y - bird.y - STAND_HEIGHT * bird.scale0);
  bird.vx = 0.3 * f.vx;
  bird.vz = 0.3 * f.vz;
  bird.yaw = f.yaw;
  bird.fold = 0;
  bird.stop = 0;
  f.flare = 0;
  f.legs = 0;
}
