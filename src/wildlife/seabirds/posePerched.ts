/*
 * Poses a perched bird for one frame and does nothing once it has no perch. The old pose is saved
 * first; then the bird turns towards the wind, and legs, wings and head are set around the
 * standing body. At the end the flight state takes over the pose's position, from which a take-off
 * starts. Timers and angles live on the bird, while the scratch objects are shared between birds
 * and carry nothing from call to call.
 */
import { Quaternion, Vector3 } from 'three';
import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import { snapshotPose } from '../flight/BirdPose.ts';
import { setHeadPose } from '../flight/poseBody.ts';
import { poseStandingBird } from '../flight/poseLegs.ts';
import { setWingPose } from '../flight/poseWings.ts';
import type { BirdBay } from './BirdBay.ts';
import type { PerchingBird } from './PerchingBird.ts';

/** Seconds of a few steps round, and of stretching both wings. */
const SHUFFLE = 0.6;
const STRETCH = 1.6;
/** Mean seconds between two stretches. */
const STRETCH_EVERY = 90;

const at = new Vector3();
const held = [new Quaternion(), new Quaternion(), new Quaternion()];

/** Stands on the perch, shuffles round into the wind, and stretches its wings now and then. */
export function posePerched(bird: PerchingBird, bay: BirdBay, dt: number) {
  const { f, perch, habits } = bird;
  if (!perch) return;
  const { P: pose, sp } = f;
  snapshotPose(pose);
  turnIntoWind(bird, bay.windYaw + perch.yawJitter, dt);
  bay.perchPosition(perch, at);
  f.pitch += (habits.pitch - f.pitch) * approach(6, dt);
  const { toe } = sp.legs;
  const isStepping = bird.shuffle > 0;
  poseStandingBird(
    pose,
    at.x,
    at.y,
    at.z,
    bird.heading(bay),
    f.pitch,
    bird.standing,
    isStepping ? 18 * bird.shuffle : 0,
    isStepping ? 0.8 * toe : 0,
    0.3 * toe,
  );
  // An open wing needs 1 / 2.5 = 0.4 s to fold, and the neck offsets below grow along with it.
  bird.fold = Math.min(1, bird.fold + 2.5 * dt);
  poseWings(bird, f.rng, dt);
  lookAbout(bird, f.rng, dt);
  const { neckUp, neckOut } = habits;
  setHeadPose(pose, bird.hy, bird.hp, 0, neckUp * sp.length * bird.fold, neckOut * sp.length * bird.fold);
  pose.tailPitch = 0.12;
  pose.tailSpread = 0.9;
  f.x = pose.pos.x;
  f.y = pose.pos.y;
  f.z = pose.pos.z;
}

function turnIntoWind(bird: PerchingBird, heading: number, dt: number) {
  const error = angleDelta(heading, bird.perchYaw);
  bird.shuffle = Math.max(0, bird.shuffle - dt);
  // Errors up to 0.5 rad are left alone. The yaw changes only while this timer runs, so the body
  // never turns on still feet.
  if (Math.abs(error) > 0.5 && bird.shuffle === 0) bird.shuffle = SHUFFLE;
  if (bird.shuffle > 0) bird.perchYaw += error * approach(5, dt);
}

function poseWings(bird: PerchingBird, rng: () => number, dt: number) {
  const { P: pose } = bird.f;
  bird.stretch = Math.max(0, bird.stretch - dt);
  if (bird.stretch === 0 && rng() < dt / STRETCH_EVERY) bird.stretch = STRETCH;
  // Half a sine wave: shut at both ends, widest after 0.8 s, when the fold drops to 0.15 of its
  // value.
  const open = Math.sin(Math.PI * clamp(bird.stretch / STRETCH, 0, 1));
  pose.fold = bird.fold * (1 - 0.85 * open);
  setWingPose(pose, 0.2 + 0.9 * open, -0.2 * open, 0.1, 0.5 - 0.3 * open, 0.6 - 0.4 * open, 0.1);
  // After a landing the wings come from wherever the last beat left them.
  const share = approach(12, dt);
  // The slerps write into the quaternions that hold their targets, so the targets are set aside
  // first.
  held[0].copy(pose.QA);
  held[1].copy(pose.QB);
  held[2].copy(pose.QC);
  pose.QA.slerpQuaternions(pose.pQA, held[0], share);
  pose.QB.slerpQuaternions(pose.pQB, held[1], share);
  pose.QC.slerpQuaternions(pose.pQC, held[2], share);
}

/** Turns the head, now here, now there. */
function lookAbout(bird: PerchingBird, rng: () => number, dt: number) {
  const { headPitch, headTurn } = bird.habits;
  bird.headT -= dt;
  if (bird.headT <= 0) {
    bird.headT = 0.4 + 2.2 * rng();
    bird.hyT = (2 * rng() - 1) * headTurn;
    bird.hpT = headPitch + (rng() - 0.5) * 0.3;
  }
  const share = approach(14, dt);
  bird.hy += (bird.hyT - bird.hy) * share;
  bird.hp += (bird.hpT - bird.hp) * share;
}
