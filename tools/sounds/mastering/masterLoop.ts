/*
 * Levels and encodes a loop, then decodes it to measure the peaks, since lossy coding can raise
 * them above the limiter's ceiling.
 */
import type { LoopSound } from '../../../src/audio/soundBank.ts';
import { peak } from '../kit/samples.ts';
import type { Channels } from '../recipe.ts';
import { loudness } from './loudness.ts';
import { decodeOpus, encodeOpus } from './opus.ts';
import { gainOf, toLoudness } from './toLoudness.ts';

const ROUNDS = 5;

/** Brings a loop to its loudness and encodes it so that no peak clips. */
export function masterLoop(raw: Channels, lufs: number): { file: Buffer; row: Omit<LoopSound, 'file'> } {
  let ceiling = gainOf(-1);
  for (let round = 0; round < ROUNDS; round++) {
    const file = encodeOpus(toLoudness(raw, lufs, ceiling, true), true);
    const heard = decodeOpus(file, raw.length);
    const most = Math.max(...heard.map(peak));
    if (most < 1) return { file, row: { loop: true, lufs: Number(loudness(heard).toFixed(1)) } };
    // Each round starts again from raw with only the ceiling lowered: a decoded peak of 1.05 takes
    // 0.891 to about 0.823.
    ceiling *= 0.97 / most;
  }
  throw new Error('masterLoop: the encoded loop clips');
}
