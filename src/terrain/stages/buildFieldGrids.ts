/*
 * Evaluates the expensive fields once on a coarse grid and afterwards answers by bilinear
 * interpolation. Building takes two passes, because the gradient of E needs finished neighbours on
 * all four sides. The base grids are then made by calling sampleFields once per cell.
 */
import { sampleGridBilinear } from '../gridFilters.ts';
import { ellipseDistance } from '../shapeDistance.ts';
import type { TerrainFieldSample, TerrainRelief } from '../TerrainRelief.ts';
import { WorldLayout } from '../WorldLayout.ts';

const SIDE = 256;
const CELL = WorldLayout.terrainSize / SIDE;
const ORIGIN = -WorldLayout.terrainSize / 2;

/** The slowly varying fields on 8 m cells, whose noises are too dear for every texel. */
export type FieldGrids = Readonly<Record<'f170' | 'und' | 'deep' | 'E' | 'gx' | 'gz', Float32Array>>;

/**
 * A cheap test against three ellipses that spares the envelope call elsewhere. Outside them E
 * keeps the 0 of a new array, so a mountain moved beyond these ellipses would be cut off until
 * they are widened.
 */
const canHoldMountains = (x: number, z: number) =>
  ellipseDistance(x, z, 0, -442, 640, 470) < 0 ||
  ellipseDistance(x, z, -272, -25, 160, 280) < 0 ||
  ellipseDistance(x, z, 288, -12, 170, 300) < 0;

export function buildFieldGrids(relief: TerrainRelief): FieldGrids {
  const createGrid = () => new Float32Array(SIDE * SIDE);
  const [f170, und, deep, E, gx, gz] = Array.from({ length: 6 }, createGrid);
  const field: TerrainFieldSample = { wx: 0, wz: 0, f170: 0, und: 0, deep: 0, E: 0, gx: 0, gz: 0 };
  for (let j = 0; j < SIDE; j++) {
    for (let i = 0; i < SIDE; i++) {
      const x = ORIGIN + (i + 0.5) * CELL;
      const z = ORIGIN + (j + 0.5) * CELL;
      const at = j * SIDE + i;
      relief._fields(x, z, false, field);
      f170[at] = field.f170;
      und[at] = field.und;
      deep[at] = field.deep;
      // The call to _fields must come first: it leaves the warped position in field, and the
      // envelope wants that as an offset from the point.
      if (canHoldMountains(x, z)) E[at] = relief._warpedEnvelope(x, z, field.wx - x, field.wz - z);
    }
  }
  for (let j = 1; j < SIDE - 1; j++) {
    for (let i = 1; i < SIDE - 1; i++) {
      const at = j * SIDE + i;
      // Central difference across two cells: with 8 m cells, a rise of 0.4 between the two
      // neighbours gives 0.4 / 16 = 0.025 per metre. The outer ring keeps a gradient of 0.
      gx[at] = (E[at + 1] - E[at - 1]) / (2 * CELL);
      gz[at] = (E[at + SIDE] - E[at - SIDE]) / (2 * CELL);
    }
  }
  return { f170, und, deep, E, gx, gz };
}

/** Reads the fields at a point; the gradient only where mountains stand. */
export function sampleFields(grids: FieldGrids, x: number, z: number, out: TerrainFieldSample): void {
  out.f170 = sampleField(grids.f170, x, z);
  out.und = sampleField(grids.und, x, z);
  out.deep = sampleField(grids.deep, x, z);
  out.E = sampleField(grids.E, x, z);
  // Below this limit gx and gz keep whatever out held before, so a caller that reuses its object
  // may read them only where E is above 0.01.
  if (out.E > 0.01) {
    out.gx = sampleField(grids.gx, x, z);
    out.gz = sampleField(grids.gz, x, z);
  }
}

function sampleField(grid: Float32Array, x: number, z: number): number {
  return sampleGridBilinear(grid, SIDE, ORIGIN, CELL, x, z);
}
