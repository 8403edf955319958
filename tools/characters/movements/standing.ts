import type { ArmStance, Stance, Triple } from '../rig/Stance.ts';
import { hanging } from './arms.ts';

const TAU = 2 * Math.PI;

/** Faces are sculpted with parted lips; so many degrees of the jaw nearly close them. */
export const LIPS_MEET = -1;

export interface Standing {
  /** From 0 to 1 and on: one breath. */
  breath: number;
  /** 1 on the left leg, −1 on the right one. */
  weight: number;
  arms?: Partial<Stance['arms']>;
}

/** Somebody at ease: the hips lean over one leg, the shoulders balance them, and the breath moves it all a little. */
export function stand({ breath, weight, arms = {} }: Standing): Stance {
  const air = 0.5 - 0.5 * Math.cos(TAU * breath);
  // The shoulders rise after the chest.
  const lift = 0.5 - 0.5 * Math.cos(TAU * (breath - 0.06));
  const breathing = ({ reach, shoulder, ...arm }: ArmStance): ArmStance => ({
    ...arm,
    reach: [reach[0] + 0.008 * air, reach[1], reach[2] + 0.006 * air],
    shoulder: [shoulder[0] + 1.4 * lift, shoulder[1] - 0.8 * lift],
  });
  return {
    sway: [0.027 * weight, 0, 0.004 * Math.sin(TAU * breath)],
    hips: [0, -2.5 * weight, 2.2 * weight],
    spine: [0.8 * air, 1.5 * weight, -2.2 * weight],
    chest: [-2 * air, 1.2 * weight, -1.6 * weight],
    neck: [0.8 * air, 0, 0.6 * weight],
    head: [0.3 * air, 0, 0.8 * weight],
    arms: { Left: breathing(arms.Left ?? hanging), Right: breathing(arms.Right ?? hanging) },
    jaw: LIPS_MEET,
    smile: 0.25,
    brows: 0,
    blink: 0,
    gaze: [0, 0],
  };
}

export function plus(a: Triple, x: number, y: number, z: number): Triple {
  return [a[0] + x, a[1] + y, a[2] + z];
}
