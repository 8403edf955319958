import type { Camera } from 'three';
import { GroundCells, type MappedGround } from '../../placement/GroundCells.ts';
import { GRASS_CELL } from './grassSlots.ts';
import type { GroundcoverMask } from './groundcoverMask.ts';

/** Horizontal metres from the camera up to which each level of detail is drawn. */
export const GRASS_RANGES = { near: 18, mid: 46, far: 88 } as const;

/** Where the cells of one level of detail are, in four floats each: x and z of the corner, and two to spare. */
export interface CellList {
  readonly corners: Float32Array;
  /** Cells that it has room for, and cells that it holds. */
  readonly max: number;
  count: number;
}

export type CellLists = Readonly<Record<keyof typeof GRASS_RANGES, CellList>>;

/** The squares of the island in which grass may grow. */
export class GrassCells {
  private readonly _cells: GroundCells;
  private _lists: CellLists | undefined;

  constructor(terrain: MappedGround, mask: GroundcoverMask) {
    this._cells = new GroundCells(terrain, mask, { side: GRASS_CELL, bare: 8, roots: 0.5, tips: 1.8 });
  }

  /** Lists the cells that a camera sees. False while it neither moves nor turns: the lists still hold. */
  list(camera: Camera, lists: CellLists): boolean {
    if (!this._cells.hasMoved(camera)) return false;
    lists.near.count = 0;
    lists.mid.count = 0;
    lists.far.count = 0;
    this._lists = lists;
    this._cells.visit(camera, GRASS_RANGES.far, this._take);
    return true;
  }

  private readonly _take = (x: number, z: number, distance: number) => {
    if (!this._lists) return;
    const { near, mid, far } = this._lists;
    if (distance < GRASS_RANGES.near && near.count < near.max) put(near, x, z);
    else if (distance >= GRASS_RANGES.mid) put(far, x, z);
    else put(mid, x, z);
  };
}

/** A level that is full leaves the cell out. */
function put(list: CellList, x: number, z: number) {
  if (list.count === list.max) return;
  const at = 4 * list.count++;
  list.corners[at] = x;
  list.corners[at + 1] = z;
}
