import type { FishModel } from './FishModelId.ts';
import type { FishHead, FishShape } from './FishShape.ts';
import { openWaterFish } from './openWaterFish.ts';
import { reefFish } from './reefFish.ts';

const table = { ...reefFish, ...openWaterFish };

/** The models with bones: all that one can catch. */
export type BonyFish = keyof typeof table;

export const fishShapes: Readonly<Record<BonyFish, FishShape>> = table;

/** Heads of all models; rays and turtles have their bodies from elsewhere. */
export const fishHeads: Readonly<Record<FishModel, FishHead>> = {
  ...table,
  stingray: {
    body: 1,
    opercle: 0.4,
    mouth: { corner: 0.1, y: -0.03, tip: -0.03 },
    eye: { u: 0.3, y: 0.05, r: 0.012 },
  },
  eagleRay: {
    body: 1,
    opercle: 0.3,
    mouth: { corner: 0.1, y: -0.03, tip: -0.03 },
    eye: { u: 0.2, y: 0.05, r: 0.014 },
  },
  turtle: {
    body: 1,
    opercle: 0.2,
    mouth: { corner: 0.05, y: 0, tip: 0 },
    eye: { u: 0.1, y: 0.04, r: 0.013 },
  },
};
