import type { Side } from '../Figure.ts';

export type Triple = readonly [number, number, number];

/** How an arm is held. Directions are outward, up and forward, so that both arms read alike. */
export interface ArmStance {
  /** From the shoulder to the wrist, in lengths of the arm; it goes along with the chest. */
  reach: Triple;
  /** Where the elbow points. */
  elbow: Triple;
  /** Where the palm faces. */
  palm: Triple;
  /** Degrees by which the hand bends toward its palm, and toward the thumb. */
  wrist: readonly [bend: number, tilt: number];
  /** Degrees by which the index finger, the others and the thumb curl. */
  curl: Triple;
  /** Degrees by which the shoulder is lifted and brought forward. */
  shoulder: readonly [lift: number, forward: number];
}

/** A whole body in one moment. Turns are degrees about x (nodding), y (to the left) and z (leaning to the right). */
export interface Stance {
  /** Metres by which the hips have left their place over the feet. */
  sway: Triple;
  hips: Triple;
  spine: Triple;
  chest: Triple;
  neck: Triple;
  head: Triple;
  arms: Record<Side, ArmStance>;
  /** Degrees. */
  jaw: number;
  /** 0 to 1. */
  smile: number;
  /** −1 frowns, 1 is all ears. */
  brows: number;
  /** 1 with closed eyes. */
  blink: number;
  /** Degrees down and to the left. */
  gaze: readonly [down: number, left: number];
}
