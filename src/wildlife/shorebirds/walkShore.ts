import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { approach, clamp } from '../../math/numbers.ts';
import { goAround } from './goAround.ts';
import { HOP_TIME, poseOnGround, turnOnFeet } from './poseOnGround.ts';
import type { Shorebird } from './Shorebird.ts';
import type { ShoreScene } from './ShoreScene.ts';
import { createSwashSample } from './SwashProbe.ts';
import { measureSlope, NOMINAL_SLOPE, type Slope, WET_LEVEL } from './waterline.ts';

const { PI, abs, max, sin } = Math;

/** Older news of the water is worthless (s). */
const STALE = 1.5;
/** Birds keep so far from each other (m). */
const ROOM = 0.5;
/** Above this the flock sleeps out of the waves' reach. */
const NIGHT = 0.6;
/** Ground that no wave has reached for long (m). */
const DRY_LEVEL = 0.8;
/** So long before the next wave the birds turn back from the water (s). */
const FORESIGHT = 2;

const sample = createSwashSample();
const slope: Slope = { x: 0, z: 0, rise: 0 };
/** Where the bird is to the water: metres above its edge, and the edge's speed. */
const edge = { above: 0, speed: 0, isRising: false };
/** Wanted velocity up the slope and along the shore. */
const push = { up: 0, along: 0 };

/** Runs with the water's edge, ahead of each wave and after it, and pecks in between. */
export function walkShore(bird: Shorebird, dt: number, scene: ShoreScene) {
  const { F: flock, margin } = bird;
  measureSlope(scene.terrain, bird.x, bird.z, slope);
  slope.rise = max(slope.rise, 0.015);
  const wanted = findEdge(bird, scene);
  scene.probe?.set(bird.index, bird.x, bird.z);

  const error = wanted - edge.above;
  push.up = clamp((edge.isRising ? edge.speed : 0) + 2.2 * error, -1.3, edge.isRising ? 3.4 : 2.4);
  push.along = flock.wary
    ? flock.away * (1.3 + 0.5 * margin)
    : clamp(0.6 * (flock.x + bird.offset - bird.x), -0.9, 0.9);
  keepApart(bird);

  const isWet = edge.isRising && edge.above < 0.25;
  const isBusy = isWet || flock.wary;
  bird.stop = max(0, bird.stop - dt);
  if (bird.stop > 0) {
    if (isBusy || abs(error) > 0.8 + 0.5 * margin || abs(push.along) > 0.7) bird.stop = 0;
  } else if (!isBusy && abs(error) < 0.3 && abs(push.along) < 0.55) {
    bird.stop = 0.5 + 1.6 * scene.rng();
  }

  step(bird, dt, scene);
  if (isWet && edge.above < -0.35 && bird.hop <= 0) bird.hop = HOP_TIME;
  peck(bird, dt);

  const stepRate = bird.v > 0.05 ? clamp(5 + 5 * bird.v, 5, 14) : 0;
  bird.phase = (bird.phase + 2 * PI * stepRate * dt) % (2 * PI);
  poseOnGround(bird, dt, scene.time, stepRate > 0 ? bird.v / stepRate : 0);
}

/** Looks for the water, and returns how far above its edge the bird wants to be. */
function findEdge(bird: Shorebird, { terrain, probe }: ShoreScene): number {
  const { margin } = bird;
  const height = terrain.heightAt(bird.x, bird.z) - sharedUniforms.seaLevel.value;
  const isAsleep = sharedUniforms.night.value > NIGHT;
  const water = isAsleep ? undefined : probe?.get(bird.index, sample);
  edge.speed = 0;
  edge.isRising = false;
  if (!water || water.age >= STALE) {
    edge.above = (height - (isAsleep ? DRY_LEVEL : WET_LEVEL)) / slope.rise;
    return isAsleep ? 6 + 1.5 * margin : 0.15 + 0.55 * margin;
  }
  // The waves count in metres of the nominal beach.
  const scale = NOMINAL_SLOPE / slope.rise;
  edge.above = (max(height, 0) / NOMINAL_SLOPE - water.runup) * scale;
  edge.speed = water.speed * scale;
  edge.isRising = water.speed > 0.05;
  if (edge.isRising) return 1 + 1.2 * margin;
  return water.next < FORESIGHT ? 2.5 + 1.5 * margin : 0.15 + 0.55 * margin;
}

function keepApart(bird: Shorebird) {
  for (const other of bird.F.birds) {
    if (other === bird || other.state === 'fly') continue;
    const dx = bird.x - other.x;
    const dz = bird.z - other.z;
    const distance = Math.sqrt(dx * dx + dz * dz);
    if (distance >= ROOM || distance === 0) continue;
    const strength = (3 * (ROOM - distance)) / distance;
    push.along += (-dx * slope.z + dz * slope.x) * strength;
    push.up += (dx * slope.x + dz * slope.z) * strength;
  }
}

function step(bird: Shorebird, dt: number, scene: ShoreScene) {
  let vx = 0;
  let vz = 0;
  if (bird.stop <= 0) {
    vx = push.up * slope.x - push.along * slope.z;
    vz = push.up * slope.z + push.along * slope.x;
    const heading = Math.atan2(vx, vz);
    if (Math.hypot(vx, vz) > 0.15) turnOnFeet(bird, heading, dt);
    // It runs where it looks.
    const share = max(0, Math.cos(heading - bird.yaw));
    vx *= share;
    vz *= share;
  }
  const share = approach(14, dt);
  bird.vx += (vx - bird.vx) * share;
  bird.vz += (vz - bird.vz) * share;
  const [west, east] = bird.F.range;
  const place = goAround(clamp(bird.x + bird.vx * dt, west, east), bird.z + bird.vz * dt, scene);
  // Where something stands in its way it doesn't run on the spot.
  const moved = Math.hypot(place.x - bird.x, place.z - bird.z);
  if (dt > 0) bird.v = Math.min(Math.hypot(bird.vx, bird.vz), moved / dt);
  bird.x = place.x;
  bird.z = place.z;
  bird.y = scene.terrain.heightAt(bird.x, bird.z);
}

function peck(bird: Shorebird, dt: number) {
  let target = 0;
  if (bird.stop > 0) {
    bird.peckT += 4.5 * dt;
    target = max(0, sin(PI * bird.peckT)) ** 0.6;
  }
  bird.head += (target - bird.head) * approach(30, dt);
}
