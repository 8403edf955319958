/** Four numbers that each vertex hands to its material; what they mean depends on the batch. */
export type VertexData = readonly [x: number, y: number, z: number, w: number];

/** Timber: [seed, paint, pattern, weather]. */
export function woodData(seed: number, weather = 0.7, paint = 0, pattern = 0): VertexData {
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
