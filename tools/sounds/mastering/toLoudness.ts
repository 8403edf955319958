import { limit } from './limit.ts';
import { loudness } from './loudness.ts';

const ROUNDS = 24;
const CLOSE_ENOUGH = 0.01;
/** How far the peaks may be held down, in dB. */
const MOST_HELD = 18;

export const gainOf = (decibels: number) => 10 ** (decibels / 20);

/** Brings a sound to a loudness in LUFS, with no peak above the ceiling. */
export function toLoudness(
  channels: readonly Float32Array[],
  target: number,
  ceiling: number,
  loop = false,
): Float32Array[] {
  // Without limited peaks the first gain fits; else the right one lies above it.
  let low = target - loudness(channels);
  let high = low + MOST_HELD;
  let gain = low;
  for (let round = 0; round < ROUNDS; round++) {
    const factor = gainOf(gain);
    const louder = channels.map(channel => channel.map(value => value * factor));
    const out = limit(louder, ceiling, loop);
    const miss = target - loudness(out);
    if (Math.abs(miss) < CLOSE_ENOUGH) return out;
    if (miss > 0) low = gain;
    else high = gain;
    gain = (low + high) / 2;
  }
  throw new Error(`toLoudness: ${target} LUFS do not fit under a peak of ${ceiling.toFixed(2)}`);
}
