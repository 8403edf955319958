import { Vector3 } from 'three';
import type { RodState } from '../GameWorld.ts';

/** How the rod is held. */
export interface RodPose {
  /** Radians above the view's axis, and toward the left. */
  elev: number;
  side: number;
  /** The hand, in the camera's frame. */
  hand: Vector3;
}

const pose = (elev: number, side: number, x: number, y: number, z: number): RodPose => ({
  elev,
  side,
  hand: new Vector3(x, y, z),
});

const windup = pose(2, 0.12, 0.22, -0.08, -0.2);
const floating = pose(0.4, 0.18, 0.15, -0.06, -0.46);

export const rodPoses: Readonly<Record<RodState, RodPose>> = {
  stowed: pose(-0.9, 0.35, 0.3, -0.62, -0.25),
  idle: pose(0.46, 0.22, 0.15, -0.05, -0.45),
  windup,
  flick: pose(0.16, 0.14, 0.18, -0.12, -0.55),
  flying: pose(0.24, 0.02, 0.17, -0.1, -0.56),
  floating,
  retrieving: floating,
  fighting: pose(0.9, 0.12, 0.14, -0.03, -0.43),
  landing: pose(0.85, 0.3, 0.16, -0.08, -0.46),
};

/** The arm starts to throw this long after the button is let go (s). */
export const FLICK_DELAY = 0.06;

/** Where the hands want the rod. */
export function wantedPose(state: RodState, seconds: number): RodPose {
  return state === 'flick' && seconds < FLICK_DELAY ? windup : rodPoses[state];
}
