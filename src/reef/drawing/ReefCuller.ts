import { Box3, type Camera, Frustum, Quaternion, Vector3 } from 'three';
import { clamp, smoothstep } from '../../math/numbers.ts';
import { setViewFrustum } from '../../render/viewFrustum.ts';
import type { ReefItem } from '../placement/ReefItem.ts';
import { CullTable, type ReefBatchName } from './CullTable.ts';

/** What the culler fills: the lists of an instance batch. */
export interface DrawnList {
  begin(): void;
  add(kind: number, item: number): void;
  addFade(kind: number, item: number, fade: number, outgoing: boolean): void;
  commit(): void;
}

/** Metres of a cell. */
const CELL = 8;
/** Cells so near may cast shadows into the view from outside it. */
const SHADOW_CELLS = 30;
/** Items larger than `size` cast shadows within `reach` of their rim. */
const SHADOW = { reach: 22, size: 0.6 };
/** Camera movement (m) and turn (radians) that need no new lists. */
const STILL = { way: 0.05, turn: 0.002 };
/** Where a change of level and where the fade at the end of the range begins, as shares of the distance. */
const CHANGE_FROM = 0.88;
const FADE_FROM = 0.9;

interface Cell {
  x: number;
  z: number;
  lowest: number;
  highest: number;
  /** Radius of the largest item. */
  r: number;
  hard: number[];
  soft: number[];
}

const frustum = new Frustum();
const box = new Box3();
const eye = new Vector3();
const turn = new Quaternion();

/** Chooses what of the reef a camera needs to draw, and in which detail. */
export class ReefCuller {
  /** How far the reef was drawn from where, at the last cull. */
  readonly position = new Vector3();
  range = 45;
  private readonly _cells: readonly Cell[];
  private readonly _tables: Record<ReefBatchName, CullTable>;
  private readonly _extent = new Box3();
  private readonly _lastEye = new Vector3(Infinity, 0, 0);
  private readonly _lastTurn = new Quaternion();

  constructor(
    items: Record<ReefBatchName, readonly ReefItem[]>,
    private readonly _lists: Record<ReefBatchName, DrawnList>,
  ) {
    this._tables = { hard: new CullTable(items.hard, 'hard'), soft: new CullTable(items.soft, 'soft') };
    this._cells = sortIntoCells(items);
    for (const { x, z } of this._cells) {
      this._extent.expandByPoint(eye.set(x - CELL, 0, z - CELL));
      this._extent.expandByPoint(eye.set(x + CELL, 0, z + CELL));
    }
  }

  /** Metres from a place to the reef, seen from above. */
  distanceTo({ x, z }: Vector3): number {
    const { min, max } = this._extent;
    return Math.hypot(x - clamp(x, min.x, max.x), z - clamp(z, min.z, max.z));
  }

  /** Fills the lists anew, unless the camera has hardly moved: then those of the last time stay. */
  cull(camera: Camera): boolean {
    setViewFrustum(frustum, camera);
    eye.setFromMatrixPosition(camera.matrixWorld);
    turn.setFromRotationMatrix(camera.matrixWorld);
    if (eye.distanceTo(this._lastEye) < STILL.way && turn.angleTo(this._lastTurn) < STILL.turn) return false;
    this._lastEye.copy(eye);
    this._lastTurn.copy(turn);
    this.position.copy(eye);
    // The surface hides most of the reef from above; from high up its pattern shows.
    this.range = eye.y < 0.3 ? 45 : Math.min(110, 35 + 1.4 * eye.y);

    const { hard, soft } = this._lists;
    hard.begin();
    soft.begin();
    for (const cell of this._cells) this._cullCell(cell);
    hard.commit();
    soft.commit();
    return true;
  }

  private _cullCell(cell: Cell) {
    const distance = Math.hypot(cell.x - eye.x, cell.z - eye.z);
    if (distance >= this.range + CELL) return;
    const reach = CELL / 2 + cell.r + 1;
    box.min.set(cell.x - reach, cell.lowest - 0.5, cell.z - reach);
    box.max.set(cell.x + reach, cell.highest + 0.5, cell.z + reach);
    const inView = frustum.intersectsBox(box);
    if (inView || distance < SHADOW_CELLS) this._cullList(cell.hard, 'hard', inView);
    if (inView) this._cullList(cell.soft, 'soft', true);
  }

  private _cullList(items: readonly number[], batch: ReefBatchName, inView: boolean) {
    const list = this._lists[batch];
    const { x, y, z, r, levelEnds, range, kind0, lods, proxy } = this._tables[batch];
    for (const item of items) {
      const distance = Math.sqrt((x[item] - eye.x) ** 2 + (y[item] - eye.y) ** 2 + (z[item] - eye.z) ** 2);
      if (proxy[item] >= 0 && r[item] > SHADOW.size && distance < SHADOW.reach + r[item]) {
        list.add(proxy[item], item);
      }
      const end = Math.min(range[item], this.range);
      if (!inView || distance > end) continue;

      let level = 0;
      while (level < lods[item] - 1 && level < 3 && distance >= levelEnds[3 * item + level]) level++;
      const kind = kind0[item] + level;
      if (distance > FADE_FROM * end) {
        list.addFade(kind, item, 1 - smoothstep(FADE_FROM * end, end, distance), false);
        continue;
      }
      const levelEnd = levelEnds[3 * item + level];
      if (level < lods[item] - 1 && distance > CHANGE_FROM * levelEnd) {
        const change = smoothstep(CHANGE_FROM * levelEnd, levelEnd, distance);
        list.addFade(kind, item, change, true);
        list.addFade(kind + 1, item, change, false);
      } else {
        list.add(kind, item);
      }
    }
  }
}

function sortIntoCells(items: Record<ReefBatchName, readonly ReefItem[]>): Cell[] {
  const cells = new Map<number, Cell>();
  for (const batch of ['hard', 'soft'] as const) {
    for (const [k, { x, y, z, radius }] of items[batch].entries()) {
      const column = Math.floor(x / CELL);
      const row = Math.floor(z / CELL);
      const key = (row + 512) * 1024 + column + 512;
      let cell = cells.get(key);
      if (!cell) {
        const middle = { x: (column + 0.5) * CELL, z: (row + 0.5) * CELL };
        cell = { ...middle, lowest: Infinity, highest: -Infinity, r: 0, hard: [], soft: [] };
        cells.set(key, cell);
      }
      cell.lowest = Math.min(cell.lowest, y);
      cell.highest = Math.max(cell.highest, y + 2 * radius);
      cell.r = Math.max(cell.r, radius);
      cell[batch].push(k);
    }
  }
  return [...cells.values()];
}
