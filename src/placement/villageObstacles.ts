import type { Vector3 } from 'three';
import type { Footprint, Obstacles, Walk } from './Obstacles.ts';

/** A village walk: points along its middle, close together. */
interface VillageWalk {
  readonly samples: readonly { readonly p: Vector3 }[];
  readonly width?: number;
}

/** What plants must know of the village. */
export interface PlantedVillage {
  getFootprints(): readonly Footprint[];
  readonly path?: VillageWalk;
  readonly sidePaths?: readonly VillageWalk[];
}

const SAMPLE_STEP = 5;
const WALK_WIDTH = 1.8;

/** Where the village keeps plants out: its buildings and its walks. */
export function villageObstacles(village: PlantedVillage | undefined): Obstacles {
  if (!village) return {};
  const walks = [village.path, ...(village.sidePaths ?? [])].filter(walk => walk?.samples.length);
  const paths = walks.map((walk): Walk => {
    const { samples = [], width = WALK_WIDTH } = walk ?? {};
    const marks = samples.filter((_, i) => i % SAMPLE_STEP === 0);
    return { points: [...marks, samples[samples.length - 1]].map(({ p }) => [p.x, p.z] as const), width };
  });
  return { footprints: village.getFootprints(), paths: paths.length ? paths : undefined };
}
