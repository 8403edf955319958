import type { MapPoint } from '../terrain/shapeDistance.ts';

/** Where plants keep away from. Metres. */
export const vegRules = {
  /** Lowest ground on which plants grow unless they say otherwise. */
  minHeight: 1.8,
  villageRadius: 100,
  /** Most palms that stand among the houses. */
  villagePalms: 10,
  /** From the way to the harbour, for big plants; the others keep half of it. */
  pathClear: 12,
  path: { x: 55, zStart: -130, zEnd: -40 },
  spawnClear: 5,
  /** From footprints and walks of the village. */
  obstacleClear: 2,
  /** The walk that is kept free while the village tells of none. */
  boardwalk: [
    [55, -65],
    [54.6, -72],
    [52.4, -82],
    [48.4, -92],
    [44.8, -100.5],
    [42.6, -107.2],
  ] as readonly MapPoint[],
  boardwalkWidth: 1.8,
} as const;
