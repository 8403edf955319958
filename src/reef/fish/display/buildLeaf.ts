/*
 * Lays one grid of vertices twice, once for each side of the leaf, with width, folds and torn
 * margin worked out per vertex. The tears are drawn first and in the same number for both levels
 * of detail, so both are torn alike.
 */
import type { BufferGeometry } from 'three';
import { seededRandom } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import { FishMeshBuilder } from '../mesh/FishMeshBuilder.ts';

const DETAIL = [
  { rows: 20, halfColumns: 7 },
  { rows: 8, halfColumns: 3 },
] as const;

/** A banana leaf to lay fish on, from its stalk at z = 0 to its tip at z = 1. */
export function buildLeaf(lod: 0 | 1 = 0): BufferGeometry {
  const { rows, halfColumns } = DETAIL[lod];
  const random = seededRandom(5);
  /** Where the margin is torn and steps outward. */
  const tears = Array.from({ length: 6 }, () => ({
    from: 0.3 + 0.6 * random(),
    side: random() < 0.5 ? -1 : 1,
  }));
  const builder = new FishMeshBuilder();
  const addVertex = (r: number, q: number) => {
    const side = Math.sign(q);
    const reach = Math.abs(q);
    const halfWidth = 0.19 * Math.sin(Math.PI * Math.min(1, 0.08 + 0.95 * r)) + 0.012;
    // Only the outer part of the torn side steps out, by 0.01 at the margin for each tear already
    // passed.
    const steps = reach > 0.45 ? tears.filter(tear => tear.side === side && r > tear.from).length : 0;
    const x = q * halfWidth + 0.01 * q * steps;
    const y = 0.25 * reach * halfWidth + 0.04 * q * q * (1 - r) + 0.01 * Math.sin(9 * r) * q;
    return builder.v(x, y, r, r, FishPart.LEAF, q, r);
  };
  for (const isBack of [false, true]) {
    const grid = Array.from({ length: rows + 1 }, (_, i) =>
      Array.from({ length: 2 * halfColumns + 1 }, (_, j) => addVertex(i / rows, j / halfColumns - 1)),
    );
    // The opposite order of rows makes the two sheets face opposite ways.
    builder.rows(isBack ? grid : grid.reverse());
  }
  return builder.build();
}
