import type { CrabGround } from './CrabGround.ts';
import type { CrabBurrow } from './CrabHomes.ts';

/** What crabs know of the world round them. */
export interface CrabBeach {
  readonly ground: CrabGround;
  readonly rng: () => number;
  /** Those near the camera, nearest first. */
  readonly nearBurrows: readonly CrabBurrow[];
  /** Share of the ghost crabs that are about: most in the dark. */
  activity: number;
  /** Seconds since the first frame. */
  time: number;
}
