import { type Key, keyed } from '../rig/keyed.ts';
import type { ArmStance } from '../rig/Stance.ts';

/** Beside the body, loosely. */
export const hanging: ArmStance = {
  reach: [0.17, -0.95, 0.1],
  elbow: [0.45, 0, -1],
  palm: [-1, 0, -0.3],
  wrist: [8, 0],
  curl: [10, 18, 8],
  shoulder: [-3, 0],
};

export type ArmKey = readonly [time: number, stance: ArmStance];

/** The wrist drags behind the arm, and the fingers behind the wrist (seconds). */
const WRIST_LAG = 0.05;
const FINGER_LAG = 0.09;

/** An arm on its way through several stances, back to the first one after `period`. */
export function moveArm(keys: readonly ArmKey[], t: number, period: number): ArmStance {
  const at = <Part extends keyof ArmStance>(part: Part, lag = 0) =>
    keyed<ArmStance[Part]>(
      keys.map(([time, stance]): Key<ArmStance[Part]> => [time, stance[part]]),
      t - lag,
      period,
    );
  return {
    reach: at('reach'),
    elbow: at('elbow'),
    palm: at('palm', WRIST_LAG),
    wrist: at('wrist', WRIST_LAG),
    curl: at('curl', FINGER_LAG),
    shoulder: at('shoulder', -WRIST_LAG),
  };
}
