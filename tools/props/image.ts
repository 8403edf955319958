import { encode } from 'jpeg-js';
import { clamp } from '../../src/math/numbers.ts';

/** Texels by which charts grow into the gaps, so that no gap shows in a blurred view. */
const MARGIN = 12;

/** Spreads what charts hold into the gaps around them; what is left gets the mean. Three numbers a texel. */
export function fillGaps(texels: Float32Array, covered: Int32Array, side: number) {
  const filled = Uint8Array.from(covered, owner => Number(owner >= 0));
  const mean = [0, 0, 0];
  const count = filled.reduce((sum, one) => sum + one, 0);
  for (let i = 0; i < texels.length; i++) mean[i % 3] += texels[i] / count;
  for (let step = 0; step < MARGIN; step++) {
    const before = filled.slice();
    for (let texel = 0; texel < filled.length; texel++) {
      if (before[texel]) continue;
      const x = texel % side;
      const near = [
        texel - side,
        texel + side,
        ...(x > 0 ? [texel - 1] : []),
        ...(x < side - 1 ? [texel + 1] : []),
      ];
      const sources = near.filter(i => before[i]);
      if (sources.length === 0) continue;
      filled[texel] = 1;
      for (let k = 0; k < 3; k++) {
        texels[3 * texel + k] = sources.reduce((sum, i) => sum + texels[3 * i + k], 0) / sources.length;
      }
    }
  }
  filled.forEach((one, texel) => {
    if (!one) texels.set(mean, 3 * texel);
  });
}

/** Means of two by two texels. */
export function halve(texels: Float32Array, side: number): Float32Array {
  const half = side / 2;
  return Float32Array.from({ length: texels.length / 4 }, (_, i) => {
    const texel = Math.floor(i / 3);
    const first = 3 * (2 * Math.floor(texel / half) * side + 2 * (texel % half)) + (i % 3);
    const below = first + 3 * side;
    return (texels[first] + texels[first + 3] + texels[below] + texels[below + 3]) / 4;
  });
}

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
export function jpeg(texels: Float32Array, side: number): Buffer {
  const rgba = new Uint8Array(4 * side * side).fill(255);
  for (let i = 0; i < texels.length; i++) {
    rgba[4 * Math.floor(i / 3) + (i % 3)] = Math.round(255 * clamp(texels[i], 0, 1));
  }
  return encode({ width: side, height: side, data: rgba }, 90).data;
}
