/*
 * Gives the stance of somebody waiting, for a moment of an eight-second loop. Keys for weight,
 * arms and looks are sampled at the same time, stand makes a breathing body out of weight and
 * arms, and the turn of the head is then added on top.
 */
import { keyed } from '../rig/keyed.ts';
import type { Stance } from '../rig/Stance.ts';
import { type ArmKey, hanging, moveArm } from './arms.ts';
import { blinkAt, type Look, lookAround } from './faces.ts';
import { plus, stand } from './standing.ts';

export const IDLE_LENGTH = 8;

/** Seconds, and on which leg. */
const WEIGHT = [
  [0.4, [0.6]],
  [2.5, [0.7]],
  [3.9, [-0.55]],
  [6.2, [-0.65]],
  [7.5, [0.5]],
] as const;

/**
 * The last look repeats the first, and the head settles 0.6 s after it, at 7.7 s, before the loop
 * starts over.
 */
const LOOKS: readonly Look[] = [
  [0, 0, 0],
  [1.7, 3, 24],
  [3.3, 0, 3],
  [4.9, 16, -14],
  [6.1, 1, -4],
  [7.1, 0, 0],
];

const drop = { ...hanging, reach: [0.2, -0.88, 0.2], curl: [16, 26, 14], wrist: [14, -3] } as const;
const LEFT: readonly ArmKey[] = [
  [0.5, hanging],
  [3.2, drop],
  [5.6, { ...hanging, reach: [0.15, -0.95, 0.07] }],
];
const RIGHT: readonly ArmKey[] = [
  [0.6, drop],
  [3.4, { ...drop, reach: [0.18, -0.9, 0.17], curl: [20, 30, 16] }],
  [5, hanging],
  [6.4, { ...hanging, reach: [0.16, -0.945, 0.13], curl: [6, 12, 4] }],
];

/** Waiting for somebody: two breaths, a change of legs, a look along the beach and one at the goods. */
export function idle(t: number): Stance {
  const [weight] = keyed<readonly [number]>(WEIGHT, t, IDLE_LENGTH);
  const { head, gaze } = lookAround(LOOKS, t);
  const stance = stand({
    breath: t / 4,
    weight,
    arms: { Left: moveArm(LEFT, t, IDLE_LENGTH), Right: moveArm(RIGHT, t, IDLE_LENGTH) },
  });
  // The shares below add up to 1 (0.1 + 0.25 + 0.65 down, 0.18 + 0.3 + 0.52 left), matching the
  // turn that lookAround subtracted from the eyes.
  const [down, left] = head;
  return {
    ...stance,
    chest: plus(stance.chest, 0.1 * down, 0.18 * left, 0),
    neck: plus(stance.neck, 0.25 * down, 0.3 * left, 0),
    head: plus(stance.head, 0.65 * down, 0.52 * left, -0.08 * left),
    gaze,
    blink: blinkAt([1.68, 3.28, 4.88, 7.08], t),
    brows: 0.25 * Math.sin((2 * Math.PI * t) / 8 + 1),
    smile: 0.3 + 0.12 * Math.sin((2 * Math.PI * t) / 8),
  };
}
