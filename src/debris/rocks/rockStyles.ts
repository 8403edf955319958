export interface RockStyle {
  name: string;
  scale: readonly [x: number, y: number, z: number];
  /** How many planes cut the rock out of a ball, and how close to its centre they lie. */
  planes: number;
  cut: readonly [nearest: number, farthest: number];
  /** How far the edges are worn, and how rough the faces are. */
  soft: number;
  rough: number;
}

/** Every rock of the island is one of these. */
export const rockStyles: readonly RockStyle[] = [
  { name: 'boulder', scale: [1, 0.8, 0.9], planes: 10, cut: [0.62, 0.88], soft: 0.08, rough: 0.06 },
  { name: 'block', scale: [1.1, 0.9, 0.95], planes: 13, cut: [0.58, 0.8], soft: 0.04, rough: 0.045 },
  { name: 'slab', scale: [1.35, 0.55, 1], planes: 11, cut: [0.6, 0.86], soft: 0.05, rough: 0.045 },
  { name: 'spire', scale: [0.75, 1.45, 0.8], planes: 12, cut: [0.58, 0.84], soft: 0.05, rough: 0.05 },
];

/** The seed that gives a style its one shape. */
export function rockSeed(style: number): number {
  return 17 + 101 * style;
}

/** Subdivisions of the two meshes, and the distances at which they change over and end. */
export const ROCK_LOD = {
  near: 3,
  far: 2,
  nearDistance: 60,
  nearPerSize: 6,
  cullDistance: 700,
  cullPerSize: 60,
  /** Width of the change-over in near distances. */
  band: 0.12,
} as const;
