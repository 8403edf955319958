import type { MapPoint } from '../terrain/shapeDistance.ts';

/** The round ground under a building. */
export interface Footprint {
  x: number;
  z: number;
  r: number;
}

export interface Walk {
  points: readonly MapPoint[];
  width?: number;
}

/** Where nothing may grow or lie. */
export interface Obstacles {
  footprints?: readonly Footprint[];
  paths?: readonly Walk[];
}
