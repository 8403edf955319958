import type { WingAngles } from './poseWings.ts';

export interface BirdFlightParams {
  /** Cruising speed, m/s. */
  speed: number;
  /** No bird flies slower than half of this. */
  minSpeed: number;
  maxBank: number;
  /** Fastest change of bank, rad/s. */
  roll: number;
  /** Vertical speeds, m/s. */
  climb: number;
  sink: number;
  /** Wingbeats a second. */
  freq: number;
  amp: number;
  /** Chance that a pause between wingbeats ends in beating, not in another pause. */
  duty: number;
  /** The wings between two beats. */
  glide: WingAngles;
}

/** How each bird flies, in the order of `BirdKind`. */
export const birdFlightParams: readonly BirdFlightParams[] = [
  {
    speed: 10.5,
    minSpeed: 6,
    maxBank: 0.85,
    roll: 2.6,
    climb: 2.4,
    sink: 0.7,
    freq: 3.1,
    amp: 0.85,
    duty: 0.35,
    glide: { elev: 0.1, sweep: -0.12, twist: 0.02, elbow: 0.22, wrist: 0.5, hand: -0.22 },
  },
  {
    speed: 9,
    minSpeed: 5,
    maxBank: 0.95,
    roll: 3,
    climb: 2.2,
    sink: 0.8,
    freq: 2.7,
    amp: 0.95,
    duty: 0.85,
    glide: { elev: 0.12, sweep: -0.1, twist: 0.02, elbow: 0.25, wrist: 0.55, hand: -0.12 },
  },
  {
    speed: 11,
    minSpeed: 7,
    maxBank: 0.6,
    roll: 1.4,
    climb: 1.6,
    sink: 0.55,
    freq: 1.6,
    amp: 0.62,
    duty: 0.2,
    glide: { elev: 0.02, sweep: -0.05, twist: 0.02, elbow: 0.12, wrist: 0.12, hand: 0.06 },
  },
  {
    speed: 9,
    minSpeed: 6,
    maxBank: 0.55,
    roll: 1.2,
    climb: 1.2,
    sink: 0.45,
    freq: 2,
    amp: 0.55,
    duty: 0.02,
    glide: { elev: 0.1, sweep: -0.18, twist: 0.03, elbow: 0.42, wrist: 0.85, hand: -0.28 },
  },
  {
    speed: 13,
    minSpeed: 6,
    maxBank: 1,
    roll: 4,
    climb: 2.5,
    sink: 1.2,
    freq: 11,
    amp: 0.8,
    duty: 0.8,
    glide: { elev: 0.08, sweep: -0.05, twist: 0.02, elbow: 0.3, wrist: 0.55, hand: -0.15 },
  },
];
