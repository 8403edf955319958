import { clamp } from '../math/numbers.ts';
import { GrowingArray } from '../render/shapes/GrowingArray.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';

export const PlantKind = { PALM: 1, TREE: 2, BANANA: 3, SHRUB: 4, YOUNG: 5, FERN: 6, BROAD: 7 } as const;
export type PlantKind = (typeof PlantKind)[keyof typeof PlantKind];

/** Numbers of an entry: x, z, radius, kind, and the entry before it in the same cell. */
const STRIDE = 5;
const NONE = -1;

/** Remembers where plants stand, so that others keep their distance. */
export class SpacingGrid {
  private readonly _side: number;
  /** Where each cell's latest entry starts. */
  private readonly _latest: Int32Array;
  private readonly _entries = new GrowingArray(Float64Array);
  private _widest = 0;

  /** `cell` is the side of its squares, `extent` that of the whole grid around the origin. */
  constructor(
    private readonly _cell = 4,
    private readonly _extent: number = WorldLayout.terrainSize,
  ) {
    this._side = Math.ceil(_extent / _cell);
    this._latest = new Int32Array(this._side ** 2).fill(NONE);
  }

  add(x: number, z: number, r: number, kind: PlantKind | 0 = 0) {
    const cell = this._index(z) * this._side + this._index(x);
    const start = this._entries.length;
    this._entries.push3(x, z, r);
    this._entries.push(kind);
    this._entries.push(this._latest[cell]);
    this._latest[cell] = start;
    this._widest = Math.max(this._widest, r);
  }

  /** Whether a plant of radius `r` fits in; `k` scales the distance that it has to keep. */
  free(x: number, z: number, r: number, k = 1): boolean {
    const entries = this._entries;
    const reach = (r + this._widest) * k;
    const firstX = this._index(x - reach);
    const lastX = this._index(x + reach);
    const lastZ = this._index(z + reach);
    for (let row = this._index(z - reach); row <= lastZ; row++) {
      for (let column = firstX; column <= lastX; column++) {
        let at = this._latest[row * this._side + column];
        while (at !== NONE) {
          const dx = entries.at(at) - x;
          const dz = entries.at(at + 1) - z;
          const apart = (entries.at(at + 2) + r) * k;
          if (dx * dx + dz * dz < apart * apart) return false;
          at = entries.at(at + STRIDE - 1);
        }
      }
    }
    return true;
  }

  /** Column or row of a coordinate; what lies outside counts to the outermost cells. */
  private _index(coordinate: number): number {
    const cell = Math.floor((coordinate + this._extent / 2) / this._cell);
    return clamp(cell, 0, this._side - 1);
  }
}
