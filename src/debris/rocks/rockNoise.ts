/*
 * Makes repeatable noise in space: lattice points are hashed, blended into smooth values, and
 * summed over octaves.
 */
import { hash3, lerp, smoothstep } from '../../math/numbers.ts';

/**
 * `iz` goes into both arguments with different factors, so that layers along z differ.
 */
function rockHash(ix: number, iy: number, iz: number, seed: number): number {
  return hash3(73 * ix + 19_349_663 * iz, 31 * iy + 83_492_791 * iz, seed);
}

/** Smooth noise in space, −1 to 1. `hash` gives each point of the lattice its value. */
export function valueNoise3(x: number, y: number, z: number, seed: number, hash = rockHash): number {
  const ix = Math.floor(x);
  const iy = Math.floor(y);
  const iz = Math.floor(z);
  // Easing flattens the blend at lattice points, which avoids creases between cells.
  const u = smoothstep(0, 1, x - ix);
  const v = smoothstep(0, 1, y - iy);
  const w = smoothstep(0, 1, z - iz);
  const edge = (dy: number, dz: number) =>
    lerp(hash(ix, iy + dy, iz + dz, seed), hash(ix + 1, iy + dy, iz + dz, seed), u);
  // Blends along y, then z. The hash must return 0 to 1: 0.75 becomes 0.5.
  return 2 * lerp(lerp(edge(0, 0), edge(1, 0), v), lerp(edge(0, 1), edge(1, 1), v), w) - 1;
}

export function rockFbm(x: number, y: number, z: number, octaves: number, seed: number): number {
  let sum = 0;
  let total = 0;
  let amplitude = 1;
  let frequency = 1;
  for (let k = 0; k < octaves; k++) {
    sum += amplitude * valueNoise3(x * frequency, y * frequency, z * frequency, seed + 7 * k);
    total += amplitude;
    amplitude *= 0.5;
    frequency *= 2.03;
  }
  // Dividing by the summed amplitudes, 1.75 for three octaves, keeps the range. `octaves` must be
  // at least 1, or this is 0 / 0.
  return sum / total;
}
