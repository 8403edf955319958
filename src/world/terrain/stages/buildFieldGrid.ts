/*
 * Computes costly terrain fields once on a coarse grid and interpolates them afterwards.
 * `buildFieldGrid` works in two passes, since the gradient of the envelope needs the envelopes of
 * neighbouring cells. `sampleFieldGrid` relies on the same layout, with values at cell centres and
 * the channels of a cell side by side, and writes into an object that the caller supplies.
 */
import { ellipseDistance } from '../shapeDistance.ts';
import type { TerrainFieldSample, TerrainRelief } from '../TerrainRelief.ts';
import { WorldLayout } from '../WorldLayout.ts';

const SIDE = 256;
const CELL = WorldLayout.terrainSize / SIDE;
const ORIGIN = -WorldLayout.terrainSize / 2;

/** Channels of a cell: coast, undulation and sea floor noise, envelope and its gradient. */
const CHANNELS = 6;
const ENVELOPE = 3;

/**
 * Outside these three ellipses the envelope stays 0 and its computation is skipped.
 */
const canHoldMountains = (x: number, z: number) =>
  ellipseDistance(x, z, 0, -442, 640, 470) < 0 ||
  ellipseDistance(x, z, -272, -25, 160, 280) < 0 ||
  ellipseDistance(x, z, 288, -12, 170, 300) < 0;

/** The slowly varying fields on 8 m cells, whose noises are too dear for every texel. */
export function buildFieldGrid(relief: TerrainRelief): Float32Array {
  const grid = new Float32Array(SIDE * SIDE * CHANNELS);
  // One object serves all cells; its values are copied out before the next call.
  const field: TerrainFieldSample = { wx: 0, wz: 0, f170: 0, und: 0, deep: 0, E: 0, gx: 0, gz: 0 };
  for (let j = 0; j < SIDE; j++) {
    for (let i = 0; i < SIDE; i++) {
      const x = ORIGIN + (i + 0.5) * CELL;
      const z = ORIGIN + (j + 0.5) * CELL;
      const at = (j * SIDE + i) * CHANNELS;
      relief._fields(x, z, false, field);
      grid[at] = field.f170;
      grid[at + 1] = field.und;
      grid[at + 2] = field.deep;
      if (canHoldMountains(x, z)) {
        grid[at + ENVELOPE] = relief._warpedEnvelope(x, z, field.wx - x, field.wz - z);
      }
    }
  }
  const row = SIDE * CHANNELS;
  // Central differences: envelopes of 10 and 42 on either side, 16 m apart, give a slope of 2.
  // Border cells lack a neighbour and keep 0.
  for (let j = 1; j < SIDE - 1; j++) {
    for (let i = 1; i < SIDE - 1; i++) {
      const e = j * row + i * CHANNELS + ENVELOPE;
      grid[e + 1] = (grid[e + CHANNELS] - grid[e - CHANNELS]) / (2 * CELL);
      grid[e + 2] = (grid[e + row] - grid[e - row]) / (2 * CELL);
    }
  }
  return grid;
}

/** Bilinear sample of the fields that the base relief reads; the gradient only where mountains stand. */
export function sampleFieldGrid(grid: Float32Array, x: number, z: number, out: TerrainFieldSample): void {
  // Stops short of the last centre, so that `mix` finds a cell to the right and below: 254.999
  // reads 254 and 255.
  const u = Math.min(SIDE - 1.001, Math.max(0, (x - ORIGIN) / CELL - 0.5));
  const v = Math.min(SIDE - 1.001, Math.max(0, (z - ORIGIN) / CELL - 0.5));
  const i = Math.floor(u);
  const j = Math.floor(v);
  const tx = u - i;
  const tz = v - j;
  const at = (j * SIDE + i) * CHANNELS;
  out.f170 = mix(grid, at, tx, tz);
  out.und = mix(grid, at + 1, tx, tz);
  out.deep = mix(grid, at + 2, tx, tz);
  out.E = mix(grid, at + ENVELOPE, tx, tz);
  // Below this, `gx` and `gz` keep what `out` held before, so callers must look at `E` first.
  if (out.E > 0.01) {
    out.gx = mix(grid, at + ENVELOPE + 1, tx, tz);
    out.gz = mix(grid, at + ENVELOPE + 2, tx, tz);
  }
}

/**
 * Blends one channel of four neighbouring cells; `at` must not lie in the last row or column.
 */
function mix(grid: Float32Array, at: number, tx: number, tz: number): number {
  const below = at + SIDE * CHANNELS;
  return (
    (grid[at] * (1 - tx) + grid[at + CHANNELS] * tx) * (1 - tz) +
    (grid[below] * (1 - tx) + grid[below + CHANNELS] * tx) * tz
  );
}
