/** The small numeric helpers that every room of the game shares. */

export function clamp(x: number, lo: number, hi: number): number {
  return Math.min(hi, Math.max(lo, x));
}

/** Linear blend; `t` is not clamped. */
export function lerp(a: number, b: number, t: number): number {
  return a + (b - a) * t;
}

/** The share of a gap that closes within `dt`, at `rate` per second. */
export function approach(rate: number, dt: number): number {
  return 1 - Math.exp(-rate * dt);
}

/** How far angle `b` must turn to reach `a`, the short way round: from −π to π. */
export function angleDelta(a: number, b: number): number {
  const turn = (a - b) % (2 * Math.PI);
  if (turn > Math.PI) return turn - 2 * Math.PI;
  return turn < -Math.PI ? turn + 2 * Math.PI : turn;
}

/**
 * The same cell of a row that repeats after `period` cells. It works without a remainder, which the script engine
 * takes slowly of numbers that it holds as floats.
 */
export function wrapCell(i: number, period: number): number {
  return i - period * Math.floor(i / period);
}

/** The same time of day, from 0 to 24. */
export function wrapHour(hour: number): number {
  return ((hour % 24) + 24) % 24;
}

/** Smooth step from 0 at `e0` to 1 at `e1`; falling edges (`e0` > `e1`) are allowed. */
export function smoothstep(e0: number, e1: number, x: number): number {
  const t = (x - e0) / (e1 - e0);
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  return t * t * (3 - 2 * t);
}

/** Polynomial smooth minimum; equals `min(a, b)` where they differ by `k` or more. */
export function smoothMin(a: number, b: number, k: number): number {
  const h = clamp(0.5 + (0.5 * (b - a)) / k, 0, 1);
  return lerp(b, a, h) - k * h * (1 - h);
}

/** Soft hinge: 0 below 0, `x − k` from `2k` on, with a continuous slope between. */
export function softRamp(x: number, k: number): number {
  if (x <= 0) return 0;
  return x < 2 * k ? (x * x) / (4 * k) : x - k;
}

/** Stateless hash of three integers to [0, 1). */
export function hash3(a: number, b: number, c: number): number {
  return scatterBits((Math.imul(a, 374761393) + Math.imul(b, 668265263) + Math.imul(c, 1274126177)) | 0);
}

/** Spreads a 32-bit integer over [0, 1). */
export function scatterBits(bits: number): number {
  const r = Math.imul(bits ^ (bits >>> 13), 1274126177);
  return ((r ^ (r >>> 16)) >>> 0) / 4294967296;
}

/** Mulberry32: the generator from which every procedural placement draws. */
export function seededRandom(seed: number): () => number {
  let state = seed | 0;
  return () => {
    state = (state + 1831565813) | 0;
    let t = Math.imul(state ^ (state >>> 15), state | 1);
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}
