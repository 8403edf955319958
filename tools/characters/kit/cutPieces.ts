import { connectedPieces } from './Mesh.ts';

/** Pieces with fewer triangles join a neighbour. */
const LEAST = 12;
const SMOOTHING = 6;

export interface Piece {
  side: number;
  triangles: number[];
}

/**
 * Cuts a skin into connected pieces. `labels` tells for each triangle to which side it belongs; the borders are
 * straightened.
 */
export function cutPieces(indices: Uint32Array, labels: readonly number[]): Piece[] {
  const neighbours = triangleNeighbours(indices);
  let sides = [...labels];
  for (let round = 0; round < SMOOTHING; round++) {
    sides = sides.map((side, t) => majority(neighbours[t].map(n => sides[n])) ?? side);
  }
  for (;;) {
    const pieces: Piece[] = [];
    regionsOf(indices, sides).forEach((region, t) => {
      (pieces[region] ??= { side: sides[t], triangles: [] }).triangles.push(t);
    });
    let merged = false;
    for (const { side, triangles } of pieces) {
      if (triangles.length >= LEAST) continue;
      const beyond = triangles.flatMap(t => neighbours[t]).find(n => sides[n] !== side);
      if (beyond === undefined) continue;
      for (const t of triangles) sides[t] = sides[beyond];
      merged = true;
      break;
    }
    if (!merged) return pieces;
  }
}

/** What at least two of a triangle's neighbours agree on. */
function majority(around: readonly number[]): number | undefined {
  return around.find((side, i) => around.indexOf(side) !== i);
}

function triangleNeighbours(indices: Uint32Array): number[][] {
  const ofEdge = new Map<string, number[]>();
  const edges = Array.from({ length: indices.length / 3 }, (_, t) =>
    [0, 1, 2].map(c => {
      const [a, b] = [indices[3 * t + c], indices[3 * t + ((c + 1) % 3)]];
      const key = a < b ? `${a} ${b}` : `${b} ${a}`;
      const sharing = ofEdge.get(key) ?? [];
      ofEdge.set(key, sharing);
      sharing.push(t);
      return sharing;
    }),
  );
  return edges.map((sharing, t) => sharing.flat().filter(other => other !== t));
}

/** Triangles hang together only through vertices of their own side. */
function regionsOf(indices: Uint32Array, sides: readonly number[]): Uint32Array {
  const names = new Map<string, number>();
  const split = indices.map((vertex, i) => {
    const key = `${vertex} ${sides[Math.floor(i / 3)]}`;
    const name = names.get(key) ?? names.size;
    names.set(key, name);
    return name;
  });
  return connectedPieces(split, names.size);
}
