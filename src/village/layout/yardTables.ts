/*
 * Lists what stands between the houses, for addYardProps to build. Points are world x and z,
 * without heights, because those are read from the terrain. Fences are chains of points and
 * clotheslines pairs of them.
 */
import { hexColor } from '../../render/kit/propColors.ts';
import type { GroundProp } from './groundProps.ts';
import { trimPaints } from './paints.ts';

/** Without a colour a fence stays bare wood. */
export const fences = [
  {
    style: 'picket',
    color: trimPaints.white,
    points: [
      [5.2, -101.5],
      [5.6, -108.5],
      [9, -111.2],
    ],
  },
  {
    style: 'rail',
    color: undefined,
    points: [
      [21.5, -124],
      [23.6, -131.5],
      [22.8, -135.5],
    ],
  },
  {
    style: 'picket',
    color: trimPaints.cream,
    points: [
      [70, -102.5],
      [72.5, -106],
    ],
  },
  {
    style: 'rail',
    color: undefined,
    points: [
      [86.5, -150],
      [87.8, -158.5],
    ],
  },
] as const;

/** From pole to pole. */
export const clotheslines = [
  [
    [7.8, -112.8],
    [12.6, -114.6],
  ],
  [
    [21, -136.8],
    [25.2, -137.6],
  ],
  [
    [83.2, -138.2],
    [87.4, -140],
  ],
] as const;

/**
 * `map` hands over the index as a second argument too, so `hexColor` must have no use for one.
 */
export const laundry = [0xf2f0ea, 0xd9534a, 0x4f8fc0, 0xf0c850, 0x7fbf9f, 0xe89ab0].map(hexColor);

/**
 * Same rules as the beach's stock: the trap at 0.31 lies midway between two on the ground, at z
 * -110.8 and -111.4, and adds no collider.
 */
export const yardStock: readonly GroundProp[] = [
  ['barrel', 20.4, -105.2, 0.3],
  ['crate', 21.2, -104.6, 0.8],
  ['crate', 21.25, -104.65, 1.1, 0.4],
  ['trap', 69.2, -110.8, 0.2],
  ['trap', 69.3, -111.4, 0.1],
  ['trap', 69.25, -111.1, 0.3, 0.31],
  ['barrel', 86.6, -118.8, 0.2],
  ['crate', 85.9, -119.6, 0.4],
  ['crate', 64.6, -134.2, 0.3],
  ['barrel', 63.9, -133.4, 1],
  ['trap', 47.9, -150.2, 0.6],
  ['trap', 48.2, -150.8, 0.4],
  ['barrel', 25.4, -157.4, 0.5],
  ['barrel', 26.1, -157.8, 1.5],
  ['crate', 9.8, -145.4, 0.2],
  ['crate', 91.6, -128.5, 0.9],
];

export const pathLights = [
  [33.5, -125.5],
  [48, -130.5],
  [42, -142],
] as const;
