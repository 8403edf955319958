import type { Chance } from './Chance.ts';
import { powerOfTwo, transform } from './fourier.ts';
import { even, RATE } from './samples.ts';

/** Level at each frequency. */
export type Spectrum = (frequency: number) => number;

/** A hill around a frequency, so many octaves wide. */
export function hill(centre: number, octaves: number): Spectrum {
  return f => Math.exp(-0.5 * (Math.log2(f / centre) / octaves) ** 2);
}

/** Rises to a corner and falls from it, in dB an octave. */
export function slopes(corner: number, rise: number, fall: number): Spectrum {
  return f => {
    const octaves = Math.log2(f / corner);
    return 10 ** (-Math.abs(octaves) * (octaves < 0 ? rise : fall) * 0.05);
  };
}

/** Gaussian noise with a mean power of one. It loops where the length is a power of two. */
export function noise(length: number, spectrum: Spectrum, dice: Chance): Float32Array {
  return even(noisePair(length, [spectrum, () => 0], dice)[0]);
}

/** Two noises for the price of one transform, as strong as their spectra make them. */
function noisePair(length: number, spectra: readonly [Spectrum, Spectrum], dice: Chance) {
  const size = powerOfTwo(length);
  const re = new Float64Array(size);
  const im = new Float64Array(size);
  for (let k = 1; k < size / 2; k++) {
    const f = (k * RATE) / size;
    const first = spectra[0](f);
    const second = spectra[1](f);
    const a = first > 1e-6 ? first * dice.normal() : 0;
    const b = first > 1e-6 ? first * dice.normal() : 0;
    const c = second > 1e-6 ? second * dice.normal() : 0;
    const d = second > 1e-6 ? second * dice.normal() : 0;
    re[k] = a - d;
    im[k] = b + c;
    re[size - k] = a + d;
    im[size - k] = c - b;
  }
  transform(re, im);
  return [re, im].map(part => Float32Array.from(part.subarray(0, length)));
}

/** A slow random curve with mean 0 and spread 1 that changes between two frequencies, and loops. */
export function drift(length: number, low: number, high: number, dice: Chance): Float32Array {
  const size = 2 ** Math.max(3, Math.round(Math.log2(length)) - 8);
  const re = new Float64Array(size);
  const im = new Float64Array(size);
  let sum = 0;
  for (let k = 1; k < size / 2; k++) {
    const f = (k * RATE) / length;
    if (k > 1 && (f < low || f > high)) continue;
    re[k] = dice.normal() / Math.sqrt(k);
    im[k] = dice.normal() / Math.sqrt(k);
    sum += re[k] ** 2 + im[k] ** 2;
  }
  transform(re, im);
  const gain = Math.sqrt(2 / sum);
  const out = new Float32Array(length);
  for (let i = 0; i < length; i++) {
    const x = (i * size) / length;
    const k = Math.floor(x);
    const u = x - k;
    const next = re[(k + 1) % size];
    out[i] = gain * (re[k] + (next - re[k]) * u * u * (3 - 2 * u));
  }
  return out;
}

export interface Boiling {
  /** How far each octave swells and sinks, in dB. */
  depth?: number;
  /** Between how many times a second. */
  low?: number;
  high?: number;
}

const LOWEST_BAND = 45;
const BANDS = 9;

/** Noise whose octaves swell and sink each by itself, as in surf, wind and leaves. */
export function boil(
  length: number,
  spectrum: Spectrum,
  dice: Chance,
  { depth = 3, low = 0.5, high = 8 }: Boiling = {},
): Float32Array {
  const out = new Float32Array(length);
  const together = drift(length, low, high, dice);
  const bands = Array.from({ length: BANDS }, (_, band) => {
    const centre = LOWEST_BAND * 2 ** band;
    // Neighbours cross over with even power; nobody hears what lies below the lowest.
    return (f: number) => {
      const octaves = Math.log2(f / centre);
      if (band === BANDS - 1 && octaves > 0) return spectrum(f);
      return Math.abs(octaves) < 1 ? spectrum(f) * Math.cos((Math.PI / 2) * octaves) : 0;
    };
  });
  for (let band = 0; band < BANDS; band += 2) {
    for (const layer of noisePair(length, [bands[band], bands[band + 1] ?? (() => 0)], dice)) {
      const own = drift(length, low, high, dice);
      const nepers = (depth * Math.LN10) / 20;
      for (let i = 0; i < length; i++) {
        out[i] += layer[i] * Math.exp(nepers * (0.6 * together[i] + 0.8 * own[i]));
      }
    }
  }
  return even(out);
}
