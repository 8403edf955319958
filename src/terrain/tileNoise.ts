import { hash3, wrapCell } from '../math/numbers.ts';
import { NOISE_SCALE } from './Noise2D.ts';

/** Leaves room for rounding. */
const FARTHER = 1 + 1e-9;

type Field = (x: number, y: number) => number;

const quintic = (t: number) => t * t * t * (t * (6 * t - 15) + 10);

/** Gradient noise that repeats every `period` units. */
export function tileNoise(period: number, seed: number): Field {
  const grad = new Float32Array(2 * period * period);
  for (let j = 0; j < period; j++) {
    for (let i = 0; i < period; i++) {
      const angle = hash3(i, j, seed) * 6.2831853;
      grad[2 * (j * period + i)] = Math.cos(angle);
      grad[2 * (j * period + i) + 1] = Math.sin(angle);
    }
  }
  return (x, y) => {
    const cellX = Math.floor(x);
    const cellY = Math.floor(y);
    const fx = x - cellX;
    const fy = y - cellY;
    const i0 = wrapCell(cellX, period);
    const j0 = wrapCell(cellY, period);
    const i1 = i0 + 1 === period ? 0 : i0 + 1;
    const j1 = j0 + 1 === period ? 0 : j0 + 1;
    const a = 2 * (j0 * period + i0);
    const b = 2 * (j0 * period + i1);
    const c = 2 * (j1 * period + i0);
    const d = 2 * (j1 * period + i1);
    const d00 = grad[a] * fx + grad[a + 1] * fy;
    const d10 = grad[b] * (fx - 1) + grad[b + 1] * fy;
    const d01 = grad[c] * fx + grad[c + 1] * (fy - 1);
    const d11 = grad[d] * (fx - 1) + grad[d + 1] * (fy - 1);
    const u = quintic(fx);
    const bottom = d00 + (d10 - d00) * u;
    const top = d01 + (d11 - d01) * u;
    return NOISE_SCALE * (bottom + (top - bottom) * quintic(fy));
  };
}

/** Fractal noise that repeats every `period` units. */
export function tileFbm(period: number, octaves: number, seed: number): Field {
  const layers = Array.from({ length: octaves }, (_, k) => tileNoise(period * 2 ** k, seed + 17 * k));
  const total = 2 - 2 ** (1 - octaves);
  return (x, y) => {
    let sum = 0;
    let f = 1;
    for (const layer of layers) {
      sum += layer(x * f, y * f) / f;
      f *= 2;
    }
    return sum / total;
  };
}

/** What a cell noise knows about a point. */
export interface WorleySample {
  /** Distance to the nearest feature point. */
  f1: number;
  /** Distance to the nearest cell border. */
  edge: number;
  /** The nearest cell's random number, 0..1. */
  id: number;
  /** Offset from the nearest feature point to the query. */
  dx: number;
  dy: number;
}

/**
 * Cell noise that repeats every `period` units, for x and y in [0, period). The evaluator owns one sample and
 * overwrites it at every call; mode 1 finds only the nearest point and leaves `edge` at 99.
 */
export function tileWorley(
  period: number,
  seed: number,
): (x: number, y: number, mode?: 1 | 2) => WorleySample {
  const side = period + 4;
  const points = new Float32Array(3 * side * side);
  for (let row = 0; row < side; row++) {
    for (let column = 0; column < side; column++) {
      const i = wrapCell(column - 2, period);
      const j = wrapCell(row - 2, period);
      const at = 3 * (row * side + column);
      points[at] = hash3(i, j, seed) + column - 2;
      points[at + 1] = hash3(i, j, seed + 1) + row - 2;
      points[at + 2] = hash3(i, j, seed + 2);
    }
  }
  const sample: WorleySample = { f1: 0, edge: 99, id: 0, dx: 0, dy: 0 };
  return (x, y, mode = 2) => {
    const centre = (Math.floor(y) + 2) * side + Math.floor(x) + 2;
    let best = 99;
    let nearest = 0;
    for (let row = -1; row <= 1; row++) {
      for (let column = -1; column <= 1; column++) {
        const at = 3 * (centre + row * side + column);
        const dx = points[at] - x;
        const dy = points[at + 1] - y;
        const d2 = dx * dx + dy * dy;
        if (d2 < best) {
          best = d2;
          nearest = at;
        }
      }
    }
    const px = points[nearest];
    const py = points[nearest + 1];
    sample.f1 = Math.sqrt(best);
    sample.id = points[nearest + 2];
    sample.dx = x - px;
    sample.dy = y - py;
    sample.edge = 99;
    if (mode === 1) return sample;
    let edge = sample.edge;
    for (let row = -2; row <= 2; row++) {
      for (let column = -2; column <= 2; column++) {
        const at = 3 * (centre + row * side + column);
        if (at === nearest) continue;
        const qx = points[at];
        const qy = points[at + 1];
        const toX = qx - px;
        const toY = qy - py;
        const along = ((px + qx) / 2 - x) * toX + ((py + qy) / 2 - y) * toY;
        const length2 = toX * toX + toY * toY;
        // Most borders are plainly farther than the nearest so far, and need no root.
        if (along * along > FARTHER * edge * edge * length2) continue;
        edge = Math.min(edge, along / Math.sqrt(length2));
      }
    }
    sample.edge = edge;
    return sample;
  };
}
