import { Euler, Quaternion } from 'three';
import type { BirdPose } from './BirdPose.ts';

/** How a wing is held, in radians. */
export interface WingAngles {
  /** Lifts the wing. */
  elev: number;
  /** Takes its tip back. */
  sweep: number;
  twist: number;
  /** Both fold the wing back. */
  elbow: number;
  wrist: number;
  /** Lifts the hand. */
  hand: number;
}

const joint = new Euler();
const turn = new Quaternion();

export function setWingPose(
  pose: BirdPose,
  elev: number,
  sweep: number,
  twist: number,
  elbow: number,
  wrist: number,
  hand: number,
  handTwist = 0,
) {
  pose.QA.setFromEuler(joint.set(twist, sweep, elev, 'ZYX'));
  pose.QB.multiplyQuaternions(pose.QA, turn.setFromEuler(joint.set(0, elbow, 0, 'YZX')));
  pose.QC.multiplyQuaternions(pose.QB, turn.setFromEuler(joint.set(handTwist, wrist, hand, 'YZX')));
}

/** A wingbeat: at phase 0 the wings are up, at π down. On the way up they fold, to slip through the air. */
export function flapWingPose(pose: BirdPose, base: Readonly<WingAngles>, phase: number, amplitude: number) {
  const a = phase - 0.12 * Math.sin(phase);
  const s = Math.sin(a);
  const folding = amplitude * Math.max(0, -s);
  setWingPose(
    pose,
    base.elev + amplitude * (0.9 * Math.cos(a) + 0.12),
    base.sweep - amplitude * 0.18 * s + 0.1 * folding,
    base.twist + amplitude * 0.22 * s,
    base.elbow + 0.55 * folding,
    base.wrist + 0.9 * folding,
    base.hand + amplitude * 0.55 * Math.cos(a - 0.7) - 0.25 * folding,
    -0.15 * amplitude * s,
  );
}
