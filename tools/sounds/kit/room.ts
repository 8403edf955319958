import type { Chance } from './Chance.ts';
import { convolve } from './fourier.ts';
import { noise, slopes } from './noise.ts';
import { lay, power, RATE, shape } from './samples.ts';

export interface Place {
  /** Seconds until the echo has fallen to a third. */
  decay: number;
  /** Its strength beside the sound itself. */
  share: number;
  /** Where it loses its highs. */
  bright?: number;
  delay?: number;
}

/** Adds what the place answers: a thick echo that fades. */
export function room(
  sound: Float32Array,
  dice: Chance,
  { decay, share, bright = 4000, delay = 0.01 }: Place,
  loop = false,
): Float32Array {
  const tail = noise(Math.round(7 * decay * RATE), slopes(bright, 0, 9), dice);
  const answer = convolve(
    sound,
    shape(tail, t => Math.exp(-t / decay)),
    loop,
  );
  const out = Float32Array.from(sound);
  lay(out, delay, answer, share * Math.sqrt(power(sound) / (power(answer) + 1e-20)), loop);
  return out;
}
