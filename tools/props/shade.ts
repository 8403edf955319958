import { hash3 } from '../../src/math/numbers.ts';
import { directions } from '../picture/directions.ts';
import type { Rays } from './Rays.ts';
import type { Texels } from './Texels.ts';

/** Things farther away than this take no light. */
const REACH = 0.22;
const CLOSE = 0.025;
/** Sets of directions from which neighbouring texels choose. */
const SETS = 64;

/**
 * How much of the sky each texel sees, and how close other things stand around it, both 0 to 1. Every fourth
 * texel looks out; the others ask their neighbours.
 */
export function shade(texels: Texels, rays: Rays, count: number) {
  const { owner, side } = texels;
  const open = new Float32Array(side * side).fill(Number.NaN);
  const crevice = open.slice();
  const around = directions(count * SETS);
  const spot = new Float64Array(9);
  for (let texel = 0; texel < owner.length; texel++) {
    if (owner[texel] < 0 || (texel | Math.floor(texel / side)) & 1) continue;
    texels.read(texel, spot);
    const [x, y, z, nx, ny, nz] = spot;
    const choice = Math.floor(SETS * hash3(texel % side, Math.floor(texel / side), 3));
    let covered = 0;
    let close = 0;
    for (let i = 0; i < count; i++) {
      const [dx, dy, dz] = around[i * SETS + choice];
      const [sx, sy, sz] = [1.001 * nx + dx, 1.001 * ny + dy, 1.001 * nz + dz];
      const length = Math.hypot(sx, sy, sz);
      const distance = rays.cast(
        x + 2e-4 * nx,
        y + 2e-4 * ny,
        z + 2e-4 * nz,
        sx / length,
        sy / length,
        sz / length,
        REACH,
      );
      if (distance < 0) continue;
      covered += 1 - (distance / REACH) ** 2;
      if (distance < CLOSE) close += 1 - distance / CLOSE;
    }
    open[texel] = 1 - covered / count;
    crevice[texel] = close / count;
  }
  const smooth = (values: Float32Array, alone: number) =>
    blur(texels, blur(texels, blur(texels, values))).map(value => (Number.isNaN(value) ? alone : value));
  return { open: smooth(open, 1), crevice: smooth(crevice, 0) };
}

/** Means of what is known among three by three texels of one chart. */
export function blur({ chart, side }: Texels, values: Float32Array): Float32Array {
  const result = new Float32Array(values.length);
  for (let texel = 0; texel < values.length; texel++) {
    if (chart[texel] < 0) continue;
    let sum = 0;
    let count = 0;
    for (let dy = -side; dy <= side; dy += side) {
      for (let i = texel + dy - 1; i <= texel + dy + 1; i++) {
        if (chart[i] !== chart[texel] || Number.isNaN(values[i])) continue;
        sum += values[i];
        count++;
      }
    }
    result[texel] = sum / count;
  }
  return result;
}
