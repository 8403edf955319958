import { smoothstep } from '../math/numbers.ts';

/** How much of each kind of water there is at a point, or how much a species likes it: 0 to 1 each. */
export interface HabitatProfile {
  shallows: number;
  reef: number;
  pier: number;
  bay: number;
  deep: number;
}

export const habitatKeys = ['shallows', 'reef', 'pier', 'bay', 'deep'] as const;

export interface HabitatPoint {
  depth: number;
  /** Distance to the reef's edge, negative inside. */
  reefDist: number;
  /** Distance to the pier's outline, 0 on or over it. */
  pierDist: number;
}

/** 0 at `edge0`, 1 at `edge1`; the edges may come in either order. */
export const smoothRamp = smoothstep;

export function habitatWeights({ depth, reefDist, pierDist }: HabitatPoint): HabitatProfile {
  if (depth < 0.25) return { shallows: 0, reef: 0, pier: 0, bay: 0, deep: 0 };
  return {
    shallows: smoothRamp(3.5, 1, depth),
    reef: smoothRamp(12, -6, reefDist) * smoothRamp(0.8, 2.5, depth),
    pier: smoothRamp(9, 2, pierDist) * smoothRamp(0.6, 2, depth),
    bay: smoothRamp(1.5, 4, depth) * (1 - smoothRamp(18, 30, depth)),
    deep: smoothRamp(16, 28, depth),
  };
}

export function habitatSum(habitat: HabitatProfile): number {
  return habitat.shallows + habitat.reef + habitat.pier + habitat.bay + habitat.deep;
}

/** How well a species' liking fits the water at a point. */
export function habitatLiking(liking: Partial<HabitatProfile>, habitat: HabitatProfile): number {
  let sum = 0;
  for (const key of habitatKeys) sum += (liking[key] ?? 0) * habitat[key];
  return sum;
}
