import { limit } from './limit.ts';
import { loudness } from './loudness.ts';

const ROUNDS = 40;
const CLOSE_ENOUGH = 0.01;

export const gainOf = (decibels: number) => 10 ** (decibels / 20);

/** Brings a sound to a loudness in LUFS, with no peak above the ceiling. */
export function toLoudness(
  channels: readonly Float32Array[],
  target: number,
  ceiling: number,
  loop = false,
): Float32Array[] {
  let gain = gainOf(target - loudness(channels));
  for (let round = 0; round < ROUNDS; round++) {
    const louder = channels.map(channel => channel.map(value => value * gain));
    const out = limit(louder, ceiling, loop);
    const miss = target - loudness(out);
    if (Math.abs(miss) < CLOSE_ENOUGH) return out;
    gain *= gainOf(2 * miss);
  }
  throw new Error(`toLoudness: ${target} LUFS do not fit under a peak of ${ceiling.toFixed(2)}`);
}
