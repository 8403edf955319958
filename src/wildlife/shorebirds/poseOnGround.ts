import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import { BirdKind } from '../birds/BirdKind.ts';
import { birdSpeciesTable } from '../birds/birdSpeciesTable.ts';
import { standHeight } from '../birds/standHeight.ts';
import { snapshotPose } from '../flight/BirdPose.ts';
import { setHeadPose } from '../flight/poseBody.ts';
import { poseStandingBird } from '../flight/poseLegs.ts';
import { setWingPose } from '../flight/poseWings.ts';
import type { Shorebird } from './Shorebird.ts';

const { PI, cos, max, min, sin } = Math;

/** Seconds that a hop takes. */
export const HOP_TIME = 0.45;
export const STAND_HEIGHT = standHeight(birdSpeciesTable[BirdKind.SANDERLING]);

/** rad/s. */
const FASTEST_TURN = 12;

/** Turns toward a heading as fast as its steps allow. */
export function turnOnFeet(bird: Shorebird, heading: number, dt: number) {
  const fastest = FASTEST_TURN * dt;
  bird.yaw += clamp(angleDelta(heading, bird.yaw) * approach(16, dt), -fastest, fastest);
}

/** Stands, runs, pecks or hops; `stride` is the length of a step, 0 for a standing bird. */
export function poseOnGround(bird: Shorebird, dt: number, time: number, stride: number) {
  const pose = bird.f.P;
  const { head } = bird;
  snapshotPose(pose);
  bird.hop = max(0, bird.hop - dt);
  bird.drop = max(0, bird.drop - 1.5 * dt);
  const hop = sin((PI * bird.hop) / HOP_TIME);
  const isWalking = stride > 0;
  // It has come down with its breast up.
  const pitch = -0.08 * head + (isWalking ? -0.05 : 0.04);
  bird.f.pitch += (pitch - bird.f.pitch) * approach(14, dt);
  const y = bird.y + bird.drop + 0.12 * hop;
  const lift = isWalking ? 0.012 : 0;
  poseStandingBird(
    pose,
    bird.x,
    y,
    bird.z,
    bird.yaw,
    bird.f.pitch,
    STAND_HEIGHT,
    bird.phase,
    min(stride, 0.07),
    lift,
  );
  setHeadPose(pose, 0, -0.1 + 1.15 * head, 0, -0.006 * head, 0.004 * head);

  bird.fold = min(1, bird.fold + 4 * dt);
  // Wings out while the feet are off the ground.
  const open = max(hop, clamp(bird.drop / 0.1, 0, 1));
  if (open > 0) setWingPose(pose, 0.4 + 0.7 * cos(60 * time), 0, 0, 0.3, 0.5, 0);
  else setWingPose(pose, 0.2, 0, 0.1, 0.5, 0.6, 0.1);
  pose.fold = min(bird.fold, 1 - open);
  pose.tailPitch = 0.05;
  pose.tailSpread = 1;

  bird.f.x = pose.pos.x;
  bird.f.y = pose.pos.y;
  bird.f.z = pose.pos.z;
}
