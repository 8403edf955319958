/** One plant of a type. */
export interface PlantInstance {
  x: number;
  y: number;
  z: number;
  /** Size, and height against width. */
  s: number;
  sy?: number;
  yaw: number;
  /** Azimuth and amount of the stem's lean. */
  la?: number;
  l?: number;
  /** Height in metres. */
  H?: number;
  /** The whole part may tell the plant's kind. */
  seed: number;
  /** Metres within which it can be listed for the near level; those of its type without it. */
  qr?: number;
}

/** Metres a side of the cells that `queryNear` visits. */
const CELL_SIZE = 32;

/** All plants of a type as the graphics card takes them, findable by place. */
export class InstanceSet {
  readonly count: number;
  readonly x: Float32Array;
  readonly y: Float32Array;
  readonly z: Float32Array;
  readonly matrices: Float32Array;
  /** Foot and size of each plant, then azimuth and amount of its lean, its height and its seed. */
  readonly data: Float32Array;
  private readonly _qr2: Float32Array;
  /** Plants by cell; those of cell c begin at `_cellStart[c]`. */
  private readonly _cellIds: Int32Array;
  private readonly _cellStart: Int32Array;
  private readonly _cx0: number;
  private readonly _cz0: number;
  private readonly _columns: number;
  private readonly _rows: number;

  constructor(instances: readonly PlantInstance[]) {
    const count = instances.length;
    this.count = count;
    this.x = new Float32Array(count);
    this.y = new Float32Array(count);
    this.z = new Float32Array(count);
    this.matrices = new Float32Array(16 * count);
    this.data = new Float32Array(8 * count);
    this._qr2 = new Float32Array(count);
    let [cx0, cz0, cx1, cz1] = [Infinity, Infinity, -Infinity, -Infinity];
    for (let i = 0; i < count; i++) {
      const { x, y, z, s, sy = 1, yaw, la = 0, l = 0, H = 1, seed, qr = 0 } = instances[i];
      this.x[i] = x;
      this.y[i] = y;
      this.z[i] = z;
      this._qr2[i] = qr * qr;
      writeFloats(this.data, 8 * i, x, y, z, s, la, l, H, seed);
      // A turn about the vertical, with its own scale along it.
      const c = s * Math.cos(yaw);
      const d = s * Math.sin(yaw);
      writeFloats(this.matrices, 16 * i, c, 0, -d, 0, 0, s * Math.abs(sy), 0, 0);
      writeFloats(this.matrices, 16 * i + 8, d, 0, c, 0, x, y, z, 1);
      cx0 = Math.min(cx0, cellOf(this.x[i]));
      cz0 = Math.min(cz0, cellOf(this.z[i]));
      cx1 = Math.max(cx1, cellOf(this.x[i]));
      cz1 = Math.max(cz1, cellOf(this.z[i]));
    }
    this._cx0 = count ? cx0 : 0;
    this._cz0 = count ? cz0 : 0;
    this._columns = count ? cx1 - cx0 + 1 : 0;
    this._rows = count ? cz1 - cz0 + 1 : 0;
    this._cellStart = new Int32Array(this._columns * this._rows + 1);
    this._cellIds = new Int32Array(count);
    this._fillCells();
  }

  /** Writes the numbers of the plants around a point into `out` and returns how many they are. */
  queryNear(x: number, z: number, radius: number, out: Int32Array): number {
    const { _cx0: cx0, _cz0: cz0, _columns: columns, _cellStart: start } = this;
    const left = Math.max(0, cellOf(x - radius) - cx0);
    const right = Math.min(columns - 1, cellOf(x + radius) - cx0);
    const first = Math.max(0, cellOf(z - radius) - cz0);
    const last = Math.min(this._rows - 1, cellOf(z + radius) - cz0);
    let found = 0;
    for (let row = first; row <= last; row++) {
      if (left > right) break;
      // The cells of a row follow each other in the list.
      const end = start[row * columns + right + 1];
      for (let k = start[row * columns + left]; k < end; k++) {
        const id = this._cellIds[k];
        const dx = this.x[id] - x;
        const dz = this.z[id] - z;
        if (dx * dx + dz * dz >= (this._qr2[id] || radius * radius)) continue;
        if (found === out.length) return found;
        out[found++] = id;
      }
    }
    return found;
  }

  private _fillCells() {
    const { count, _cellStart: start, _cellIds: ids } = this;
    for (let i = 0; i < count; i++) start[this._cellIndex(i) + 1]++;
    for (let c = 1; c < start.length; c++) start[c] += start[c - 1];
    const next = start.slice();
    for (let i = 0; i < count; i++) ids[next[this._cellIndex(i)]++] = i;
  }

  private _cellIndex(id: number): number {
    const { x, z, _cx0, _cz0, _columns } = this;
    return (cellOf(z[id]) - _cz0) * _columns + cellOf(x[id]) - _cx0;
  }
}

function writeFloats(out: Float32Array, at: number, ...values: readonly number[]) {
  for (let i = 0; i < values.length; i++) out[at + i] = values[i];
}

function cellOf(metres: number): number {
  return Math.floor(metres / CELL_SIZE);
}
