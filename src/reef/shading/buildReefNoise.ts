import { Vector3 } from 'three';
import { lerp, seededRandom } from '../../math/numbers.ts';
import { randomUnitVector } from '../organisms/kit/random.ts';

const SIZE = 64;
/** Cells of the noise along an edge. */
const CELLS = 8;
const CHANNELS = 4;
/** Brings the noise to about −1 to 1, of which the texture holds −1.275 to 1.275. */
const SCALE = 0.982;
const SPAN = 2.55;

/** Four gradient noises that repeat in all directions, one a channel. */
export function buildReefNoise() {
  const texels = new Uint8Array(CHANNELS * SIZE ** 3);
  const step = SIZE / CELLS;
  const ease = Float64Array.from({ length: step }, (_, k) => {
    const f = k / step;
    return f * f * f * (f * (6 * f - 15) + 10);
  });
  const corners = new Float64Array(24);
  for (let channel = 0; channel < CHANNELS; channel++) {
    const gradients = drawGradients(channel);
    for (let cell = 0; cell < CELLS ** 3; cell++) {
      const cx = cell % CELLS;
      const cy = Math.floor(cell / CELLS) % CELLS;
      const cz = Math.floor(cell / CELLS ** 2);
      for (let k = 0; k < 8; k++) {
        const x = (cx + (k & 1)) % CELLS;
        const y = (cy + ((k >> 1) & 1)) % CELLS;
        const z = (cz + (k >> 2)) % CELLS;
        const at = 3 * ((z * CELLS + y) * CELLS + x);
        corners.set(gradients.subarray(at, at + 3), 3 * k);
      }
      for (let k = 0; k < step ** 3; k++) {
        const ix = k % step;
        const iy = Math.floor(k / step) % step;
        const iz = Math.floor(k / step ** 2);
        const value = blend(corners, ix / step, iy / step, iz / step, ease[ix], ease[iy], ease[iz]);
        const texel = ((cz * step + iz) * SIZE + cy * step + iy) * SIZE + cx * step + ix;
        texels[CHANNELS * texel + channel] = Math.round(255 * (0.5 + (SCALE * value) / SPAN));
      }
    }
  }
  return { size: SIZE, texels };
}

function drawGradients(channel: number): Float64Array {
  const random = seededRandom(1 + channel);
  const gradients = new Float64Array(3 * CELLS ** 3);
  const gradient = new Vector3();
  for (let k = 0; k < gradients.length; k += 3) {
    // A cube's edge is √2 long: with such gradients the noise spans about −1 to 1.
    randomUnitVector(random, gradient).multiplyScalar(Math.SQRT2).toArray(gradients, k);
  }
  return gradients;
}

/** The noise inside a cell, from the gradients at its eight corners. */
function blend(g: Float64Array, x: number, y: number, z: number, u: number, v: number, w: number): number {
  const dot = (k: number, dx: number, dy: number, dz: number) =>
    g[k] * (x - dx) + g[k + 1] * (y - dy) + g[k + 2] * (z - dz);
  const lower = lerp(lerp(dot(0, 0, 0, 0), dot(3, 1, 0, 0), u), lerp(dot(6, 0, 1, 0), dot(9, 1, 1, 0), u), v);
  const upper = lerp(
    lerp(dot(12, 0, 0, 1), dot(15, 1, 0, 1), u),
    lerp(dot(18, 0, 1, 1), dot(21, 1, 1, 1), u),
    v,
  );
  return lerp(lower, upper, w);
}
