import { lerp, seededRandom } from '../../../src/math/numbers.ts';

const SIDE = 32;
const random = seededRandom(5);
const lattice = Float32Array.from({ length: SIDE ** 3 }, () => 2 * random() - 1);

/** Soft lumps between −1 and 1, one unit wide. */
export function noise(px: number, py: number, pz: number): number {
  // Turned, because the lumps lie in rows along the lattice.
  const x = 0.8 * px + 0.6 * pz;
  const z = 0.64 * pz - 0.48 * px + 0.6 * py;
  const y = 0.8 * py + 0.36 * px - 0.48 * pz;
  const [i, j, k] = [Math.floor(x), Math.floor(y), Math.floor(z)];
  const [u, v, w] = [ease(x - i), ease(y - j), ease(z - k)];
  const [i0, i1] = [i & (SIDE - 1), (i + 1) & (SIDE - 1)];
  const [j0, j1] = [(j & (SIDE - 1)) * SIDE, ((j + 1) & (SIDE - 1)) * SIDE];
  const [k0, k1] = [(k & (SIDE - 1)) * SIDE * SIDE, ((k + 1) & (SIDE - 1)) * SIDE * SIDE];
  const near = lerp(row(i0, i1, j0 + k0, u), row(i0, i1, j1 + k0, u), v);
  const far = lerp(row(i0, i1, j0 + k1, u), row(i0, i1, j1 + k1, u), v);
  return lerp(near, far, w);
}

function row(i0: number, i1: number, start: number, u: number): number {
  return lerp(lattice[i0 + start], lattice[i1 + start], u);
}

/** Three layers of lumps, each half as wide and half as strong. */
export function layeredNoise(x: number, y: number, z: number): number {
  return (
    (noise(x, y, z) +
      0.5 * noise(2.03 * x + 7, 2.03 * y + 3, 2.03 * z + 5) +
      0.25 * noise(4.11 * x + 11, 4.11 * y + 17, 4.11 * z + 13)) /
    1.5
  );
}

function ease(t: number): number {
  return t * t * (3 - 2 * t);
}
