/*
 * Gives the stance of a single greeting with the right hand, 2.5 seconds long. One envelope, up,
 * raises and releases the whole body's share in it, while the right arm runs through its own keys
 * and a short call opens the mouth.
 */
import { smoothstep } from '../../../src/math/numbers.ts';
import { keyed } from '../rig/keyed.ts';
import type { ArmStance, Stance } from '../rig/Stance.ts';
import { type ArmKey, hanging, moveArm } from './arms.ts';
import { blinkAt } from './faces.ts';
import { LIPS_MEET, plus, stand } from './standing.ts';

export const WAVE_LENGTH = 2.5;

/** The hand beside the head, swung outward or inward about the elbow. */
const raised = (out: number, tilt: number): ArmStance => ({
  reach: [out, 0.3 - 0.3 * Math.abs(out - 0.4), 0.42],
  elbow: [0.55, -1, -0.15],
  palm: [0, 0.1, 1],
  wrist: [-8, tilt],
  curl: [-4, -2, -6],
  shoulder: [9, 3],
});

/**
 * On the way up the wrist bends toward the palm and on the way down away from it, so the hand
 * trails the arm.
 */
const RIGHT: readonly ArmKey[] = [
  [0, hanging],
  [0.14, { ...hanging, reach: [0.19, -0.94, 0.05] }],
  [0.4, { ...raised(0.5, 0), reach: [0.42, -0.3, 0.55], palm: [-0.6, -0.3, 0.5], wrist: [22, 0] }],
  [0.68, raised(0.58, -20)],
  [0.94, raised(0.22, 18)],
  [1.2, raised(0.58, -20)],
  [1.46, raised(0.24, 16)],
  [1.7, raised(0.5, -6)],
  [2.02, { ...raised(0.44, 0), reach: [0.4, -0.35, 0.5], palm: [-0.7, -0.5, 0.2], wrist: [-14, 0] }],
  [2.38, hanging],
];

/** "Hey, good to see you!" */
export function wave(t: number): Stance {
  // The second ramp has its edges reversed and falls: up is 1 from 0.6 to 1.65 s and 0 again from
  // 2.3 s.
  const up = smoothstep(0.05, 0.6, t) * smoothstep(2.3, 1.65, t);
  const [call] = keyed<readonly [number]>(
    [
      [0.3, [0]],
      [0.48, [1]],
      [0.62, [0.45]],
      [0.8, [0.9]],
      [1.25, [0]],
    ],
    t,
  );
  const stance = stand({
    breath: t / WAVE_LENGTH,
    weight: 0.5 + 0.45 * up,
    arms: {
      Left: { ...hanging, reach: [0.17 + 0.05 * up, -0.94, 0.1 - 0.05 * up] },
      Right: moveArm(RIGHT, t, WAVE_LENGTH),
    },
  });
  // One swing takes 0.52 s, like the way from one outward key of the hand (0.68) to the next
  // (1.2), so the trunk rocks in the hand's rhythm.
  const swing = Math.sin(2 * Math.PI * ((t - 0.74) / 0.52));
  // Neck and head turn back by 3 + 4 degrees what spine and chest turn left by 3 + 4, so the face
  // keeps its direction.
  return {
    ...stance,
    spine: plus(stance.spine, -1.5 * up, 3 * up, 1.5 * up),
    chest: plus(stance.chest, -2.5 * up, 4 * up, (2.5 + 0.8 * swing) * up),
    neck: plus(stance.neck, 0, -3 * up, -2 * up),
    head: plus(stance.head, (-4 + 5 * call) * up, -4 * up, (-5 + 1.2 * swing) * up),
    jaw: LIPS_MEET + 9 * call + 1.5 * up,
    smile: 0.3 + 0.7 * up,
    brows: 0.6 * smoothstep(0.1, 0.4, t) * smoothstep(1.9, 1.0, t),
    blink: Math.max(blinkAt([0.12, 2.05], t), 0.26 * up),
  };
}
