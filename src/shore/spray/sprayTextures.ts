/*
 * Draws two tileable grey patterns on the CPU and uploads them as textures with mipmaps. Each
 * maker fills a square array of grey values, one float per texel, and hands it to a shared
 * function that turns it into opaque RGBA bytes. The noise and the random numbers have fixed
 * seeds, so every call draws the same picture.
 */
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { clamp, wrapCell } from '../../math/numbers.ts';
import { valueNoise } from '../waves/periodicNoise.ts';

const PUFF_SIZE = 64;
const DOTS_SIZE = 128;
const DOTS = 150;

/** A seamless grey pattern with all its levels. */
function makeSprayTexture(grey: Float32Array, size: number, label: string): GpuTexture {
  const data = new Uint8Array(4 * size * size);
  grey.forEach((value, i) => {
    data.fill(Math.round(255 * value), 4 * i, 4 * i + 3);
    data[4 * i + 3] = 255;
  });
  const texture = new GpuTexture({
    label,
    width: size,
    height: size,
    mips: true,
    sampler: 'linearRepeat',
    usage: ['sample', 'copyDst', 'render'],
    data,
  });
  generateMipmaps(texture);
  return texture;
}

/** Soft clumps, for veils and torn sheets. */
export function makeSprayPuffTexture(): GpuTexture {
  const grey = new Float32Array(PUFF_SIZE ** 2);
  let weight = 0.5;
  let sum = 0;
  // Each period divides the 64 texels evenly, so all four octaves repeat exactly at the texture's
  // edge.
  for (const period of [4, 8, 16, 32]) {
    const scale = period / PUFF_SIZE;
    const noise = valueNoise(period, period);
    for (let i = 0; i < grey.length; i++) {
      grey[i] += weight * noise((i % PUFF_SIZE) * scale, Math.floor(i / PUFF_SIZE) * scale);
    }
    sum += weight;
    weight *= 0.55;
  }
  return makeSprayTexture(
    grey.map(value => clamp((value / sum - 0.2) * 1.6, 0, 1)),
    PUFF_SIZE,
    'sprayPuff',
  );
}

/** A swarm of drops, most of them small. */
export function makeSprayDotsTexture(): GpuTexture {
  const grey = new Float32Array(DOTS_SIZE ** 2);
  let state = 12345;
  const random = () => {
    state = (Math.imul(1664525, state) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
  for (let i = 0; i < DOTS; i++) {
    const x = DOTS_SIZE * random();
    const y = DOTS_SIZE * random();
    // A power law: a random 0 gives a radius of 0.9 texels, 0.5 about 1.3, and values near 1 would
    // pass 6 without the cap.
    const radius = Math.min(0.9 * (1 - 0.97 * random()) ** -0.55, 6);
    const reach = Math.ceil(radius + 1.5);
    for (let row = Math.floor(y) - reach; row <= Math.floor(y) + reach; row++) {
      for (let column = Math.floor(x) - reach; column <= Math.floor(x) + reach; column++) {
        const cover = clamp(radius + 0.5 - Math.hypot(column + 0.5 - x, row + 0.5 - y), 0, 1);
        // Wrapping lets a drop that crosses one edge go on at the opposite one.
        const at = wrapCell(row, DOTS_SIZE) * DOTS_SIZE + wrapCell(column, DOTS_SIZE);
        grey[at] = Math.max(grey[at], cover);
      }
    }
  }
  return makeSprayTexture(grey, DOTS_SIZE, 'sprayDots');
}
