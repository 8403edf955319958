import { GRAVITY } from '../gpu/frameBlock.ts';
import { clamp } from '../math/numbers.ts';
import { MinHeap } from './MinHeap.ts';
import type { TerrainData } from './TerrainData.ts';

/** When the swell arrives at every point of the sea, and from where. */
export interface ShoreField {
  /**
   * Four numbers per cell: arrival time in seconds, direction of travel (x, z) times exposure, and the arrival
   * time without smoothing or inland delay.
   */
  data: Float32Array;
  res: number;
  cellSize: number;
  origin: number;
  size: number;
  /** Water depth at each cell's centre. */
  depth: Float32Array;
}

export interface ShoreFieldOptions {
  res?: number;
  /** Direction (x, z) in which the swell travels. */
  swellDir?: readonly [x: number, z: number];
  seaLevel?: number;
  /** Depths between which the waves' speed follows the depth. */
  maxDepth?: number;
  minDepth?: number;
}

/** Arrival time where no water leads. */
const UNREACHED = 1e5;
const LAND_FILL = 40;
const INLAND_FILL = 24;
/** The swash runs on over dry land at this speed, m/s. */
const INLAND_SPEED = 1.5;

export function buildShoreField(terrain: TerrainData, options: ShoreFieldOptions = {}): ShoreField {
  const { res = 512, swellDir = [0, -1], seaLevel = 0, maxDepth = 25, minDepth = 0.25 } = options;
  const { origin, size } = terrain;
  const cellSize = size / res;
  const depth = new Float32Array(res * res);
  const speed = new Float64Array(res * res);
  for (let j = 0; j < res; j++) {
    for (let i = 0; i < res; i++) {
      const at = j * res + i;
      const d = seaLevel - terrain.heightAt(origin + (i + 0.5) * cellSize, origin + (j + 0.5) * cellSize);
      depth[at] = d;
      speed[at] = d > 0 ? Math.sqrt(GRAVITY * clamp(d, minDepth, maxDepth)) : 0;
    }
  }

  const deepSpeed = Math.sqrt(GRAVITY * maxDepth);
  const seedTime = (i: number, j: number) => {
    const x = origin + (i + 0.5) * cellSize;
    const z = origin + (j + 0.5) * cellSize;
    return (x * swellDir[0] + z * swellDir[1]) / deepSpeed + size;
  };
  const marched = marchArrivals(speed, res, cellSize, seedTime);
  const arrival = fillOutward(marched, res, LAND_FILL, 0);
  const smooth = smoothFinite(fillOutward(marched, res, INLAND_FILL, cellSize / INLAND_SPEED), res, 3);
  const data = writeCells(smooth, arrival, res, swellDir);
  return { data, res, cellSize, origin, size, depth };
}

/** First arrival times by fast marching from the border; infinite where no water leads. */
function marchArrivals(
  speed: Float64Array,
  res: number,
  cellSize: number,
  seedTime: (i: number, j: number) => number,
): Float64Array {
  // A margin of accepted, never reached cells spares the march all border checks.
  const row = res + 2;
  const time = new Float64Array(row * row).fill(Number.POSITIVE_INFINITY);
  const accepted = new Uint8Array(row * row).fill(1);
  const pace = new Float64Array(row * row);
  const heap = new MinHeap(4 * res * res);
  for (let j = 0; j < res; j++) {
    for (let i = 0; i < res; i++) {
      const at = (j + 1) * row + i + 1;
      const c = speed[j * res + i];
      if (c === 0) continue;
      accepted[at] = 0;
      pace[at] = cellSize / c;
      if (i > 0 && j > 0 && i < res - 1 && j < res - 1) continue;
      time[at] = seedTime(i, j);
      heap.push(time[at], at);
    }
  }

  // Cells that are not accepted yet must not lend their times.
  const settled = new Float64Array(row * row).fill(Number.POSITIVE_INFINITY);
  const reach = (at: number) => {
    if (accepted[at]) return;
    const tx = Math.min(settled[at - 1], settled[at + 1]);
    const tz = Math.min(settled[at - row], settled[at + row]);
    const lo = Math.min(tx, tz);
    const gap = Math.max(tx, tz) - lo;
    const a = pace[at];
    const t = gap >= a ? lo + a : 0.5 * (lo + lo + gap + Math.sqrt(2 * a * a - gap * gap));
    if (t >= time[at]) return;
    time[at] = t;
    heap.push(t, at);
  };
  while (heap.size > 0) {
    const at = heap.pop();
    if (accepted[at]) continue;
    accepted[at] = 1;
    settled[at] = time[at];
    reach(at - 1);
    reach(at + 1);
    reach(at - row);
    reach(at + row);
  }

  const out = new Float64Array(res * res);
  for (let j = 0; j < res; j++) {
    out.set(time.subarray((j + 1) * row + 1, (j + 1) * row + 1 + res), j * res);
  }
  return out;
}

/** Grows the finite values outward, cell by cell, each new one `rise` above the mean of its neighbours. */
function fillOutward(from: Float64Array, res: number, passes: number, rise: number): Float64Array {
  const grid = from.slice();
  const seen = new Uint8Array(grid.length);
  let front: number[] = [];
  const look = (at: number) => {
    if (seen[at] || grid[at] < Number.POSITIVE_INFINITY) return;
    seen[at] = 1;
    front.push(at);
  };
  const lookAround = (at: number) => {
    const i = at % res;
    if (i > 0) look(at - 1);
    if (i < res - 1) look(at + 1);
    if (at >= res) look(at - res);
    if (at < grid.length - res) look(at + res);
  };
  for (let at = 0; at < grid.length; at++) if (grid[at] < Number.POSITIVE_INFINITY) lookAround(at);
  for (let pass = 0; pass < passes && front.length > 0; pass++) {
    const cells = front;
    // All of them first: a pass must not build on its own values.
    const values = cells.map(at => meanOfNeighbours(grid, res, at) + rise);
    front = [];
    for (let k = 0; k < cells.length; k++) grid[cells[k]] = values[k];
    for (const at of cells) lookAround(at);
  }
  return grid;
}

/** Mean of the finite neighbours, of which there is at least one. */
function meanOfNeighbours(grid: Float64Array, res: number, at: number): number {
  const i = at % res;
  let sum = 0;
  let count = 0;
  if (i > 0 && grid[at - 1] < Number.POSITIVE_INFINITY) {
    sum += grid[at - 1];
    count++;
  }
  if (i < res - 1 && grid[at + 1] < Number.POSITIVE_INFINITY) {
    sum += grid[at + 1];
    count++;
  }
  if (at >= res && grid[at - res] < Number.POSITIVE_INFINITY) {
    sum += grid[at - res];
    count++;
  }
  if (at < grid.length - res && grid[at + res] < Number.POSITIVE_INFINITY) {
    sum += grid[at + res];
    count++;
  }
  return sum / count;
}

function smoothFinite(from: Float64Array, res: number, passes: number): Float64Array {
  let grid = from;
  let next: Float64Array = new Float64Array(from.length);
  for (let pass = 0; pass < passes; pass++) {
    for (let j = 0; j < res; j++) {
      for (let i = 0; i < res; i++) {
        const at = j * res + i;
        let sum = 4 * grid[at];
        let weight = 4;
        if (sum < Number.POSITIVE_INFINITY) {
          const left = i > 0 ? grid[at - 1] : Number.POSITIVE_INFINITY;
          const right = i < res - 1 ? grid[at + 1] : Number.POSITIVE_INFINITY;
          const up = j > 0 ? grid[at - res] : Number.POSITIVE_INFINITY;
          const down = j < res - 1 ? grid[at + res] : Number.POSITIVE_INFINITY;
          if (left < Number.POSITIVE_INFINITY) {
            sum += left;
            weight++;
          }
          if (right < Number.POSITIVE_INFINITY) {
            sum += right;
            weight++;
          }
          if (up < Number.POSITIVE_INFINITY) {
            sum += up;
            weight++;
          }
          if (down < Number.POSITIVE_INFINITY) {
            sum += down;
            weight++;
          }
        }
        next[at] = sum / weight;
      }
    }
    const old = grid;
    grid = next;
    next = pass === 0 ? new Float64Array(from.length) : old;
  }
  return grid;
}

/** The waves travel along rising arrival times; coasts that they reach only round a headland get little of them. */
function writeCells(
  smooth: Float64Array,
  arrival: Float64Array,
  res: number,
  [sx, sz]: readonly [number, number],
): Float32Array {
  const data = new Float32Array(res * res * 4);
  const swellLength = Math.sqrt(sx * sx + sz * sz);
  for (let j = 0; j < res; j++) {
    for (let i = 0; i < res; i++) {
      const at = j * res + i;
      const own = smooth[at];
      const gx = slope(i > 0 ? smooth[at - 1] : own, own, i < res - 1 ? smooth[at + 1] : own);
      const gz = slope(j > 0 ? smooth[at - res] : own, own, j < res - 1 ? smooth[at + res] : own);
      const length = Math.sqrt(gx * gx + gz * gz) || 1;
      const alignment = (gx * sx + gz * sz) / (length * swellLength);
      const exposure = clamp(1.4 * alignment + 0.1, 0.02, 1);
      const reached = Number.isFinite(own) ? own : UNREACHED;
      data[4 * at] = reached;
      data[4 * at + 1] = (gx / length) * exposure;
      data[4 * at + 2] = (gz / length) * exposure;
      data[4 * at + 3] = Number.isFinite(arrival[at]) ? arrival[at] : reached;
    }
  }
  return data;
}

function slope(before: number, own: number, after: number): number {
  const across = Number.isFinite(before) && Number.isFinite(after) ? after - before : 0;
  if (across !== 0) return across;
  return Number.isFinite(own) && Number.isFinite(after) ? after - own : 0;
}
