import type { Quaternion } from 'three';
import type { CritterKind } from './CritterKind.ts';

/** One crab or burrow as it is drawn in a frame. Lengths without a unit are shares of `scale`. */
export interface CritterInstanceRecord {
  /** Where its feet stand in the world, and metres per model unit. */
  x: number;
  y: number;
  z: number;
  scale: number;
  q: Quaternion;
  species: CritterKind;
  /** Gait phase in radians. */
  phase: number;
  /** 0 standing to 1 running. */
  stride: number;
  /** How high it carries its body. */
  lift: number;
  /** 0 hidden in its burrow or shell to 1 fully out. */
  out: number;
  /** 0 folded to 1 raised. */
  eyes: number;
  /** 0 resting to 1 raised. */
  claws: number;
  /** 0 to 1: what makes it differ from its neighbours. */
  seed: number;
  /** Position, gait phase and orientation of the last frame. */
  px: number;
  py: number;
  pz: number;
  pPhase: number;
  pq: Quaternion;
}
