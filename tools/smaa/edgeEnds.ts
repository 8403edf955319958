/** Weights, in 32nds, of the four texels that one bilinear look at the edges covers. */
const WEIGHTS = [1, 3, 7, 21];
export const LEVELS = 33;

type Bits = readonly boolean[];

/** The edges that lie under every level a look can give; none under those that no edges add up to. */
const EDGES: (Bits | undefined)[] = Array(LEVELS).fill(undefined);
for (let mask = 0; mask < 16; mask++) {
  const bits = WEIGHTS.map((_, i) => (mask & (1 << i)) !== 0);
  EDGES[WEIGHTS.reduce((sum, weight, i) => sum + (bits[i] ? weight : 0), 0)] = bits;
}

/**
 * The search along an edge takes two texels at a time. This tells how many of the last two, 0 to 2, still
 * belong to the edge, by the levels of the edges that cross it and of those along it.
 */
export function texelsLeft(crossing: number, along: number, isForward: boolean): number {
  const side = EDGES[crossing];
  const edge = EDGES[along];
  if (!side || !edge) return 0;
  const isCut = side[1] || side[3];
  if (!isForward) return edge[3] ? (edge[2] && !isCut ? 2 : 1) : 0;
  if (!edge[3] || isCut) return 0;
  return edge[2] && !side[0] && !side[2] ? 2 : 1;
}
