import type { ColliderCylinder } from '../../terrain/Colliders.ts';
import { wakeGrid } from './wakeGrid.ts';

const FINEST_TEXEL = 0.1;
const LARGEST_SIDE = 2048;
const MARGIN = 1;
const SUBSAMPLES = 4;

export interface PileMap {
  readonly columns: number;
  readonly rows: number;
  /** Place in the world: x, z, width, depth. */
  readonly box: readonly [number, number, number, number];
  /** Share of the water that piles take up around each texel. */
  readonly cover: Float32Array;
}

/** Where piles stand in the water and hold it still. */
export function bakePileMap(cylinders: readonly ColliderCylinder[]): PileMap {
  const piles = cylinders.filter(({ tag, yMin, yMax }) => tag === 'pile' && yMin < -0.1 && yMax > 0.2);
  if (!piles.length) return { columns: 2, rows: 2, box: [0, 0, 1, 1], cover: new Float32Array(4) };
  const x0 = Math.min(...piles.map(({ x, radius }) => x - radius)) - MARGIN;
  const x1 = Math.max(...piles.map(({ x, radius }) => x + radius)) + MARGIN;
  const z0 = Math.min(...piles.map(({ z, radius }) => z - radius)) - MARGIN;
  const z1 = Math.max(...piles.map(({ z, radius }) => z + radius)) + MARGIN;
  const texel = Math.max(FINEST_TEXEL, (x1 - x0) / LARGEST_SIDE, (z1 - z0) / LARGEST_SIDE);
  const columns = Math.max(2, Math.ceil((x1 - x0) / texel));
  const rows = Math.max(2, Math.ceil((z1 - z0) / texel));
  const cover = new Float32Array(columns * rows);
  for (const { x, z, radius } of piles) {
    addDisc(cover, columns, (x - x0) / texel, (z - z0) / texel, radius / texel);
  }
  const reach = Math.max(1, Math.round(wakeGrid.cell / texel / 2));
  return { columns, rows, box: [x0, z0, x1 - x0, z1 - z0], cover: blur(cover, columns, rows, reach) };
}

/** Adds a disc's share of each texel; all lengths in texels. The margin keeps discs inside the grid. */
function addDisc(cover: Float32Array, columns: number, x: number, z: number, radius: number) {
  const rows = cover.length / columns;
  const rowEnd = Math.min(rows - 1, Math.ceil(z + radius));
  const columnEnd = Math.min(columns - 1, Math.ceil(x + radius));
  for (let row = Math.max(0, Math.floor(z - radius)); row <= rowEnd; row++) {
    for (let column = Math.max(0, Math.floor(x - radius)); column <= columnEnd; column++) {
      let inside = 0;
      for (let a = 0.5; a < SUBSAMPLES; a++) {
        for (let b = 0.5; b < SUBSAMPLES; b++) {
          if (Math.hypot(column + a / SUBSAMPLES - x, row + b / SUBSAMPLES - z) < radius) inside++;
        }
      }
      const at = row * columns + column;
      cover[at] = Math.min(1, cover[at] + inside / SUBSAMPLES ** 2);
    }
  }
}

/** The mean over squares of 2·`reach` texels, along the rows and then down the columns. */
function blur(cover: Float32Array, columns: number, rows: number, reach: number): Float32Array {
  const along = new Float32Array(cover.length);
  const result = new Float32Array(cover.length);
  for (let at = 0; at < cover.length; at++) {
    const column = at % columns;
    for (let i = Math.max(-reach, -column); i < Math.min(reach, columns - column); i++) {
      along[at] += cover[at + i] / (2 * reach);
    }
  }
  for (let at = 0; at < cover.length; at++) {
    const row = Math.floor(at / columns);
    for (let i = Math.max(-reach, -row); i < Math.min(reach, rows - row); i++) {
      result[at] += along[at + i * columns] / (2 * reach);
    }
  }
  return result;
}
