/*
 * Makes four channels of gradient noise on the CPU and packs them as half floats, four to a texel.
 * For each channel, octaves of doubling frequency and halving weight are summed, then stretched to
 * the full range. Everything is drawn from fixed seeds, so the same size gives the same texels.
 */
import { DataUtils } from 'three';
import { lerp, seededRandom } from '../../math/numbers.ts';

/** The four independent noises, one to a channel. */
export const SEA_DETAIL_CHANNELS = [
  { seed: 11, lattice: 4, octaves: 4 },
  { seed: 23, lattice: 5, octaves: 4 },
  { seed: 37, lattice: 4, octaves: 3 },
  { seed: 53, lattice: 6, octaves: 3 },
] as const;

/** Tileable fractal gradient noise, each channel stretched to exactly 0 to 1, as 16-bit floats. */
export function buildSeaDetailNoise(size: number): Uint16Array<ArrayBuffer> {
  const texels = new Uint16Array(size * size * 4);
  SEA_DETAIL_CHANNELS.forEach((noise, channel) => {
    const values = fractalNoise(size, noise);
    const lowest = values.reduce((a, b) => Math.min(a, b));
    const highest = values.reduce((a, b) => Math.max(a, b));
    values.forEach((value, i) => {
      texels[i * 4 + channel] = DataUtils.toHalfFloat((value - lowest) / (highest - lowest));
    });
  });
  return texels;
}

function fractalNoise(size: number, noise: (typeof SEA_DETAIL_CHANNELS)[number]): Float32Array {
  // One stream serves all octaves in turn, so their order decides which angles each gets.
  const random = seededRandom(noise.seed);
  const sum = new Float32Array(size * size);
  let weight = 1;
  let weights = 0;
  for (let octave = 0; octave < noise.octaves; octave++) {
    // A whole number of cells spans the tile, 4, 8, 16 and 32 for the first channel, so its edges
    // fall on lattice lines.
    const n = noise.lattice * 2 ** octave;
    const angles = Array.from({ length: n * n }, () => 2 * Math.PI * random());
    const gradientX = angles.map(Math.cos);
    const gradientY = angles.map(Math.sin);
    const slope = (column: number, row: number, fx: number, fy: number) => {
      // Column n takes the gradient of column 0, and rows do likewise; without this the tile would
      // show a seam.
      const i = (row % n) * n + (column % n);
      return gradientX[i] * fx + gradientY[i] * fy;
    };
    for (let y = 0; y < size; y++) {
      const v = (y / size) * n;
      const row = Math.floor(v);
      const fy = v - row;
      for (let x = 0; x < size; x++) {
        const u = (x / size) * n;
        const column = Math.floor(u);
        const fx = u - column;
        const blend = fade(fx);
        const near = lerp(slope(column, row, fx, fy), slope(column + 1, row, fx - 1, fy), blend);
        const far = lerp(
          slope(column, row + 1, fx, fy - 1),
          slope(column + 1, row + 1, fx - 1, fy - 1),
          blend,
        );
        sum[y * size + x] += weight * lerp(near, far, fade(fy));
      }
    }
    weights += weight;
    weight /= 2;
  }
  return sum.map(value => value / weights);
}

/**
 * Runs from 0 to 1 with 0.5 at the middle. Its first and second derivatives vanish at both ends,
 * so cells join without creases.
 */
function fade(t: number): number {
  return t * t * t * (6 * t * t - 15 * t + 10);
}
