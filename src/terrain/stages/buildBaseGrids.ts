/*
 * Samples the island's relief at the centres of a coarse square grid and prepares the result for
 * the stages that work metre by metre. For each cell the slow fields are interpolated first and
 * then handed to the relief, whose answer is spread over five arrays. Heights and rock are
 * upsampled as whole grids, since later stages rewrite them; the other three are only read, so
 * they are served by rows.
 */
import { UpsampledRows, upsample2x } from '../gridFilters.ts';
import type { TerrainBaseSample, TerrainFieldSample, TerrainRelief } from '../TerrainRelief.ts';
import { WorldLayout } from '../WorldLayout.ts';
import { type FieldGrids, sampleFields } from './buildFieldGrids.ts';
import type { BaseGrids, TerrainGrids } from './TerrainGrids.ts';

const SIDE = 1024;
const CELL = WorldLayout.terrainSize / SIDE;
const ORIGIN = -WorldLayout.terrainSize / 2;

interface CoarseGrids {
  readonly heights: Float32Array;
  readonly coast: Float32Array;
  readonly rock: Float32Array;
  readonly beach: Float32Array;
  readonly carve: Float32Array;
}

/** The base relief on 2 m cells. */
export function buildBaseGrids(relief: TerrainRelief, fields: FieldGrids): CoarseGrids {
  const heights = new Float32Array(SIDE * SIDE);
  const coast = new Float32Array(SIDE * SIDE);
  const rock = new Float32Array(SIDE * SIDE);
  const beach = new Float32Array(SIDE * SIDE);
  const carve = new Float32Array(SIDE * SIDE);
  // Both sample objects are reused for all cells to avoid a million allocations. sampleFields
  // doesn't touch wx and wz, which therefore go in as 0 here.
  const field: TerrainFieldSample = { wx: 0, wz: 0, f170: 0, und: 0, deep: 0, E: 0, gx: 0, gz: 0 };
  const base: TerrainBaseSample = { h: 0, rock: 0, d: 0, bz: 0, carve: 0 };
  for (let j = 0; j < SIDE; j++) {
    // Half a cell is added to hit the centres: with 2 m cells the samples lie at -1023, -1021 and
    // so on up to 1023.
    const z = ORIGIN + (j + 0.5) * CELL;
    for (let i = 0; i < SIDE; i++) {
      const x = ORIGIN + (i + 0.5) * CELL;
      const at = j * SIDE + i;
      sampleFields(fields, x, z, field);
      relief._base(x, z, field, base);
      heights[at] = base.h;
      coast[at] = base.d;
      rock[at] = base.rock;
      beach[at] = base.bz;
      carve[at] = base.carve;
    }
  }
  return { heights, coast, rock, beach, carve };
}

/** The same at 1 m. */
export function upsampleBaseGrids(grids: CoarseGrids): BaseGrids & Pick<TerrainGrids, 'heights' | 'rock'> {
  return {
    heights: upsample2x(grids.heights, SIDE),
    rock: upsample2x(grids.rock, SIDE, false),
    coast: new UpsampledRows(grids.coast, SIDE),
    beach: new UpsampledRows(grids.beach, SIDE),
    carve: new UpsampledRows(grids.carve, SIDE),
  };
}
