/** Operations on square, row-major height and mask grids. */

type Weights = readonly [number, number, number, number];

/**
 * Weights of the samples at −1, 0, 1 and 2 for a point `t` past sample 0. They sum to 1, and `t` =
 * 0 returns sample 0 itself. The outer ones dip below zero, so results may overshoot the samples.
 */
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

/**
 * Fills the same four places, so that `upsample2x` can use either kind.
 */
export function linearWeights(t: number): Weights {
  return [0, 1 - t, t, 0];
}

/** Doubles a grid's resolution; texel centres of both grids cover the same square. */
export function upsample2x(grid: Float32Array, n: number, cubic = true): Float32Array {
  const weightsAt = cubic ? catmullRomWeights : linearWeights;
  const size = 2 * n;
  // Fine texel t lies at (t + 0.5) / 2 − 0.5 in the coarse grid: 2 at 0.75, 3 at 1.25. So even
  // ones lean on the sample after `base`, odd ones on `base` itself.
  const even = weightsAt(0.75);
  const odd = weightsAt(0.25);
  const wide = new Float32Array(size * n);
  const out = new Float32Array(size * size);
  for (let t = 0; t < size; t++) {
    const [w0, w1, w2, w3] = t & 1 ? odd : even;
    const base = (t >> 1) - (t & 1 ? 0 : 1);
    const i0 = Math.max(0, base - 1);
    const i1 = Math.max(0, base);
    const i2 = Math.min(n - 1, base + 1);
    const i3 = Math.min(n - 1, base + 2);
    for (let row = 0; row < n; row++) {
      const at = row * n;
      wide[row * size + t] =
        grid[at + i0] * w0 + grid[at + i1] * w1 + grid[at + i2] * w2 + grid[at + i3] * w3;
    }
  }
  // The same pass down the columns, with the clamped indices turned into row offsets.
  for (let t = 0; t < size; t++) {
    const [w0, w1, w2, w3] = t & 1 ? odd : even;
    const base = (t >> 1) - (t & 1 ? 0 : 1);
    const r0 = Math.max(0, base - 1) * size;
    const r1 = Math.max(0, base) * size;
    const r2 = Math.min(n - 1, base + 1) * size;
    const r3 = Math.min(n - 1, base + 2) * size;
    const at = t * size;
    for (let i = 0; i < size; i++) {
      out[at + i] = wide[r0 + i] * w0 + wide[r1 + i] * w1 + wide[r2 + i] * w2 + wide[r3 + i] * w3;
    }
  }
  return out;
}

/** Separable box filter by running sums; the edge values continue outside. */
export function boxBlur(
  grid: Float32Array,
  width: number,
  height: number,
  radius: number,
  out: Float32Array = new Float32Array(width * height),
): Float32Array {
  // The first pass finishes here before `out` is written, so `out` may be `grid` itself.
  const rows = new Float32Array(width * height);
  blurLines(grid, rows, height, width, width, 1, radius);
  blurLines(rows, out, width, height, 1, width, radius);
  return out;
}

/**
 * Takes rows or columns alike: `lineStep` leads from line to line, `step` along one. The cost
 * doesn't grow with the radius, apart from the first sum.
 */
function blurLines(
  from: Float32Array,
  to: Float32Array,
  lines: number,
  length: number,
  lineStep: number,
  step: number,
  radius: number,
): void {
  const last = length - 1;
  const count = 2 * radius + 1;
  for (let line = 0; line < lines; line++) {
    const at = line * lineStep;
    let sum = 0;
    // The window around the first texel; with a radius of 2 the edge value counts three times.
    for (let k = -radius; k <= radius; k++) sum += from[at + Math.min(last, Math.max(0, k)) * step];
    for (let i = 0; i < length; i++) {
      to[at + i * step] = sum / count;
      sum += from[at + Math.min(last, i + radius + 1) * step] - from[at + Math.max(0, i - radius) * step];
    }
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
  // Values sit at cell centres, hence the half. The upper limit keeps the next column and row
  // inside: for n = 4, u ends at 2.999 and reads columns 2 and 3. The grid needs at least 2 × 2
  // cells.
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
