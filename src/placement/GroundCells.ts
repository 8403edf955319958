import { Box3, type Camera, Frustum } from 'three';
import { clamp } from '../math/numbers.ts';
import { ViewWatch } from '../render/drawing/ViewWatch.ts';
import { setViewFrustum } from '../render/drawing/viewFrustum.ts';

/** A square of ground: its corner, its side, and its heights with their number per side. */
export interface MappedGround {
  readonly origin: number;
  readonly size: number;
  readonly res: number;
  readonly heights: Float32Array;
}

/** What covers that ground, in four bytes a texel. */
export interface CoverMask {
  readonly data: Uint8Array;
  readonly res: number;
}

interface CellOptions {
  /** Side of a cell in metres. */
  side: number;
  /** A mask value up to which the ground counts as bare, of 255. */
  bare: number;
  /** How many of the mask's four channels tell of cover. */
  channels?: number;
  /** What covers the ground may reach so far below and above it. */
  roots: number;
  tips: number;
  /** What belongs to a cell may lie so far outside it. */
  spread?: number;
}

/** The camera may move so far (m) before the cells are listed anew. */
const STILL = 0.05;

const frustum = new Frustum();
const box = new Box3();

/** The squares of the island on which something small grows or lies, to draw those that the camera sees. */
export class GroundCells {
  readonly perSide: number;
  /** 1 where the ground is covered. */
  readonly flags: Uint8Array;
  /** Lowest and highest ground of those cells. */
  readonly minY: Float32Array;
  readonly maxY: Float32Array;
  private readonly _origin: number;
  private readonly _options: CellOptions;
  private readonly _view = new ViewWatch(STILL);

  constructor(terrain: MappedGround, mask: CoverMask, options: CellOptions) {
    const { size, origin, res, heights } = terrain;
    const { side, bare, channels = 4 } = options;
    this._options = options;
    this.perSide = Math.ceil(size / side);
    this._origin = origin;
    const { perSide } = this;
    this.flags = new Uint8Array(perSide * perSide);
    this.minY = new Float32Array(perSide * perSide);
    this.maxY = new Float32Array(perSide * perSide);
    for (let row = 0; row < perSide; row++) {
      for (let column = 0; column < perSide; column++) {
        const cell = row * perSide + column;
        if (!isCovered(mask, column, row, (side * mask.res) / size, bare, channels)) continue;
        this.flags[cell] = 1;
        this._measure(cell, heights, res, column, row, (side * res) / size);
      }
    }
  }

  /** Whether the camera sees something else since this last said so: until then, what was visited still holds. */
  hasMoved(camera: Camera): boolean {
    return this._view.hasChanged(camera);
  }

  /**
   * Tells `take` of the cells that a camera sees within `reach`: their corner, how far away they are on the map, and
   * the lowest ground in them.
   */
  visit(
    camera: Camera,
    reach: number,
    take: (x: number, z: number, distance: number, ground: number) => void,
  ) {
    setViewFrustum(frustum, camera);
    const { perSide, _origin: origin } = this;
    const { side, roots, tips, spread = 0 } = this._options;
    const x = camera.matrixWorld.elements[12];
    const z = camera.matrixWorld.elements[14];
    const first = this._cellAt(z - reach);
    const last = this._cellAt(z + reach);
    const left = this._cellAt(x - reach);
    const right = this._cellAt(x + reach);
    for (let row = first; row <= last; row++) {
      for (let column = left; column <= right; column++) {
        const cell = row * perSide + column;
        if (!this.flags[cell]) continue;
        const cx = origin + column * side;
        const cz = origin + row * side;
        const dx = x - clamp(x, cx, cx + side);
        const dz = z - clamp(z, cz, cz + side);
        const distance = Math.sqrt(dx * dx + dz * dz);
        if (distance > reach) continue;
        box.min.set(cx - spread, this.minY[cell] - roots, cz - spread);
        box.max.set(cx + side + spread, this.maxY[cell] + tips, cz + side + spread);
        if (frustum.intersectsBox(box)) take(cx, cz, distance, this.minY[cell]);
      }
    }
  }

  private _cellAt(metres: number): number {
    return clamp(Math.floor((metres - this._origin) / this._options.side), 0, this.perSide - 1);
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

function isCovered(
  { data, res }: CoverMask,
  column: number,
  row: number,
  texels: number,
  bare: number,
  channels: number,
): boolean {
  const left = firstTexel(column, texels);
  const right = lastTexel(column, texels, res);
  for (let j = firstTexel(row, texels); j <= lastTexel(row, texels, res); j++) {
    for (let at = 4 * (j * res + left); at < 4 * (j * res + right + 1); at += 4) {
      for (let channel = 0; channel < channels; channel++) {
        if (data[at + channel] > bare) return true;
      }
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
