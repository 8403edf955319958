import { clamp } from '../../src/math/numbers.ts';
import { encodeJpeg } from '../picture/encodeJpeg.ts';

/** Gives back the contrast between neighbours that halving took; little of it upward, or dark specks get halos. */
export function sharpen(texels: Float32Array, side: number, strength: number): Float32Array {
  return texels.map((value, i) => {
    const row = 3 * side;
    const around = [i - 3, i + 3, i - row, i + row].map(k => texels[k] ?? value);
    const mean = (around[0] + around[1] + around[2] + around[3]) / 4;
    return clamp(value + strength * (value - mean), 0.4 * value, 1.08 * value);
  });
}

/** A JPEG of numbers from 0 to 1. */
export function jpeg(texels: Float32Array, side: number, quality = 90): Buffer {
  const rgb = Uint8Array.from(texels, value => Math.round(255 * clamp(value, 0, 1)));
  return encodeJpeg({ width: side, height: side, rgb }, quality);
}
