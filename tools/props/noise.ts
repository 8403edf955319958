/*
 * Makes noise that is the same on every run, since its table is shuffled from a fixed seed when
 * the module loads. `noise` finds the unit cube around a point, lets the table pick a slope for
 * each of its eight corners and blends them; `layers` adds up finer and finer copies. Another seed
 * or shuffle would change whatever is painted with it.
 */
import { seededRandom } from '../../src/math/numbers.ts';

const random = seededRandom(5);
const order = Uint8Array.from({ length: 256 }, (_, i) => i);
for (let i = 255; i > 0; i--) {
  const j = Math.floor(random() * (i + 1));
  [order[i], order[j]] = [order[j], order[i]];
}
/**
 * An index such as `shuffled[ix] + iy + 1` is at most 511, so the repeated table needs no
 * wrapping. Entry 256 equals entry 0, which joins the ends of the period.
 */
const shuffled = Uint8Array.from({ length: 1024 }, (_, i) => order[i % 256]);

/** Slopes toward the twelve edges of a cube, and four of them again. */
const slopes = Float32Array.from(
  [1, 1, 0, -1, 1, 0, 1, -1, 0, -1, -1, 0, 1, 0, 1, -1, 0, 1, 1, 0, -1, -1, 0, -1].concat([
    0, 1, 1, 0, -1, 1, 0, 1, -1, 0, -1, -1, 1, 1, 0, -1, 1, 0, 0, -1, 1, 0, -1, -1,
  ]),
);

function slope(hash: number, x: number, y: number, z: number): number {
  const i = 3 * (hash & 15);
  return slopes[i] * x + slopes[i + 1] * y + slopes[i + 2] * z;
}

/** Gradient noise, about −1 to 1, with one bump to a unit; it repeats after 256. */
export function noise(x: number, y: number, z: number): number {
  const fx = Math.floor(x);
  const fy = Math.floor(y);
  const fz = Math.floor(z);
  // Floor and mask suit negative numbers too: −0.25 lies in cell 255 with a remainder of 0.75.
  const ix = fx & 255;
  const iy = fy & 255;
  const iz = fz & 255;
  x -= fx;
  y -= fy;
  z -= fz;
  // This curve is level at 0 and 1, so neighbouring cubes meet without a crease; 0.25 becomes
  // about 0.10.
  const u = x * x * x * (x * (x * 6 - 15) + 10);
  const v = y * y * y * (y * (y * 6 - 15) + 10);
  const w = z * z * z * (z * (z * 6 - 15) + 10);
  const a = shuffled[ix] + iy;
  const b = shuffled[ix + 1] + iy;
  const aa = shuffled[a] + iz;
  const ab = shuffled[a + 1] + iz;
  const ba = shuffled[b] + iz;
  const bb = shuffled[b + 1] + iz;
  const near00 = slope(shuffled[aa], x, y, z);
  const near10 = slope(shuffled[ab], x, y - 1, z);
  const near01 = slope(shuffled[aa + 1], x, y, z - 1);
  const near11 = slope(shuffled[ab + 1], x, y - 1, z - 1);
  const n00 = near00 + u * (slope(shuffled[ba], x - 1, y, z) - near00);
  const n10 = near10 + u * (slope(shuffled[bb], x - 1, y - 1, z) - near10);
  const n01 = near01 + u * (slope(shuffled[ba + 1], x - 1, y, z - 1) - near01);
  const n11 = near11 + u * (slope(shuffled[bb + 1], x - 1, y - 1, z - 1) - near11);
  const n0 = n00 + v * (n10 - n00);
  const n1 = n01 + v * (n11 - n01);
  return n0 + w * (n1 - n0);
}

/** Noise on noise, each layer twice as fine and half as strong; about −1 to 1. */
export function layers(count: number, x: number, y: number, z: number): number {
  let sum = 0;
  let strength = 1;
  let total = 0;
  for (let i = 0; i < count; i++) {
    sum += strength * noise(x, y, z);
    total += strength;
    strength *= 0.5;
    // `noise` is 0 at whole numbers; the uneven factor and the shifts keep those zeros from
    // coinciding in every layer.
    x = 2.03 * x + 17.3;
    y = 2.03 * y + 5.1;
    z = 2.03 * z + 9.7;
  }
  // `count` must be at least 1, as 0 / 0 would give NaN.
  return (1.5 * sum) / total;
}
