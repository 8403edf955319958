import { Quaternion } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { angleDelta, approach, clamp, lerp, smoothstep } from '../../math/numbers.ts';
import { snapshotPose } from '../flight/BirdPose.ts';
import { setHeadPose, setYawPitchRoll } from '../flight/poseBody.ts';
import { poseFlightLegs } from '../flight/poseLegs.ts';
import { setWingPose } from '../flight/poseWings.ts';
import type { BirdBay } from './BirdBay.ts';
import type { Pelican } from './Pelican.ts';
import { splash } from './splash.ts';
import { turnToLaunch } from './takeOff.ts';

/** Somebody so near scares it off the water. */
const FLOAT_SHYNESS = 9;
/** Seconds that it needs to come up and fold its wings. */
const SETTLING = 1.5;
/** It needs so much open water to get off, at least so deep. */
const RUNWAY = 34;
const RUNWAY_DEPTH = 0.4;

/** Its middle is so far over the water: it floats high, and higher still when it runs. */
const FLOATS = 0.05;
const RUNS = 0.12;
/** Share of its speed that it keeps in the water; and how that throws it up again (1/s², 1/s). */
const IMMERSION = 0.4;
const BUOYANCY = 30;
const DRAG = 8;

/** Seconds in which it turns to where it runs. */
const TURN = 0.8;

const afloat = new Quaternion();

/** Falls on a fish, with a twist at the end; true once it hits the water. */
export function plunge(bird: Pelican, bay: BirdBay, dt: number): boolean {
  const { f } = bird;
  bird.t += dt;
  const water = bay.waterHeight(bird);
  f.dive += (1 - f.dive) * approach(3.5, dt);
  f.flapWant = 0;
  f.speed = Math.min(17, f.speed + 12 * dt);
  f.vy = Math.max(-f.speed * Math.min(0.9, 0.3 + 1.2 * bird.t), f.vy - 2 * GRAVITY * dt);
  f.gamma = Math.asin(clamp(f.vy / f.speed, -0.95, 0));
  const ahead = Math.max(f.speed * Math.cos(f.gamma), 0);
  const drift = f.windK * (1 - f.dive);
  f.vx = ahead * Math.sin(f.yaw) + drift * bay.wind.x;
  f.vz = ahead * Math.cos(f.yaw) + drift * bay.wind.y;
  f.x += f.vx * dt;
  f.y += f.vy * dt;
  f.z += f.vz * dt;
  f.twirl = bird.twist * 1.9 * smoothstep(3.5, 1, f.y - water);
  f.animate(dt);
  if (f.y >= water + 0.3) return false;
  splash(bay, f.x, water, f.z, 1);
  bird.t = 0;
  bird.floatYaw = f.yaw;
  f.twirl = 0;
  f.dive = 0;
  f.vx *= IMMERSION;
  f.vy *= IMMERSION;
  f.vz *= IMMERSION;
  return true;
}

/** Comes up with its catch, drains its pouch, swallows, and rides the waves; true once it wants to leave. */
export function floatOnWater(bird: Pelican, bay: BirdBay, dt: number): boolean {
  const { f, id } = bird;
  const { P: pose } = f;
  const { time } = bay;
  bird.t += dt;
  snapshotPose(pose);
  f.vy += (BUOYANCY * (bay.waterHeight(bird) + FLOATS - f.y) - DRAG * f.vy) * Math.min(dt, 0.05);
  f.vx -= f.vx * approach(DRAG, dt);
  f.vz -= f.vz * approach(DRAG, dt);
  f.x += f.vx * dt;
  f.y += f.vy * dt;
  f.z += f.vz * dt;
  bird.floatYaw += angleDelta(bay.windYaw, bird.floatYaw) * approach(0.3, dt);
  const pitch = 0.08 + 0.04 * Math.sin(1.3 * time + id);
  setYawPitchRoll(afloat, bird.floatYaw, pitch, 0.05 * Math.sin(0.9 * time + id));
  pose.q.slerp(afloat, approach(8, dt));
  pose.pos.set(f.x, f.y, f.z);
  const bill = bird.t < 3 ? 1.1 : bird.t < 4.5 ? -0.9 : 0.25;
  f.headPitch += (bill - f.headPitch) * approach(3, dt);
  setHeadPose(pose, f.headYaw, f.headPitch, 0, 0.03, -0.02);
  pose.fold += (1 - pose.fold) * approach(12, dt);
  setWingPose(pose, 0.2, 0, 0.1, 0.5, 0.6, 0.1);
  poseFlightLegs(pose);
  pose.tailPitch = -0.1;
  pose.tailSpread = 0.9;
  if (bird.t < SETTLING) return false;
  return bird.t > 10 + 3 * (id % 4) || bay.threat(f.x, f.y, f.z) < FLOAT_SHYNESS;
}

/** Turns to where it will run: into the wind, or as near to it as there is open water. */
export function startFromWater(bird: Pelican, bay: BirdBay) {
  const { f } = bird;
  const wish = bay.windYaw + (bay.rng() - 0.5) * 0.6;
  f.yaw = wish;
  for (let turn = 0.4; turn < Math.PI; turn += 0.4) {
    if (bay.isFreeWater(f, f.yaw, RUNWAY, RUNWAY_DEPTH)) break;
    f.yaw = wish + turn;
    if (bay.isFreeWater(f, f.yaw, RUNWAY, RUNWAY_DEPTH)) break;
    f.yaw = wish - turn;
  }
  bird.launchTurn = angleDelta(bird.floatYaw, f.yaw);
  bird.t = 0;
  f.speed = 1;
  f.vy = 0;
  f.pitch = 0.08;
  f.bank = 0;
  f.fold = 1;
  f.flap = 0.8;
  f.phase = 0.3;
}

/** Beats and runs over the water until it is off; true once it flies. */
export function runOverWater(bird: Pelican, bay: BirdBay, dt: number): boolean {
  const { f } = bird;
  bird.t += dt;
  f.fold = Math.max(0, 1 - bird.t / 0.3);
  f.legs = bird.t < 2 ? 1 : 0;
  f.speed = Math.min(11, f.speed + 4 * dt);
  f.flapWant = 1.25;
  const off = smoothstep(1.4, 2.6, bird.t);
  f.vx = f.speed * Math.sin(f.yaw) + off * f.windK * bay.wind.x;
  f.vz = f.speed * Math.cos(f.yaw) + off * f.windK * bay.wind.y;
  f.x += f.vx * dt;
  f.z += f.vz * dt;
  f.vy = 1.2 * off;
  const surface = Math.max(bay.waterHeight(bird), bay.terrain.heightAt(f.x, f.z));
  const lowest = surface + lerp(FLOATS, RUNS, Math.min(1, 3 * bird.t));
  f.y += f.vy * dt + Math.max(0, lowest - f.y) * approach(15, dt);
  f.gamma = 0.1 * off;
  f.extraPitch = 0.25 * (1 - off);
  const { phase } = f;
  f.animate(dt);
  turnToLaunch(bird, TURN);
  if (off < 0.9 && f.phase < phase) splash(bay, f.x, surface, f.z, 0.12);
  if (bird.t < 3) return false;
  f.extraPitch = 0;
  f.legs = 0;
  return true;
}
