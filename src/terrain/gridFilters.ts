/** Operations on square, row-major height and mask grids. */

type Weights = readonly [number, number, number, number];

export function catmullRomWeights(t: number): Weights {
  const t2 = t * t;
  const t3 = t2 * t;
  return [
    -0.5 * t3 + t2 - 0.5 * t,
    1.5 * t3 - 2.5 * t2 + 1,
    -1.5 * t3 + 2 * t2 + 0.5 * t,
    0.5 * t3 - 0.5 * t2,
  ];
}

export function linearWeights(t: number): Weights {
  return [0, 1 - t, t, 0];
}

const LINEAR_EVEN = linearWeights(0.75);
const LINEAR_ODD = linearWeights(0.25);

/** Doubles a grid's resolution; texel centres of both grids cover the same square. */
export function upsample2x(grid: Float32Array, n: number, cubic = true): Float32Array {
  const weightsAt = cubic ? catmullRomWeights : linearWeights;
  const even = weightsAt(0.75);
  const odd = weightsAt(0.25);
  const size = 2 * n;
  const out = new Float32Array(size * size);
  // Widened source rows; each texel row reads four of them, so a ring of four is enough.
  const wide = new Float32Array(4 * size);
  let widened = 0;
  for (let t = 0; t < size; t++) {
    const base = (t >> 1) - (t & 1 ? 0 : 1);
    const lastRow = Math.min(n - 1, base + 2);
    for (; widened <= lastRow; widened++) {
      widenRow(grid, widened * n, n, even, odd, wide, (widened & 3) * size);
    }
    const [w0, w1, w2, w3] = t & 1 ? odd : even;
    const r0 = (Math.max(0, base - 1) & 3) * size;
    const r1 = (Math.max(0, base) & 3) * size;
    const r2 = (Math.min(n - 1, base + 1) & 3) * size;
    const r3 = (lastRow & 3) * size;
    const to = t * size;
    for (let i = 0; i < size; i++) {
      out[to + i] = wide[r0 + i] * w0 + wide[r1 + i] * w1 + wide[r2 + i] * w2 + wide[r3 + i] * w3;
    }
  }
  return out;
}

/** A grid doubled with linear weights, one row at a time: what `upsample2x` would hold without its 16 MB. */
export class UpsampledRows {
  private readonly _grid: Float32Array;
  private readonly _n: number;
  /** The two widened source rows used last; odd rows in the second half. */
  private readonly _wide: Float32Array;
  private readonly _held = [-1, -1];
  private readonly _row: Float32Array;

  constructor(grid: Float32Array, n: number) {
    this._grid = grid;
    this._n = n;
    this._wide = new Float32Array(4 * n);
    this._row = new Float32Array(2 * n);
  }

  /** Row `t` of the doubled grid, valid until the next call. */
  row(t: number): Float32Array {
    const base = (t >> 1) - (t & 1 ? 0 : 1);
    const r1 = this._widened(Math.max(0, base));
    const r2 = this._widened(Math.min(this._n - 1, base + 1));
    const [, w1, w2] = t & 1 ? LINEAR_ODD : LINEAR_EVEN;
    const wide = this._wide;
    const row = this._row;
    for (let i = 0; i < row.length; i++) row[i] = wide[r1 + i] * w1 + wide[r2 + i] * w2;
    return row;
  }

  private _widened(source: number): number {
    const slot = source & 1;
    const to = slot * 2 * this._n;
    if (this._held[slot] !== source) {
      this._held[slot] = source;
      widenRow(this._grid, source * this._n, this._n, LINEAR_EVEN, LINEAR_ODD, this._wide, to);
    }
    return to;
  }
}

/** A window of five samples slides along the row; its middle one makes an even and an odd texel. */
function widenRow(
  grid: Float32Array,
  from: number,
  n: number,
  [e0, e1, e2, e3]: Weights,
  [o0, o1, o2, o3]: Weights,
  wide: Float32Array,
  to: number,
): void {
  let a = grid[from];
  let b = a;
  let c = a;
  let d = grid[from + 1];
  for (let i = 0; i < n; i++) {
    const e = grid[from + Math.min(n - 1, i + 2)];
    wide[to + 2 * i] = a * e0 + b * e1 + c * e2 + d * e3;
    wide[to + 2 * i + 1] = b * o0 + c * o1 + d * o2 + e * o3;
    a = b;
    b = c;
    c = d;
    d = e;
  }
}

/** Separable box filter by running sums; the edge values continue outside. `out` may be the grid itself. */
export function boxBlur(
  grid: Float32Array,
  width: number,
  height: number,
  radius: number,
  out: Float32Array = new Float32Array(width * height),
): Float32Array {
  const count = 2 * radius + 1;
  const bottom = height - 1;
  // Blurred rows that the column sums still need. All columns advance together, which spares the cache.
  const ring = new Float32Array((count + 1) * width);
  const ringAt = (row: number) => (Math.min(bottom, Math.max(0, row)) % (count + 1)) * width;
  const sums = new Float64Array(width);
  let blurred = 0;
  const blurUpTo = (row: number) => {
    for (; blurred <= Math.min(bottom, row); blurred++) {
      blurRow(grid, blurred * width, width, radius, ring, ringAt(blurred));
    }
  };
  blurUpTo(radius);
  for (let k = -radius; k <= radius; k++) {
    const row = ringAt(k);
    for (let i = 0; i < width; i++) sums[i] += ring[row + i];
  }
  for (let j = 0; j < height; j++) {
    blurUpTo(j + radius + 1);
    const next = ringAt(j + radius + 1);
    const last = ringAt(j - radius);
    const at = j * width;
    for (let i = 0; i < width; i++) {
      out[at + i] = sums[i] / count;
      sums[i] += ring[next + i] - ring[last + i];
    }
  }
  return out;
}

function blurRow(
  grid: Float32Array,
  from: number,
  width: number,
  radius: number,
  out: Float32Array,
  to: number,
): void {
  const right = width - 1;
  let sum = 0;
  for (let k = -radius; k <= radius; k++) sum += grid[from + Math.min(right, Math.max(0, k))];
  for (let i = 0; i < width; i++) {
    out[to + i] = sum / (2 * radius + 1);
    sum += grid[from + Math.min(right, i + radius + 1)] - grid[from + Math.max(0, i - radius)];
  }
}

/** Bilinear sample of an n × n grid; outside it the nearest edge value. */
export function sampleGridBilinear(
  grid: Float32Array,
  n: number,
  origin: number,
  cell: number,
  x: number,
  z: number,
): number {
  const u = Math.min(n - 1.001, Math.max(0, (x - origin) / cell - 0.5));
  const v = Math.min(n - 1.001, Math.max(0, (z - origin) / cell - 0.5));
  const i = Math.floor(u);
  const j = Math.floor(v);
  const tx = u - i;
  const tz = v - j;
  const at = j * n + i;
  return (
    (grid[at] * (1 - tx) + grid[at + 1] * tx) * (1 - tz) +
    (grid[at + n] * (1 - tx) + grid[at + n + 1] * tx) * tz
  );
}
