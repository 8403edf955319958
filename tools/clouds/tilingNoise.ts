import { hash3, lerp, wrapCell } from '../../src/math/numbers.ts';

// Noises over the unit cube that continue across its faces; `cells` is the number of lattice cells per side.

type Noise = (x: number, y: number, z: number, cells: number) => number;

/** 1 minus the distance, in cells, to the nearest of the points that are strewn one to a cell: soft balls. */
export const balls: Noise = (x, y, z, cells) => {
  const px = x * cells;
  const py = y * cells;
  const pz = z * cells;
  let nearest = Number.POSITIVE_INFINITY;
  for (let i = Math.floor(px) - 1; i <= px + 1; i++) {
    for (let j = Math.floor(py) - 1; j <= py + 1; j++) {
      for (let k = Math.floor(pz) - 1; k <= pz + 1; k++) {
        const key = cellKey(i, j, k, cells);
        const dx = i + hash3(key, cells, 1) - px;
        const dy = j + hash3(key, cells, 2) - py;
        const dz = k + hash3(key, cells, 3) - pz;
        nearest = Math.min(nearest, dx * dx + dy * dy + dz * dz);
      }
    }
  }
  return 1 - Math.sqrt(nearest);
};

/** Smooth waves around 0. */
export const waves: Noise = (x, y, z, cells) => {
  const px = x * cells;
  const py = y * cells;
  const pz = z * cells;
  const i = Math.floor(px);
  const j = Math.floor(py);
  const k = Math.floor(pz);
  const u = fade(px - i);
  const v = fade(py - j);
  const corner = (a: number, b: number, c: number) =>
    slope(cellKey(i + a, j + b, k + c, cells), cells, px - i - a, py - j - b, pz - k - c);
  const edge = (b: number, c: number) => lerp(corner(0, b, c), corner(1, b, c), u);
  return lerp(lerp(edge(0, 0), edge(1, 0), v), lerp(edge(0, 1), edge(1, 1), v), fade(pz - k));
};

/** Layers of ever finer noise, each with half the weight of the one before. */
export function layered(
  noise: Noise,
  cellCounts: readonly number[],
): (x: number, y: number, z: number) => number {
  return (x, y, z) => {
    let sum = 0;
    let weight = 1;
    for (const cells of cellCounts) {
      sum += weight * noise(x, y, z, cells);
      weight /= 2;
    }
    return sum;
  };
}

function cellKey(i: number, j: number, k: number, cells: number): number {
  return (wrapCell(k, cells) * cells + wrapCell(j, cells)) * cells + wrapCell(i, cells);
}

function fade(t: number): number {
  return t * t * t * (t * (t * 6 - 15) + 10);
}

/** The height at an offset from a lattice point where the noise crosses 0 in a random direction. */
function slope(key: number, cells: number, dx: number, dy: number, dz: number): number {
  const height = 2 * hash3(key, cells, 4) - 1;
  const angle = 2 * Math.PI * hash3(key, cells, 5);
  const radius = Math.sqrt(1 - height * height);
  return radius * (Math.cos(angle) * dx + Math.sin(angle) * dz) + height * dy;
}
