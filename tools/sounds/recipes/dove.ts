import type { Chance } from '../kit/Chance.ts';
import { noise, slopes } from '../kit/noise.ts';
import { room } from '../kit/room.ts';
import { even, lay, RATE, shape, silence } from '../kit/samples.ts';
import { birdsong, type Note } from './birdsong.ts';

const TONE = 480;
/** Seconds of each coo, and how far it lies above the voice's own tone. */
const COOS: readonly (readonly (readonly [time: number, tone: number])[])[] = [
  [
    [0.1, 0.96],
    [0.26, 1.1],
    [0.15, 0.98],
    [0.16, 0.97],
  ],
  [
    [0.25, 1.08],
    [0.15, 0.98],
    [0.17, 0.96],
  ],
  [
    [0.09, 0.97],
    [0.28, 1.12],
    [0.18, 0.98],
  ],
  [
    [0.11, 0.95],
    [0.24, 1.09],
    [0.14, 0.99],
    [0.14, 0.98],
    [0.15, 0.95],
  ],
  [
    [0.31, 1.06],
    [0.22, 0.97],
  ],
];

/** A dove coos: soft round tones, the long one highest, with breath in them. */
export function dove(dice: Chance, slice: number): Float32Array[] {
  const notes = COOS[slice].map(
    ([time, tone]): Note => ({
      time,
      from: TONE * tone,
      to: 0.97 * TONE * tone,
      arch: 0.2,
      gap: 0.05,
      rough: [30, 0.3],
    }),
  );
  const voice = birdsong(notes, dice, [1, 0.09, 0.05, 0.012]);
  const out = silence(voice.length / RATE + 0.03);
  lay(out, 0.005, voice);
  const breath = noise(out.length, slopes(650, 6, 9), dice);
  lay(out, 0, shape(even(breath), out.map(Math.abs)), 0.05);
  return [room(out, dice, { decay: 0.12, share: 0.12, bright: 1500 })];
}
