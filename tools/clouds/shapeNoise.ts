/*
 * Three noise fields are sampled over the unit cube, spread to 0 to 1, packed as bytes into one
 * volume and then halved down to a single texel. Red mixes waves with balls of the same cell
 * counts, while green and blue hold balls of finer cells alone. The size must be a power of two,
 * so that each halving gives a whole side.
 */
import { clamp } from '../../src/math/numbers.ts';
import { balls, layered, waves } from './tilingNoise.ts';

/** A cube of RGBA8 texels with all its mip levels, x fastest. */
export function createShapeNoise(size: number): Uint8Array[] {
  const sample = (noise: (x: number, y: number, z: number) => number) => {
    const field = new Float32Array(size ** 3);
    for (let i = 0; i < field.length; i++) {
      const x = i % size;
      const y = Math.floor(i / size) % size;
      const z = Math.floor(i / (size * size));
      // Sampled at texel centres, so the first and last texel lie half a step from the faces and
      // the tile repeats without a doubled sample.
      field[i] = noise((x + 0.5) / size, (y + 0.5) / size, (z + 0.5) / size);
    }
    return stretch(field);
  };
  const puffs = sample(layered(balls, [4, 8, 16]));
  const drift = sample(layered(waves, [4, 8, 16]));
  // Maps the wave's range from puffs - 1 up to 1 onto 0 to 1: a wave of 0.2 gives 0.2 where puffs
  // is 1, and 0.6 where it is 0. As puffs never exceeds 1, the divisor stays at 1 or more.
  const channels = [
    stretch(drift.map((wave, i) => (wave + 1 - puffs[i]) / (2 - puffs[i]))),
    sample(layered(balls, [8, 16])),
    sample(layered(balls, [16])),
  ];
  // Only three channels are written below, so alpha keeps 255.
  const texels = new Uint8Array(4 * size ** 3).fill(255);
  channels.forEach((field, channel) => {
    field.forEach((value, i) => {
      texels[4 * i + channel] = Math.round(255 * value);
    });
  });

  const levels: Uint8Array[] = [texels];
  for (let side = size; side > 1; side /= 2) levels.push(halve(levels[levels.length - 1], side));
  return levels;
}

/** Spreads the values over 0 to 1; the hundredth part at either end is cut off. */
function stretch(field: Float32Array): Float32Array {
  // Sorts a copy, since the field's order is its place in the cube. Of 1000 values, those at 10
  // and 990 become 0 and 1; the two must differ.
  const sorted = field.slice().sort();
  const low = sorted[Math.floor(0.01 * sorted.length)];
  const high = sorted[Math.floor(0.99 * sorted.length)];
  return field.map(value => clamp((value - low) / (high - low), 0, 1));
}

/** The next mip level: means of blocks of eight texels. */
function halve(texels: Uint8Array, size: number): Uint8Array {
  const half = size / 2;
  const result = new Uint8Array(4 * half ** 3);
  // Byte offsets from a block's first texel to its eight members: 0, 4, 16, 20, 64, 68, 80 and 84
  // for a side of 4.
  const steps = [0, 1].flatMap(z => [0, 1].flatMap(y => [0, 1].map(x => 4 * ((z * size + y) * size + x))));
  for (let i = 0; i < result.length; i++) {
    const texel = Math.floor(i / 4);
    const x = 2 * (texel % half);
    const y = 2 * (Math.floor(texel / half) % half);
    const z = 2 * Math.floor(texel / (half * half));
    const first = 4 * ((z * size + y) * size + x) + (i % 4);
    let sum = 0;
    for (const step of steps) sum += texels[first + step];
    result[i] = Math.round(sum / 8);
  }
  return result;
}
