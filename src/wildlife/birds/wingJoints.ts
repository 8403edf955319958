import { type BirdShape, type Point, profileAt } from './BirdShape.ts';

export interface WingJoints {
  /** Shoulder, elbow and wrist of the left wing. */
  S: Point;
  E: Point;
  W: Point;
}

/** How far the bones lie behind the leading edge, as a share of the chord. */
const BONES = 0.22;

export function wingJoints({ wing }: BirdShape): WingJoints {
  const { root, span, elbow, wrist, le, chord } = wing;
  const jointAt = (share: number): Point => [
    root[0] + share * span,
    root[1],
    root[2] + profileAt(le, share) - BONES * profileAt(chord, share),
  ];
  return { S: jointAt(0), E: jointAt(elbow), W: jointAt(wrist) };
}
