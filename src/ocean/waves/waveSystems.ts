import { GRAVITY } from '../../gpu/frameBlock.ts';
import type { WaveSpectrumParams } from './WaveSpectrumParams.ts';

/**
 * The wavenumbers (rad/m) that each cascade carries: wavelengths from a sixth of its own tile down to a
 * sixth of the next finer one. The first also takes everything longer, the last everything shorter.
 */
export function cascadeCuts(sizes: readonly number[]): [lower: number, upper: number][] {
  const cut = (size: number) => (6 * 2 * Math.PI) / size;
  return sizes.map((size, c) => {
    const finer = sizes[c + 1];
    return [c === 0 ? 0.0001 : cut(size), finer === undefined ? 9999 : cut(finer)];
  });
}

/** Phillips constant and peak angular frequency (rad/s) of a JONSWAP spectrum. */
export function jonswapPeak({ fetch, windSpeed }: WaveSpectrumParams): { alpha: number; peak: number } {
  const metres = Math.max(1, fetch) * 1000;
  const wind = Math.max(0.1, windSpeed);
  return {
    alpha: 0.076 * ((GRAVITY * metres) / wind ** 2) ** -0.22,
    peak: 22 * ((wind * metres) / GRAVITY ** 2) ** -0.33,
  };
}
