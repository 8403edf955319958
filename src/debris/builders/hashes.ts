import { scatterBits } from '../../math/numbers.ts';

/** A number from [0, 1) for every other number. */
export function hash1(v: number): number {
  const s = Math.sin(127.1 * v + 311.7) * 43758.5453;
  return s - Math.floor(s);
}

/** A number from [0, 1) for every four integers. */
export function hash4(a: number, b: number, c: number, d: number): number {
  return scatterBits(
    (Math.imul(a, 374761393) +
      Math.imul(b, 668265263) +
      Math.imul(c, 1440662683) +
      Math.imul(d, 2147483647)) |
      0,
  );
}
