import { Euler, type Quaternion } from 'three';
import type { BirdPose } from './BirdPose.ts';

const turn = new Euler();

/** Turns a body to a heading; a positive pitch lifts its nose, a positive roll its left side. */
export function setYawPitchRoll(q: Quaternion, yaw: number, pitch: number, roll = 0): Quaternion {
  return q.setFromEuler(turn.set(-pitch, yaw, roll, 'YXZ'));
}

/** Turns the head on its neck, and shifts it; a positive pitch lowers the bill. */
export function setHeadPose(pose: BirdPose, yaw: number, pitch: number, x = 0, y = 0, z = 0) {
  pose.qH.setFromEuler(turn.set(pitch, yaw, 0, 'YXZ'));
  pose.headOff.set(x, y, z);
}
