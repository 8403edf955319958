import { Vector3 } from 'three';
import type { Colliders } from '../terrain/Colliders.ts';
import { MinHeap } from '../terrain/MinHeap.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';

/** The searched square: cells per side, and metres per side of a cell. */
const CELLS = 20;
const CELL = 4;
/** Over lower ground she floats. */
const AFLOAT = -1;
/** A metre of way over ground that lies a metre too high counts as so many metres of water. */
const CLIMB = 20;
/** She heads for the place that lies this many cells on. */
const AHEAD = 2;
/** The way is searched anew when she has come this far (m). */
const FRESH = 4;
/** A metre of way past a rock or a pile counts as so many more; it must reach from her keel to her sides. */
const BLOCKED = 30;
const KEEL = -0.7;
const HALF_BEAM = 1.3;
const NEIGHBOURS = [-1, 0, 1]
  .flatMap(dj => [-1, 0, 1].map(di => ({ di, dj })))
  .filter(({ di, dj }) => di || dj);

const place = new Vector3();

/** The easiest way from where she has run aground to open water, round rocks and through the lowest gaps. */
export class WayToSea {
  /** What the way through each cell costs. */
  private readonly _tolls = new Float32Array(CELLS * CELLS);
  /** What the whole way out of each cell costs. */
  private readonly _costs = new Float32Array(CELLS * CELLS);
  /** The cell that comes next on the way out of each cell. */
  private readonly _next = new Int16Array(CELLS * CELLS);
  private readonly _heap = new MinHeap(CELLS * CELLS * NEIGHBOURS.length);
  private _x = Number.POSITIVE_INFINITY;
  private _z = Number.POSITIVE_INFINITY;

  constructor(
    private readonly _terrain: Pick<TerrainData, 'heightAt'>,
    private readonly _colliders?: Pick<Colliders, 'resolveCapsule'>,
  ) {}

  /** Writes the level direction in which she leaves a point; false where no open water is near. */
  from({ x, z }: Vector3, out: Vector3): boolean {
    if (!(Math.hypot(x - this._x, z - this._z) < FRESH)) this._search(x, z);
    let at = this._cellAt(x, z);
    for (let step = 0; step < AHEAD; step++) at = this._next[at];
    const aimX = this._x + ((at % CELLS) + 0.5 - CELLS / 2) * CELL;
    const aimZ = this._z + (Math.floor(at / CELLS) + 0.5 - CELLS / 2) * CELL;
    out.set(aimX - x, 0, aimZ - z).normalize();
    return this._costs[at] < Number.POSITIVE_INFINITY;
  }

  private _cellAt(x: number, z: number): number {
    const i = Math.floor((x - this._x) / CELL + CELLS / 2);
    const j = Math.floor((z - this._z) / CELL + CELLS / 2);
    return j * CELLS + i;
  }

  /** From the deep water at the border of the square inward. */
  private _search(x: number, z: number) {
    const { _tolls: tolls, _costs: costs, _next: next, _heap: heap } = this;
    this._x = x;
    this._z = z;
    for (let at = 0; at < tolls.length; at++) {
      const i = at % CELLS;
      const j = Math.floor(at / CELLS);
      place.set(x + (i + 0.5 - CELLS / 2) * CELL, KEEL, z + (j + 0.5 - CELLS / 2) * CELL);
      const climb = this._terrain.heightAt(place.x, place.z) - AFLOAT;
      const isBlocked = this._colliders?.resolveCapsule(place, HALF_BEAM, -2 * KEEL, 0);
      tolls[at] = CELL * (1 + CLIMB * Math.max(0, climb) + (isBlocked ? BLOCKED : 0));
      next[at] = at;
      const isBorder = Math.min(i, j, CELLS - 1 - i, CELLS - 1 - j) === 0;
      costs[at] = isBorder && climb < 0 ? 0 : Number.POSITIVE_INFINITY;
      if (costs[at] === 0) heap.push(0, at);
    }
    while (heap.size > 0) {
      const at = heap.pop();
      const i = at % CELLS;
      const j = Math.floor(at / CELLS);
      for (const { di, dj } of NEIGHBOURS) {
        if (i + di < 0 || j + dj < 0 || i + di >= CELLS || j + dj >= CELLS) continue;
        const from = at + dj * CELLS + di;
        const cost = costs[at] + tolls[at] * Math.hypot(di, dj);
        if (cost >= costs[from]) continue;
        costs[from] = cost;
        next[from] = at;
        heap.push(cost, from);
      }
    }
  }
}
