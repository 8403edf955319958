import { gradientAt, type Heights } from '../gradientAt.ts';

/** Rise of the beach on which the waves measure their run-up. */
export const NOMINAL_SLOPE = 0.066;
/** Height of the contour up to which the waves always keep the sand wet (m). */
export const WET_LEVEL = 0.35;

/** Where the ground sinks under a level, seen from the land: about where the waves end. */
export function findFront(terrain: Heights, x: number, level = WET_LEVEL): number {
  let z = -70;
  while (z < -10 && terrain.heightAt(x, z) >= level) z += 0.5;
  return z;
}

export interface Slope {
  /** Unit direction uphill. */
  x: number;
  z: number;
  /** Rise per metre. */
  rise: number;
}

export function measureSlope(terrain: Heights, x: number, z: number, out: Slope): Slope {
  gradientAt(terrain, x, z, 0.6, out);
  out.rise = Math.hypot(out.x, out.z);
  out.x /= out.rise || 1;
  out.z /= out.rise || 1;
  return out;
}
