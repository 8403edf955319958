import { body } from './body.ts';
import { dorsalFin } from './dorsalFin.ts';
import { flipper } from './flipper.ts';
import { flukes } from './flukes.ts';
import type { Surface } from './Surface.ts';

/** Texels of the two maps. */
export const MAP_WIDTH = 2048;
export const MAP_HEIGHT = 1024;

export type PartName = 'body' | 'leftFlipper' | 'rightFlipper' | 'flukes' | 'dorsalFin';

export interface Part {
  surface: Surface;
  /** Texels that hold its skin: rings from left to right, the way around from top to bottom. */
  island: { left: number; top: number; width: number; height: number };
  /** Rings and corners around each of them, before the mesh is coarsened. */
  rings: number;
  spokes: number;
  /** 0 moves with the spine alone, 1 and 2 turn with the left and the right flipper. */
  flipper: 0 | 1 | 2;
}

const BELOW = { top: 800, height: 224 };

export const PARTS: Record<PartName, Part> = {
  body: {
    surface: body,
    island: { left: 0, top: 0, width: MAP_WIDTH, height: 792 },
    rings: 480,
    spokes: 360,
    flipper: 0,
  },
  leftFlipper: {
    surface: flipper(1),
    island: { left: 0, width: 640, ...BELOW },
    rings: 150,
    spokes: 80,
    flipper: 1,
  },
  rightFlipper: {
    surface: flipper(-1),
    island: { left: 648, width: 640, ...BELOW },
    rings: 150,
    spokes: 80,
    flipper: 2,
  },
  flukes: {
    surface: flukes,
    island: { left: 1296, width: 624, ...BELOW },
    rings: 180,
    spokes: 80,
    flipper: 0,
  },
  dorsalFin: {
    surface: dorsalFin,
    island: { left: 1928, width: 120, ...BELOW },
    rings: 24,
    spokes: 40,
    flipper: 0,
  },
};
