/*
 * Estimates how much open space surrounds a place, from a coarse grid of distances over a box.
 * Solids are put in first, each lowering the samples near it. Openness then probes the grid along
 * many directions and reads between samples, so a solid put in later changes only later answers.
 */
import { clamp, lerp } from '../../../src/math/numbers.ts';
import { directions } from '../../picture/directions.ts';
import type { Point } from '../Figure.ts';
import { add, dot } from './Frame.ts';
import { type Box, FAR, growBox, type Shape } from './Shape.ts';

/** Centimetres between the samples. */
const CELL = 1.5;
/** How far something can darken. */
const REACH = 12;
const STEPS = [2.5, 6, REACH];

const DIRECTIONS: readonly Point[] = directions(28);

/** The coarse distance to a whole figure, which tells how much of the sky a place sees. */
export class Surroundings {
  readonly samples: Float32Array;
  private readonly _low: Point;
  private readonly _counts: Point;

  /** `samples` come from another one with the same box. */
  constructor({ low, high }: Box, samples?: Float32Array) {
    this._low = low;
    // The extra one closes the last cell: an extent of 10 gives 7 cells and 8 samples.
    const count = (c: number) => Math.ceil((high[c] - low[c]) / CELL) + 1;
    this._counts = [count(0), count(1), count(2)];
    // Given samples are kept by reference, so a later put writes into that same array. A new grid
    // starts at FAR, beyond the 6.6 within which the longest probe darkens.
    this.samples = samples ?? new Float32Array(count(0) * count(1) * count(2)).fill(FAR);
  }

  /** Lets a solid in the body's space take its room. */
  put(shape: Shape) {
    const { low, high } = growBox(shape, REACH);
    const range = (c: number) => {
      // Clipped to the grid; a solid wholly outside gets an empty range.
      const first = Math.max(0, Math.floor((low[c] - this._low[c]) / CELL));
      return [first, Math.min(this._counts[c], Math.ceil((high[c] - this._low[c]) / CELL))];
    };
    const [[i0, i1], [j0, j1], [k0, k1]] = [range(0), range(1), range(2)];
    const [x0, y0, z0] = this._low;
    for (let k = k0; k < k1; k++) {
      for (let j = j0; j < j1; j++) {
        for (let i = i0; i < i1; i++) {
          const at = i + this._counts[0] * (j + this._counts[1] * k);
          const d = shape.distance(x0 + i * CELL, y0 + j * CELL, z0 + k * CELL);
          // Keeping the least distance joins the solids, whatever their order.
          if (d < this.samples[at]) this.samples[at] = d;
        }
      }
    }
  }

  /** Share of the sky that a place on the skin sees, from 0 to 1. */
  openness(at: Point, normal: Point): number {
    let [seen, all] = [0, 0];
    for (const direction of DIRECTIONS) {
      const weight = dot(direction, normal) + 0.1;
      if (weight <= 0) continue;
      let blocked = 0;
      for (const step of STEPS) {
        const away = add(add(at, normal, 0.8 + 0.4 * step), direction, 0.85 * step);
        const distance = this._distance(away[0], away[1], away[2]);
        // The strongest step counts, not the sum. At step 6 a distance of 1.1 gives (1 - 1.1 /
        // 3.3) * 0.7, about 0.47. The nearest step blocks at most 0.875.
        blocked = Math.max(blocked, clamp(1 - distance / (0.55 * step), 0, 1) * (1 - step / 20));
      }
      seen += weight * (1 - blocked);
      all += weight;
    }
    return seen / all;
  }

  private _distance(x: number, y: number, z: number): number {
    const [u, v, w] = [this._place(x, 0), this._place(y, 1), this._place(z, 2)];
    const [i, j, k] = [Math.floor(u), Math.floor(v), Math.floor(w)];
    const [nx, ny] = this._counts;
    const first = i + nx * (j + ny * k);
    const near = lerp(this._row(first, u - i), this._row(first + nx, u - i), v - j);
    const far = lerp(this._row(first + nx * ny, u - i), this._row(first + nx * (ny + 1), u - i), v - j);
    return lerp(near, far, w - k);
  }

  private _place(along: number, axis: number): number {
    // Stops short of the last sample, so that its neighbour at +1 still exists; places outside
    // read the edge.
    return clamp((along - this._low[axis]) / CELL, 0, this._counts[axis] - 1.001);
  }

  private _row(at: number, t: number): number {
    return lerp(this.samples[at], this.samples[at + 1], t);
  }
}
