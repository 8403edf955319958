import { Vector3 } from 'three';
import { lerp, seededRandom } from '../../math/numbers.ts';
import { randomUnitVector } from '../organisms/kit/random.ts';

const SIZE = 64;
/** Cells of the noise along an edge. */
const CELLS = 8;
const STEP = SIZE / CELLS;
const CHANNELS = 4;
/** Brings the noise to about −1 to 1, of which the texture holds −1.275 to 1.275. */
const SCALE = 0.982;
const SPAN = 2.55;

/** Four gradient noises that repeat in all directions, one a channel. */
export function buildReefNoise() {
  const texels = new Uint8Array(CHANNELS * SIZE ** 3);
  const row = new Float64Array(2 * CELLS);
  for (let channel = 0; channel < CHANNELS; channel++) {
    const gradients = drawGradients(channel);
    for (let line = 0; line < SIZE * SIZE; line++) {
      const y = line % SIZE;
      const z = Math.floor(line / SIZE);
      blendRow(gradients, y / STEP, z / STEP, row);
      for (let x = 0; x < SIZE; x++) {
        const left = 2 * Math.floor(x / STEP);
        const right = (left + 2) % (2 * CELLS);
        const f = (x % STEP) / STEP;
        const value = lerp(row[left] + row[left + 1] * f, row[right] + row[right + 1] * (f - 1), ease(f));
        texels[CHANNELS * (line * SIZE + x) + channel] = Math.round(255 * (0.5 + (SCALE * value) / SPAN));
      }
    }
  }
  return { size: SIZE, texels };
}

/** Along x the noise is straight from each lattice point: writes its value there and its slope. */
function blendRow(gradients: Float64Array, y: number, z: number, row: Float64Array) {
  const j = Math.floor(y);
  const k = Math.floor(z);
  const v = ease(y - j);
  const w = ease(z - k);
  for (let i = 0; i < CELLS; i++) {
    let value = 0;
    let slope = 0;
    for (let corner = 0; corner < 4; corner++) {
      const up = corner & 1;
      const on = corner >> 1;
      const weight = (up ? v : 1 - v) * (on ? w : 1 - w);
      const at = 3 * ((((k + on) % CELLS) * CELLS + ((j + up) % CELLS)) * CELLS + i);
      slope += weight * gradients[at];
      value += weight * (gradients[at + 1] * (y - j - up) + gradients[at + 2] * (z - k - on));
    }
    row[2 * i] = value;
    row[2 * i + 1] = slope;
  }
}

function ease(f: number): number {
  return f * f * f * (f * (6 * f - 15) + 10);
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
