/*
 * Turns a distance function that is negative inside a solid into a triangle mesh, by the method
 * known as surface nets. Blocks of cells wait in a list that starts with a rough guess and grows
 * wherever the surface crosses into a neighbour. Sampling a block collects vertices and crossed
 * edges; the triangles come last, because an edge may need vertices from blocks that are sampled
 * later. Cells and corners are numbered over the whole grid, which ties the blocks together.
 */
import type { Point } from '../Figure.ts';
import type { Mesh } from './Mesh.ts';
import { type Box, type Distance, growBox, type Shape } from './Shape.ts';
import { distanceWithin } from './solids.ts';

/** Cells along the side of a block; whole blocks away from the surface are never sampled. */
const SIDE = 10;
/**
 * Ten cells in a row have eleven corners, so the last layer of a block is also the first layer of
 * the next.
 */
const CORNERS = SIDE + 1;
const AXES = [0, 1, 2] as const;

/**
 * The surface of a solid as triangles: each cell of the grid that the surface passes gets one vertex, and each
 * edge that it crosses joins the four cells round it.
 */
export function skinOf(shape: Shape, cell: number): Mesh {
  return new SkinMaker(shape, cell).make();
}

class SkinMaker {
  private readonly _shape: Shape;
  private readonly _cell: number;
  private readonly _origin: Point;
  /** Blocks along each axis. */
  private readonly _blocks: Point;
  /**
   * One buffer serves all blocks and is overwritten by the next one, so cells and neighbours must
   * be worked out before another block is sampled.
   */
  private readonly _samples = new Float64Array(CORNERS ** 3);
  private readonly _shared = new Map<number, number>();
  private readonly _vertexOfCell = new Map<number, number>();
  private readonly _positions: number[] = [];
  /** Cell, axis, and whether the solid lies at the edge's end. */
  private readonly _crossings: [cell: number, axis: number, rises: boolean][] = [];

  constructor(shape: Shape, cell: number) {
    // Two cells of room keep the surface off the rim of the grid, where a crossed edge would lack
    // some of its four cells. A solid 8 wide with cells of 0.25 grows to 9, and 9 / 2.5 rounds up
    // to 4 blocks.
    const { low, high } = growBox(shape, 2 * cell);
    this._shape = shape;
    this._cell = cell;
    this._origin = low;
    const across = (c: number) => Math.ceil((high[c] - low[c]) / (SIDE * cell));
    this._blocks = [across(0), across(1), across(2)];
  }

  make(): Mesh {
    const [nx, ny, nz] = this._blocks;
    const waiting: number[] = [];
    for (let block = 0; block < nx * ny * nz; block++) if (this._mayHoldSurface(block)) waiting.push(block);
    // Holds blocks that wait as well as blocks that are done. Sampling one twice would record its
    // crossings twice and double the triangles.
    const known = new Set(waiting);
    // Distances can be rough, so the surface itself also leads on to the blocks that it enters.
    for (let block = waiting.pop(); block !== undefined; block = waiting.pop()) {
      for (const next of this._sampleBlock(block)) {
        if (known.has(next)) continue;
        known.add(next);
        waiting.push(next);
      }
    }
    return { positions: Float32Array.from(this._positions), indices: this._joinCells() };
  }

  private _placeOf(block: number): [number, number, number] {
    const [nx, ny] = this._blocks;
    return [block % nx, Math.floor(block / nx) % ny, Math.floor(block / (nx * ny))];
  }

  private _boxOf(block: number): Box {
    const size = SIDE * this._cell;
    const low = this._placeOf(block).map((place, c) => this._origin[c] + place * size);
    return { low: low as unknown as Point, high: low.map(v => v + size) as unknown as Point };
  }

  private _mayHoldSurface(block: number): boolean {
    const box = this._boxOf(block);
    const half = (SIDE * this._cell) / 2;
    const distance = distanceWithin(this._shape, growBox(box, half));
    const [x, y, z] = box.low;
    // From its middle a block reaches √3 · half to its corners; the limit is twice that, to allow
    // for rough distances. With cells of 0.25, half is 1.25 and the limit about 4.33.
    return Math.abs(distance(x + half, y + half, z + half)) < 2 * Math.sqrt(3) * half;
  }

  /** Returns the neighbours that the surface enters. */
  private _sampleBlock(block: number): number[] {
    const { _samples: samples, _cell: cell } = this;
    const box = this._boxOf(block);
    // One cell of extra room, because settle also probes slightly beyond the cell that it works
    // on.
    const distance = distanceWithin(this._shape, growBox(box, cell));
    const place = this._placeOf(block);
    let inside = 0;
    for (let k = 0, i = 0; k < CORNERS; k++) {
      for (let j = 0; j < CORNERS; j++) {
        for (let h = 0; h < CORNERS; h++, i++) {
          const at: Point = [place[0] * SIDE + h, place[1] * SIDE + j, place[2] * SIDE + k];
          const isShared = h % SIDE === 0 || j % SIDE === 0 || k % SIDE === 0;
          samples[i] = isShared ? this._sampleShared(at, distance) : distance(...this._corner(...at));
          if (samples[i] < 0) inside++;
        }
      }
    }
    // With a single sign throughout, no edge is crossed: there is nothing to add, and no neighbour
    // to reach from here.
    if (inside === 0 || inside === samples.length) return [];
    for (let k = 0; k < SIDE; k++) {
      for (let j = 0; j < SIDE; j++) for (let h = 0; h < SIDE; h++) this._addCell(place, [h, j, k], distance);
    }
    return this._neighboursReached(place);
  }

  /** Blocks that share a face must agree on it to the last digit, or the skin would tear there. */
  private _sampleShared(at: Point, distance: Distance): number {
    const name = this._nameOf(...at);
    let sample = this._shared.get(name);
    // The distance function is narrowed to a block's box and may differ slightly from block to
    // block, so the first answer is kept for all.
    if (sample === undefined) this._shared.set(name, (sample = distance(...this._corner(...at))));
    return sample;
  }

  private _corner(i: number, j: number, k: number): Point {
    const { _origin: o, _cell: cell } = this;
    return [o[0] + i * cell, o[1] + j * cell, o[2] + k * cell];
  }

  private _addCell(place: readonly number[], [h, j, k]: Point, distance: Distance) {
    const { _samples: samples } = this;
    const at = h + CORNERS * (j + CORNERS * k);
    const steps = [1, CORNERS, CORNERS * CORNERS];
    // The bits of n choose the corner: 1 steps along x, 2 along y and 4 along z, so n = 5 is one
    // step along x and z.
    const corners = [0, 1, 2, 3, 4, 5, 6, 7].map(
      n => samples[at + (n & 1) + (n & 2 ? steps[1] : 0) + (n & 4 ? steps[2] : 0)],
    );
    const solid = corners.filter(d => d < 0).length;
    if (solid === 0 || solid === 8) return;
    const cell = this._nameOf(place[0] * SIDE + h, place[1] * SIDE + j, place[2] * SIDE + k);
    for (const axis of AXES) {
      // Only the three edges that leave the lowest corner are recorded. The other nine belong to
      // neighbouring cells, so no edge is joined twice.
      const [start, end] = [corners[0] < 0, corners[1 << axis] < 0];
      if (start !== end) this._crossings.push([cell, axis, end]);
    }
    const middle = meanCrossing(corners);
    const [x, y, z] = this._corner(
      place[0] * SIDE + h + middle[0],
      place[1] * SIDE + j + middle[1],
      place[2] * SIDE + k + middle[2],
    );
    this._vertexOfCell.set(cell, this._positions.length / 3);
    this._positions.push(...settle(distance, [x, y, z], this._cell));
  }

  private _nameOf(i: number, j: number, k: number): number {
    const [nx, ny] = this._blocks;
    // A row has one more corner than cells: with 4 blocks along x it holds 41, so (2, 1, 0)
    // becomes 43. A cell goes by the number of its lowest corner.
    return i + (nx * SIDE + 1) * (j + (ny * SIDE + 1) * k);
  }

  private _neighboursReached(place: readonly number[]): number[] {
    const { _samples: samples, _blocks: blocks } = this;
    const steps = [1, CORNERS, CORNERS * CORNERS];
    const reached: number[] = [];
    for (const axis of AXES) {
      const [u, v] = AXES.filter(other => other !== axis).map(other => steps[other]);
      for (const side of [0, 1]) {
        const next = [...place];
        next[axis] += side ? 1 : -1;
        if (next[axis] < 0 || next[axis] >= blocks[axis]) continue;
        // The face begins at the first or the last layer along the axis; for the far side along y
        // that is 10 · 11 = 110. Both signs on one face mean that the surface passes through it.
        const face = side * SIDE * steps[axis];
        const first = samples[face] < 0;
        let crossed = false;
        for (let a = 0; a < CORNERS && !crossed; a++) {
          for (let b = 0; b < CORNERS && !crossed; b++) crossed = samples[face + a * u + b * v] < 0 !== first;
        }
        if (crossed) reached.push(next[0] + blocks[0] * (next[1] + blocks[1] * next[2]));
      }
    }
    return reached;
  }

  private _joinCells(): Uint32Array {
    // Corner (0, 0, 0) has number 0, so the number of a corner one step away is also the stride
    // along that axis.
    const strides = [1, this._nameOf(0, 1, 0), this._nameOf(0, 0, 1)];
    const indices = new Uint32Array(6 * this._crossings.length);
    this._crossings.forEach(([cell, axis, rises], i) => {
      // Taking the other two axes in cyclic order makes a, b, c, d run anticlockwise, seen from
      // the edge's end. If the solid lies at that end, the skin must face the start, so the order
      // is reversed below.
      const [u, v] = [strides[(axis + 1) % 3], strides[(axis + 2) % 3]];
      const [a, b, c, d] = [cell, cell - u, cell - u - v, cell - v].map(name => {
        const vertex = this._vertexOfCell.get(name);
        if (vertex === undefined) throw new Error('skinOf: the solid reaches beyond its box');
        return vertex;
      });
      indices.set(rises ? [a, c, b, a, d, c] : [a, b, c, a, c, d], 6 * i);
    });
    return indices;
  }
}

/**
 * The twelve edges of a cell, as start corner and axis; an edge starts where the axis's bit is
 * clear, so none is listed twice.
 */
const EDGES = [0, 1, 2, 3, 4, 5, 6, 7].flatMap(n =>
  AXES.filter(axis => !(n & (1 << axis))).map(axis => [n, axis]),
);

/** The mean of the places where the surface crosses the edges of a cell, from 0 to 1 along each axis. */
function meanCrossing(corners: readonly number[]): Point {
  const sum = [0, 0, 0];
  let count = 0;
  for (const [start, axis] of EDGES) {
    const [from, to] = [corners[start], corners[start | (1 << axis)]];
    if (from < 0 === to < 0) continue;
    for (const c of AXES) sum[c] += start & (1 << c) ? 1 : 0;
    // Where a straight line between the two samples reaches zero: from −1 to 3 that is −1 / −4 =
    // 0.25 of the way.
    sum[axis] += from / (from - to);
    count++;
  }
  return [sum[0] / count, sum[1] / count, sum[2] / count];
}

/** Moves a point that is near the surface onto it, but no farther than half a cell. */
function settle(distance: Distance, [x, y, z]: Point, cell: number): Point {
  const e = cell / 8;
  const d = distance(x, y, z);
  const slope = [distance(x + e, y, z) - d, distance(x, y + e, z) - d, distance(x, y, z + e) - d].map(
    s => s / e,
  );
  const steepness = Math.hypot(slope[0], slope[1], slope[2]);
  // On so flat a slope the direction means little and the step would grow huge, so the point
  // stays.
  if (steepness < 0.2) return [x, y, z];
  // The distance over the steepness estimates the way to the surface; the second division gives
  // the slope unit length. With a cell of 0.4 and a steepness of 1, a distance of 0.3 is cut to
  // 0.2.
  const step = Math.max(-cell / 2, Math.min(cell / 2, d / steepness)) / steepness;
  return [x - step * slope[0], y - step * slope[1], z - step * slope[2]];
}
