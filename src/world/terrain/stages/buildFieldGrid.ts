import { ellipseDistance } from '../shapeDistance.ts';
import type { TerrainFieldSample, TerrainRelief } from '../TerrainRelief.ts';
import { WorldLayout } from '../WorldLayout.ts';

const SIDE = 256;
const CELL = WorldLayout.terrainSize / SIDE;
const ORIGIN = -WorldLayout.terrainSize / 2;

/** Channels of a cell: warp x and z, coast, undulation and sea floor noise, envelope and its gradient. */
const CHANNELS = 8;
const ENVELOPE = 5;

const canHoldMountains = (x: number, z: number) =>
  ellipseDistance(x, z, 0, -442, 640, 470) < 0 ||
  ellipseDistance(x, z, -272, -25, 160, 280) < 0 ||
  ellipseDistance(x, z, 288, -12, 170, 300) < 0;

/** The slowly varying fields on 8 m cells, whose noises are too dear for every texel. */
export function buildFieldGrid(relief: TerrainRelief): Float32Array {
  const grid = new Float32Array(SIDE * SIDE * CHANNELS);
  const field: TerrainFieldSample = { wx: 0, wz: 0, f170: 0, und: 0, deep: 0, E: 0, gx: 0, gz: 0 };
  for (let j = 0; j < SIDE; j++) {
    for (let i = 0; i < SIDE; i++) {
      const x = ORIGIN + (i + 0.5) * CELL;
      const z = ORIGIN + (j + 0.5) * CELL;
      const at = (j * SIDE + i) * CHANNELS;
      relief._fields(x, z, false, field);
      grid[at] = field.wx - x;
      grid[at + 1] = field.wz - z;
      grid[at + 2] = field.f170;
      grid[at + 3] = field.und;
      grid[at + 4] = field.deep;
      if (canHoldMountains(x, z)) {
        grid[at + ENVELOPE] = relief._warpedEnvelope(x, z, field.wx - x, field.wz - z);
      }
    }
  }
  const row = SIDE * CHANNELS;
  for (let j = 1; j < SIDE - 1; j++) {
    for (let i = 1; i < SIDE - 1; i++) {
      const e = j * row + i * CHANNELS + ENVELOPE;
      grid[e + 1] = (grid[e + CHANNELS] - grid[e - CHANNELS]) / (2 * CELL);
      grid[e + 2] = (grid[e + row] - grid[e - row]) / (2 * CELL);
    }
  }
  return grid;
}

/** Bilinear sample of every field; where no mountain stands, the gradient keeps its last value. */
export function sampleFieldGrid(grid: Float32Array, x: number, z: number, out: TerrainFieldSample): void {
  const u = Math.min(SIDE - 1.001, Math.max(0, (x - ORIGIN) / CELL - 0.5));
  const v = Math.min(SIDE - 1.001, Math.max(0, (z - ORIGIN) / CELL - 0.5));
  const i = Math.floor(u);
  const j = Math.floor(v);
  const tx = u - i;
  const tz = v - j;
  const a = (j * SIDE + i) * CHANNELS;
  const b = a + CHANNELS;
  const c = a + SIDE * CHANNELS;
  const d = c + CHANNELS;
  const sx = 1 - tx;
  const sz = 1 - tz;
  const mix = (k: number) =>
    (grid[a + k] * sx + grid[b + k] * tx) * sz + (grid[c + k] * sx + grid[d + k] * tx) * tz;
  out.wx = x + mix(0);
  out.wz = z + mix(1);
  out.f170 = mix(2);
  out.und = mix(3);
  out.deep = mix(4);
  out.E = mix(ENVELOPE);
  if (out.E > 0.01) {
    out.gx = mix(ENVELOPE + 1);
    out.gz = mix(ENVELOPE + 2);
  }
}
