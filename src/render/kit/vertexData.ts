/** Four numbers that each vertex hands to its material; what they mean depends on the batch. */
export type VertexData = readonly [x: number, y: number, z: number, w: number];

/** How the boards of a piece of timber join: the third number of its data. The shaders know them by these names. */
export const WOOD = {
  plain: 0,
  lap: 1,
  batten: 2,
  tongueAndGroove: 3,
  louver: 4,
  planks: 5,
  boards: 6,
  /** Nailed down, and worn by feet. */
  deck: 7,
  /** No wood at all, but the panes that its material draws too. */
  glass: 9,
} as const;

/** Timber: [seed, paint, pattern, weather]. */
export function woodData(seed: number, weather = 0.7, paint = 0, pattern: number = WOOD.plain): VertexData {
  return [seed, paint, pattern, weather];
}

/** Metal, rubber and plastic: [seed, rust, metalness, roughness]. */
export function hardData(seed: number, rust = 0, metal = 0, rough = 0.5): VertexData {
  return [seed, rust, metal, rough];
}

/** Rope wraps its strands once around, so its material has to know the radius. */
export function ropeData(data: unknown, radius: number): VertexData {
  if (!Array.isArray(data)) return [0, radius, 0, 0];
  return [data[0], radius, data[2], data[3]];
}
