import type { Quaternion } from 'three';
import type { CrabAgent } from './CrabAgent.ts';

/** A hole in the sand with what was dug out of it. */
export interface CrabBurrow {
  readonly x: number;
  readonly y: number;
  readonly z: number;
  readonly yaw: number;
  /** 0 to 1. */
  readonly seed: number;
  readonly size: number;
  /** A crab was born here; in the others one only takes refuge. */
  readonly resident: boolean;
  crab: CrabAgent | undefined;
  /** Once it has been drawn. */
  q: Quaternion | undefined;
  /** From the camera, at the last look round. */
  distance: number;
}

/** A hermit crab keeps to the neighbourhood of such a place. */
export interface HermitHome {
  readonly x: number;
  readonly z: number;
  readonly seed: number;
  crab: CrabAgent | undefined;
}
