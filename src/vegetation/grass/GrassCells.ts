import { Box3, type Camera, Frustum } from 'three';
import { clamp } from '../../math/numbers.ts';
import { setViewFrustum } from '../../render/drawing/viewFrustum.ts';
import { GRASS_CELL } from './grassSlots.ts';
import type { GroundcoverMask } from './groundcoverMask.ts';

/** Horizontal metres from the camera up to which each level of detail is drawn. */
export const GRASS_RANGES = { near: 18, mid: 46, far: 88 } as const;

/** A square of ground: its corner, its side, and its heights with their number per side. */
export interface MappedGround {
  readonly origin: number;
  readonly size: number;
  readonly res: number;
  readonly heights: Float32Array;
}

/** Where the cells of one level of detail are, in four floats each: x and z of the corner, and two to spare. */
export interface CellList {
  readonly corners: Float32Array;
  /** Cells that it has room for, and cells that it holds. */
  readonly max: number;
  count: number;
}

export type CellLists = Readonly<Record<keyof typeof GRASS_RANGES, CellList>>;

/** A mask value up to which the ground counts as bare, of 255. */
const BARE = 8;
/** Grass may reach so far below the ground and above it. */
const ROOTS = 0.5;
const TIPS = 1.8;

/** The camera may move (m) and turn so far before the cells are listed anew. */
const STILL = 0.05;
const STEADY = 0.001;

const frustum = new Frustum();
const box = new Box3();

/** The squares of the island in which grass may grow. */
export class GrassCells {
  readonly perSide: number;
  /** 1 where anything grows. */
  readonly flags: Uint8Array;
  /** Lowest and highest ground of those cells. */
  readonly minY: Float32Array;
  readonly maxY: Float32Array;
  private readonly _origin: number;
  /** Place, view axis and focal scales of the camera at the last listing. */
  private readonly _seen = new Float64Array(8).fill(Infinity);

  constructor(terrain: MappedGround, mask: GroundcoverMask) {
    const { size, origin, res, heights } = terrain;
    this.perSide = Math.ceil(size / GRASS_CELL);
    this._origin = origin;
    const { perSide } = this;
    this.flags = new Uint8Array(perSide * perSide);
    this.minY = new Float32Array(perSide * perSide);
    this.maxY = new Float32Array(perSide * perSide);
    for (let row = 0; row < perSide; row++) {
      for (let column = 0; column < perSide; column++) {
        const cell = row * perSide + column;
        if (!isGrown(mask, column, row, (GRASS_CELL * mask.res) / size)) continue;
        this.flags[cell] = 1;
        this._measure(cell, heights, res, column, row, (GRASS_CELL * res) / size);
      }
    }
  }

  /** Lists the cells that a camera sees. False while it neither moves nor turns: the lists still hold. */
  list(camera: Camera, lists: CellLists): boolean {
    const { near, mid, far } = lists;
    camera.updateMatrixWorld();
    if (!this._hasMoved(camera)) return false;
    setViewFrustum(frustum, camera);
    const { perSide, _origin: origin } = this;
    const [x, , z] = this._seen;
    near.count = 0;
    mid.count = 0;
    far.count = 0;
    const first = this._cellAt(z - GRASS_RANGES.far);
    const last = this._cellAt(z + GRASS_RANGES.far);
    const left = this._cellAt(x - GRASS_RANGES.far);
    const right = this._cellAt(x + GRASS_RANGES.far);
    for (let row = first; row <= last; row++) {
      for (let column = left; column <= right; column++) {
        const cell = row * perSide + column;
        if (!this.flags[cell]) continue;
        const cx = origin + column * GRASS_CELL;
        const cz = origin + row * GRASS_CELL;
        const dx = x - clamp(x, cx, cx + GRASS_CELL);
        const dz = z - clamp(z, cz, cz + GRASS_CELL);
        const d = Math.sqrt(dx * dx + dz * dz);
        if (d > GRASS_RANGES.far) continue;
        box.min.set(cx, this.minY[cell] - ROOTS, cz);
        box.max.set(cx + GRASS_CELL, this.maxY[cell] + TIPS, cz + GRASS_CELL);
        if (!frustum.intersectsBox(box)) continue;
        if (d < GRASS_RANGES.near && near.count < near.max) put(near, cx, cz);
        else if (d >= GRASS_RANGES.mid) put(far, cx, cz);
        else put(mid, cx, cz);
      }
    }
    return true;
  }

  private _cellAt(metres: number): number {
    return clamp(Math.floor((metres - this._origin) / GRASS_CELL), 0, this.perSide - 1);
  }

  private _hasMoved({ matrixWorld, projectionMatrix }: Camera): boolean {
    const { _seen: seen } = this;
    const m = matrixWorld.elements;
    const p = projectionMatrix.elements;
    let moved = seen[6] !== p[0] || seen[7] !== p[5];
    for (let k = 0; k < 3; k++) {
      // Written so that the first camera, seen from infinity, has moved.
      moved ||= !(Math.abs(m[12 + k] - seen[k]) < STILL && Math.abs(m[8 + k] - seen[3 + k]) < STEADY);
    }
    if (!moved) return false;
    for (let k = 0; k < 3; k++) {
      seen[k] = m[12 + k];
      seen[3 + k] = m[8 + k];
    }
    seen[6] = p[0];
    seen[7] = p[5];
    return true;
  }

  private _measure(
    cell: number,
    heights: Float32Array,
    res: number,
    column: number,
    row: number,
    texels: number,
  ) {
    let low = Infinity;
    let high = -Infinity;
    const left = firstTexel(column, texels);
    const right = lastTexel(column, texels, res);
    for (let j = firstTexel(row, texels); j <= lastTexel(row, texels, res); j++) {
      for (let at = j * res + left; at <= j * res + right; at++) {
        if (heights[at] < low) low = heights[at];
        if (heights[at] > high) high = heights[at];
      }
    }
    this.minY[cell] = low;
    this.maxY[cell] = high;
  }
}

/** A level that is full leaves the cell out. */
function put(list: CellList, x: number, z: number) {
  if (list.count === list.max) return;
  const at = 4 * list.count++;
  list.corners[at] = x;
  list.corners[at + 1] = z;
}

function isGrown({ data, res }: GroundcoverMask, column: number, row: number, texels: number): boolean {
  const left = firstTexel(column, texels);
  const right = lastTexel(column, texels, res);
  for (let j = firstTexel(row, texels); j <= lastTexel(row, texels, res); j++) {
    for (let at = 4 * (j * res + left); at < 4 * (j * res + right + 1); at++) {
      if (data[at] > BARE) return true;
    }
  }
  return false;
}

// A cell's texels, and one around them that filtering reaches.

function firstTexel(cell: number, texels: number): number {
  return Math.max(0, Math.floor(cell * texels) - 1);
}

function lastTexel(cell: number, texels: number, res: number): number {
  return Math.min(res - 1, Math.ceil((cell + 1) * texels) + 1);
}
