import type { HullLines } from '../HullLines.ts';

export const HULL_MAP_COLUMNS = 24;
export const HULL_MAP_ROWS = 112;
/** How far the hull's edge is smoothed (m). */
const BLUR = 0.55;
/** Water beyond the hull's ends that the map covers (m). */
const MARGIN = 0.8;

export interface HullMap {
  /** Metres from the centreline to the map's edge. */
  readonly halfWidth: number;
  /** Where the map begins and ends along the boat. */
  readonly z0: number;
  readonly z1: number;
  /** Depth of the hull under the calm waterline, row by row from aft; one side stands for both. */
  readonly depths: Float32Array;
}

/** How deep the hull lies in the water, smoothed so that the wake's coarse cells can carry it. */
export function bakeHullMap(lines: HullLines): HullMap {
  const halfWidth = 1.9;
  const z0 = lines.zAft - MARGIN;
  const z1 = lines.wlEnd + MARGIN;
  const depths = new Float32Array(HULL_MAP_COLUMNS * HULL_MAP_ROWS);
  // The map's edge stays 0, as everything beyond reads it.
  for (let row = 1; row < HULL_MAP_ROWS - 1; row++) {
    const z = z0 + ((row + 0.5) / HULL_MAP_ROWS) * (z1 - z0);
    for (let column = 0; column < HULL_MAP_COLUMNS - 1; column++) {
      const x = ((column + 0.5) / HULL_MAP_COLUMNS) * halfWidth;
      depths[row * HULL_MAP_COLUMNS + column] = smoothDepth(lines, x, z);
    }
  }
  return { halfWidth, z0, z1, depths };
}

function smoothDepth(lines: HullLines, x: number, z: number): number {
  let sum = 0;
  let weights = 0;
  for (let i = -3; i <= 3; i++) {
    for (let j = -3; j <= 3; j++) {
      const dx = (i / 3) * BLUR;
      const dz = (j / 3) * BLUR;
      const weight = Math.exp(-(dx * dx + dz * dz) / (0.4 * BLUR * BLUR));
      // Where there is no hull its bottom is infinitely high.
      sum += weight * Math.max(0, -lines.bottomAt(x + dx, z + dz));
      weights += weight;
    }
  }
  return sum / weights;
}
