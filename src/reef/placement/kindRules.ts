import type { ReefKindName } from './kinds/reefKinds.ts';

/** Depths (m) that kinds need; all others grow anywhere. */
const depths: Partial<Record<ReefKindName, readonly [least: number, most: number]>> = {
  elkhorn: [1.4, 5.5],
  fire: [1.3, 6],
  staghorn: [2, Infinity],
  barrel: [4.5, Infinity],
  pillar: [3, Infinity],
  plate: [4, Infinity],
  vase: [3, Infinity],
  plume: [1.8, Infinity],
  whip: [1.8, Infinity],
  lettuce: [1.8, Infinity],
  wallPlate: [7, Infinity],
  fanDeep: [7, Infinity],
  wire: [8, Infinity],
  barrelDeep: [8, Infinity],
  blackCoral: [11, Infinity],
  ear: [5.5, Infinity],
  sargassum: [-Infinity, 4.5],
  halimeda: [-Infinity, 13],
  penicillus: [-Infinity, 7],
};

export function suits(kind: ReefKindName, depth: number): boolean {
  const range = depths[kind];
  return !range || (depth > range[0] && depth < range[1]);
}

/** Where a kind thickens into a cluster: step over a cluster field, gain and the least that is left between. */
const clusters: Partial<
  Record<ReefKindName, readonly [field: number, from: number, to: number, gain: number, least: number]>
> = {
  staghorn: [0, 0.05, 0.35, 2.5, 0.05],
  elkhorn: [1, -0.1, 0.3, 2, 0.1],
  rod: [2, -0.2, 0.3, 1.6, 0.3],
  plume: [2, -0.2, 0.3, 1.6, 0.3],
  whip: [2, -0.2, 0.3, 1.6, 0.3],
  finger: [3, -0.1, 0.3, 2, 0.1],
  lettuce: [4, 0, 0.3, 2.2, 0.05],
  sargassum: [5, -0.05, 0.3, 2.5, 0.02],
  halimeda: [6, -0.1, 0.3, 2, 0.05],
  penicillus: [6, -0.1, 0.3, 2, 0.05],
};

/** Kinds that grow more common with the depth. */
const deepening: Partial<Record<ReefKindName, readonly [from: number, to: number, least: number]>> = {
  barrel: [5, 8, 0],
  vase: [3, 5, 0.1],
  tube: [3, 5, 0.1],
  wire: [9, 13, 0],
  blackCoral: [9, 13, 0],
  barrelDeep: [8, 12, 0],
};

/** A step over the depth, or over a cluster field, that says how common a kind is. */
export interface Commonness {
  field?: number;
  from: number;
  to: number;
  gain: number;
  least: number;
}

/** Nothing for a kind that is as common at all places. */
export function commonnessOf(kind: ReefKindName): Commonness | undefined {
  const cluster = clusters[kind];
  if (cluster) {
    const [field, from, to, gain, least] = cluster;
    return { field, from, to, gain, least };
  }
  const deep = deepening[kind];
  if (!deep) return undefined;
  const [from, to, least] = deep;
  return { field: undefined, from, to, gain: 1, least };
}
