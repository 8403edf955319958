import { seededRandom } from '../math/numbers.ts';

/** Brings gradient noise to roughly −1..1. */
// biome-ignore lint/suspicious/noApproximativeNumericConstant: every height rests on this very scale, not on √2
export const NOISE_SCALE = 1.414;

/** Seeded 2D gradient noise with its fractal sums. The same seed gives the same field at every start. */
export class Noise2D {
  /** A shuffled 0..255, twice over, so that sums of two entries need no wrapping. */
  readonly perm = new Uint8Array(512);
  /** 256 unit gradients as (cos, sin) pairs. */
  readonly grad = new Float32Array(512);
  /** The gradients in the order of `perm`, so that a cell's two lower (or upper) corners lie side by side. */
  private readonly _corners = new Float64Array(1024);

  constructor(seed = 1) {
    const random = seededRandom(seed);
    const perm = this.perm;
    for (let k = 0; k < 256; k++) perm[k] = k;
    for (let k = 255; k > 0; k--) {
      const j = Math.floor(random() * (k + 1));
      const swapped = perm[k];
      perm[k] = perm[j];
      perm[j] = swapped;
    }
    perm.copyWithin(256, 0, 256);
    for (let k = 0; k < 256; k++) {
      const angle = random() * Math.PI * 2;
      this.grad[2 * k] = Math.cos(angle);
      this.grad[2 * k + 1] = Math.sin(angle);
    }
    for (let k = 0; k < 512; k++) {
      this._corners[2 * k] = this.grad[2 * perm[k]];
      this._corners[2 * k + 1] = this.grad[2 * perm[k] + 1];
    }
  }

  /** Gradient noise, roughly −1..1, 0 at every lattice point. */
  noise(x: number, y: number): number {
    const perm = this.perm;
    const corners = this._corners;
    const cellX = Math.floor(x);
    const cellY = Math.floor(y);
    const fx = x - cellX;
    const fy = y - cellY;
    const xi = cellX & 255;
    const yi = cellY & 255;
    const low = (xi + perm[yi]) << 1;
    const high = (xi + perm[yi + 1]) << 1;
    const d00 = corners[low] * fx + corners[low + 1] * fy;
    const d10 = corners[low + 2] * (fx - 1) + corners[low + 3] * fy;
    const d01 = corners[high] * fx + corners[high + 1] * (fy - 1);
    const d11 = corners[high + 2] * (fx - 1) + corners[high + 3] * (fy - 1);
    const u = fx * fx * fx * (fx * (6 * fx - 15) + 10);
    const v = fy * fy * fy * (fy * (6 * fy - 15) + 10);
    const bottom = d00 + (d10 - d00) * u;
    const top = d01 + (d11 - d01) * u;
    return NOISE_SCALE * (bottom + (top - bottom) * v);
  }

  /** Fractal sum, normalised by the sum of the amplitudes. */
  fbm(x: number, y: number, octaves = 5, lacunarity = 2, gain = 0.5): number {
    let sum = 0;
    let total = 0;
    let amp = 1;
    let f = 1;
    for (let l = 0; l < octaves; l++) {
      sum += amp * this.noise(x * f + 17.13 * l, y * f - 9.71 * l);
      total += amp;
      amp *= gain;
      f *= lacunarity;
    }
    return sum / total;
  }

  /** Sharp crests: every octave grows only on the crests of the one before. Within 0..1. */
  ridged(x: number, y: number, octaves = 5): number {
    let r = 0;
    let amp = 0.5;
    let f = 1;
    let w = 1;
    for (let s = 0; s < octaves; s++) {
      const crest = 1 - Math.abs(this.noise(x * f + 31.7 * s, y * f + 11.3 * s));
      const n = crest * crest;
      r += n * amp * w;
      w = n;
      amp *= 0.5;
      f *= 2.03;
    }
    return r;
  }
}
