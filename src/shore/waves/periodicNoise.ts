/** Noise fields that repeat, so that a texture made of them has no seams. */
import { scatterBits, wrapCell } from '../../math/numbers.ts';

/** Hash of a lattice point with a seed, in [0, 1). */
export function latticeHash(x: number, y: number, seed: number): number {
  return scatterBits((Math.imul(374761393, x) + Math.imul(668265263, y) + Math.imul(2246822519, seed)) | 0);
}

/** One random number for each point of a square lattice. */
function createLattice(period: number, seed: number): Float64Array {
  return Float64Array.from({ length: period * period }, (_, i) =>
    latticeHash(i % period, Math.floor(i / period), seed),
  );
}

export type NoiseField = (x: number, y: number) => number;

/** Value noise that repeats after `period` cells. */
export function valueNoise(period: number, seed: number): NoiseField {
  const lattice = createLattice(period, seed);
  return (x, y) => {
    const i = Math.floor(x);
    const j = Math.floor(y);
    const fx = x - i;
    const fy = y - j;
    const sx = fx * fx * (3 - 2 * fx);
    const sy = fy * fy * (3 - 2 * fy);
    const left = wrapCell(i, period);
    const right = left + 1 === period ? 0 : left + 1;
    const row = wrapCell(j, period);
    const top = row * period;
    const bottom = (row + 1 === period ? 0 : row + 1) * period;
    const a = lattice[top + left] + (lattice[top + right] - lattice[top + left]) * sx;
    const b = lattice[bottom + left] + (lattice[bottom + right] - lattice[bottom + left]) * sx;
    return a + (b - a) * sy;
  };
}

/** Octaves of value noise, each half as strong and half as large as the one before; between 0 and 1. */
export function fractalNoise(period: number, seed: number, octaves = 3): NoiseField {
  const layers = Array.from({ length: octaves }, (_, k) => valueNoise(period * 2 ** k, seed + 17 * k));
  const total = 1 - 0.5 ** octaves;
  return (x, y) => {
    let sum = 0;
    let weight = 0.5;
    let scale = 1;
    for (const layer of layers) {
      sum += weight * layer(x * scale, y * scale);
      weight *= 0.5;
      scale *= 2;
    }
    return sum / total;
  };
}

export interface NearestCells {
  /** Distances to the nearest and the second-nearest feature point. */
  first: number;
  second: number;
  /** Random number of the nearest point's cell. */
  id: number;
}

/** One feature point in each cell of a lattice; `out` takes the answer. */
export function cellNoise(period: number, seed: number): (x: number, y: number, out: NearestCells) => void {
  const px = createLattice(period, seed);
  const py = createLattice(period, seed + 1);
  const ids = createLattice(period, seed + 2);
  return (x, y, out) => {
    const i = Math.floor(x);
    const j = Math.floor(y);
    out.first = 9;
    out.second = 9;
    out.id = 0;
    for (let cy = j - 1; cy <= j + 1; cy++) {
      const row = wrapCell(cy, period) * period;
      for (let cx = i - 1; cx <= i + 1; cx++) {
        const cell = row + wrapCell(cx, period);
        const dx = cx + 0.15 + 0.7 * px[cell] - x;
        const dy = cy + 0.15 + 0.7 * py[cell] - y;
        const distance = Math.sqrt(dx * dx + dy * dy);
        if (distance < out.first) {
          out.second = out.first;
          out.first = distance;
          out.id = ids[cell];
        } else if (distance < out.second) {
          out.second = distance;
        }
      }
    }
  };
}
