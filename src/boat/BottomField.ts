import { Vector3 } from 'three';
import { clamp, lerp } from '../math/numbers.ts';

export const FIELD_CELL = 0.02;
const COLUMNS = 75;
/** Faces of the hull wholly above this height are no bottom. */
const HIGHEST_BOTTOM = 0.01;

/** A point of the hull as x, y, z in one flat array per station. */
type Station = Float64Array;

/**
 * Heights of the hull's bottom, seen from below, in cells of 2 cm. One half stands for both sides; a cell without
 * bottom holds +∞.
 */
export class BottomField {
  readonly cells: Float32Array;
  readonly columns = COLUMNS;
  readonly rows: number;
  readonly cell = FIELD_CELL;
  readonly x0 = 0;
  readonly z0: number;

  constructor(stations: readonly Station[], zStart: number, zEnd: number) {
    this.z0 = zStart;
    this.rows = Math.ceil((zEnd - zStart) / FIELD_CELL);
    this.cells = new Float32Array(this.rows * COLUMNS).fill(Number.POSITIVE_INFINITY);
    for (let n = 1; n < stations.length; n++) this._addStrip(stations[n - 1], stations[n]);
  }

  /** Height of the bottom under a point of either side. */
  at(x: number, z: number): number {
    const column = Math.floor(Math.abs(x) / FIELD_CELL);
    const row = Math.floor((z - this.z0) / FIELD_CELL);
    if (column >= COLUMNS || row < 0 || row >= this.rows) return Number.POSITIVE_INFINITY;
    return this.cells[row * COLUMNS + column];
  }

  /** Depth of the bottom below the calm waterline at the centreline. */
  draftAt(z: number): number {
    const u = (z - this.z0) / FIELD_CELL - 0.5;
    if (u < -0.5 || u > this.rows - 0.5) return 0;
    const row = clamp(Math.floor(u), 0, this.rows - 2);
    return lerp(this._centreDraft(row), this._centreDraft(row + 1), clamp(u - row, 0, 1));
  }

  /** Calls for each cell that is under water, with its centre and the depth of the bottom there. */
  forEachWet(visit: (x: number, z: number, depth: number) => void) {
    for (let row = 0; row < this.rows; row++) {
      const z = this.z0 + (row + 0.5) * FIELD_CELL;
      for (let column = 0; column < COLUMNS; column++) {
        const bottom = this.cells[row * COLUMNS + column];
        if (bottom < 0) visit((column + 0.5) * FIELD_CELL, z, -bottom);
      }
    }
  }

  /** Volume and centre of the body below the calm waterline, both sides. */
  displacement(): { volume: number; center: Vector3 } {
    let volume = 0;
    const center = new Vector3();
    const area = 2 * FIELD_CELL ** 2;
    this.forEachWet((_x, z, depth) => {
      volume += area * depth;
      center.y -= (area * depth * depth) / 2;
      center.z += area * depth * z;
    });
    return { volume, center: center.divideScalar(volume) };
  }

  private _centreDraft(row: number): number {
    return Math.max(0, -this.cells[row * COLUMNS]);
  }

  private _addStrip(a: Station, b: Station) {
    for (let k = 0; k + 3 < a.length; k += 3) {
      this._addTriangle(a, k, b, k, b, k + 3);
      this._addTriangle(a, k, b, k + 3, a, k + 3);
    }
  }

  /** Lowers every cell whose centre lies under the triangle. */
  private _addTriangle(sa: Station, a: number, sb: Station, b: number, sc: Station, c: number) {
    const [ax, ay] = [sa[a], sa[a + 1]];
    const [bx, by] = [sb[b], sb[b + 1]];
    const [cx, cy] = [sc[c], sc[c + 1]];
    if (Math.min(ay, by, cy) > HIGHEST_BOTTOM) return;
    const az = sa[a + 2] - this.z0;
    const bz = sb[b + 2] - this.z0;
    const cz = sc[c + 2] - this.z0;
    const area = (bz - cz) * (ax - cx) + (cx - bx) * (az - cz);
    if (Math.abs(area) < 1e-12) return;
    const first = (low: number) => Math.max(0, Math.ceil(low / FIELD_CELL - 0.5));
    const last = (high: number, count: number) => Math.min(count - 1, Math.floor(high / FIELD_CELL - 0.5));
    const columnEnd = last(Math.max(ax, bx, cx), COLUMNS);
    const rowEnd = last(Math.max(az, bz, cz), this.rows);
    for (let row = first(Math.min(az, bz, cz)); row <= rowEnd; row++) {
      const z = (row + 0.5) * FIELD_CELL;
      for (let column = first(Math.min(ax, bx, cx)); column <= columnEnd; column++) {
        const x = (column + 0.5) * FIELD_CELL;
        const wa = ((bz - cz) * (x - cx) + (cx - bx) * (z - cz)) / area;
        const wb = ((cz - az) * (x - cx) + (ax - cx) * (z - cz)) / area;
        const wc = 1 - wa - wb;
        if (Math.min(wa, wb, wc) < -1e-9) continue;
        const at = row * COLUMNS + column;
        this.cells[at] = Math.min(this.cells[at], wa * ay + wb * by + wc * cy);
      }
    }
  }
}
