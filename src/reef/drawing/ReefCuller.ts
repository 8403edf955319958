import { Box3, type Camera, Frustum, Vector3 } from 'three';
import { clamp, smoothstep } from '../../math/numbers.ts';
import { ViewWatch } from '../../render/drawing/ViewWatch.ts';
import { setViewFrustum } from '../../render/drawing/viewFrustum.ts';
import type { ReefItem } from '../placement/ReefItem.ts';
import { CullTable, type ReefBatchName, reachOf } from './CullTable.ts';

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
/** Camera movement (m) that needs no new lists. */
const STEP = 0.05;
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
  /** Numbers of its items in their batches, those that reach farthest first. */
  hard: number[];
  soft: number[];
  /** Where they begin in the tables. */
  first: Record<ReefBatchName, number>;
}

const frustum = new Frustum();
const box = new Box3();
const eye = new Vector3();

/** Chooses what of the reef a camera needs to draw, and in which detail. */
export class ReefCuller {
  /** How far the reef was drawn from where, at the last cull. */
  readonly position = new Vector3();
  range = 45;
  private readonly _cells: readonly Cell[];
  private readonly _tables: Record<ReefBatchName, CullTable>;
  private readonly _extent = new Box3();
  private readonly _view = new ViewWatch(STEP);

  constructor(
    items: Record<ReefBatchName, readonly ReefItem[]>,
    private readonly _lists: Record<ReefBatchName, DrawnList>,
  ) {
    this._cells = sortIntoCells(items);
    this._tables = {
      hard: tableOf('hard', items.hard, this._cells),
      soft: tableOf('soft', items.soft, this._cells),
    };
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

  /** Fills the lists anew, unless the view has hardly changed: then those of the last time stay. */
  cull(camera: Camera): boolean {
    if (!this._view.hasChanged(camera)) return false;
    setViewFrustum(frustum, camera);
    eye.copy(this._view.eye);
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
    const dx = cell.x - eye.x;
    const dz = cell.z - eye.z;
    const square = dx * dx + dz * dz;
    if (square >= (this.range + CELL) ** 2) return;
    const reach = CELL / 2 + cell.r + 1;
    box.min.set(cell.x - reach, cell.lowest - 0.5, cell.z - reach);
    box.max.set(cell.x + reach, cell.highest + 0.5, cell.z + reach);
    const inView = frustum.intersectsBox(box);
    if (inView || square < SHADOW_CELLS ** 2) this._cullList(cell, 'hard', inView);
    if (inView) this._cullList(cell, 'soft', true);
  }

  private _cullList(cell: Cell, batch: ReefBatchName, inView: boolean) {
    const list = this._lists[batch];
    const table = this._tables[batch];
    const { x, y, z, levelEnds, range, shadowRange, kind0, lods, proxy } = table;
    const toCell = Math.max(Math.abs(cell.x - eye.x), Math.abs(cell.z - eye.z)) - CELL / 2;
    const first = cell.first[batch];
    for (let k = first; k < first + cell[batch].length; k++) {
      // All that follow reach less far.
      if (Math.max(range[k], shadowRange[k]) < toCell) return;
      const dx = x[k] - eye.x;
      const dy = y[k] - eye.y;
      const dz = z[k] - eye.z;
      const square = dx * dx + dy * dy + dz * dz;
      const item = table.item[k];
      if (square < shadowRange[k] ** 2) list.add(proxy[k], item);
      const end = Math.min(range[k], this.range);
      if (!inView || square > end * end) continue;

      const distance = Math.sqrt(square);
      let level = 0;
      while (level < lods[k] - 1 && level < 3 && distance >= levelEnds[3 * k + level]) level++;
      const kind = kind0[k] + level;
      if (distance > FADE_FROM * end) {
        list.addFade(kind, item, 1 - smoothstep(FADE_FROM * end, end, distance), false);
        continue;
      }
      const levelEnd = levelEnds[3 * k + level];
      if (level < lods[k] - 1 && distance > CHANGE_FROM * levelEnd) {
        const change = smoothstep(CHANGE_FROM * levelEnd, levelEnd, distance);
        list.addFade(kind, item, change, true);
        list.addFade(kind + 1, item, change, false);
      } else {
        list.add(kind, item);
      }
    }
  }
}

/** Lays a batch's items cell by cell, as they are asked for. */
function tableOf(batch: ReefBatchName, items: readonly ReefItem[], cells: readonly Cell[]): CullTable {
  const reaches = items.map(item => reachOf(item, batch));
  const order: number[] = [];
  for (const cell of cells) {
    cell.first[batch] = order.length;
    order.push(...cell[batch].sort((a, b) => reaches[b] - reaches[a]));
  }
  return new CullTable(items, batch, order);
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
        cell = {
          ...middle,
          lowest: Infinity,
          highest: -Infinity,
          r: 0,
          hard: [],
          soft: [],
          first: { hard: 0, soft: 0 },
        };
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
