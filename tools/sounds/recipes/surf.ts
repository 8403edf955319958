/*
 * Builds breaking waves from sparse tracks of single-sample blows, which breakers turns into sound
 * through stages that go from a low thud up to a bright hiss. The far surf scatters many waves
 * over one long track. A crash is one wave whose length is picked by slice, and that length then
 * sets its pitch, its number of pieces and the times of its later stages.
 */
import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { hill, slopes } from '../kit/noise.ts';
import { lay, RATE, shape, silence } from '../kit/samples.ts';
import { breakers, type Stage } from './breakers.ts';

const FAR: readonly Stage[] = [
  { time: 2.5, loud: 0.6, tone: hill(110, 0.9), rest: 0.4 },
  { time: 0.3, loud: 1, tone: slopes(380, 4, 5), rest: 0.35, depth: 2.5 },
  { time: 3, loud: 0.2, tone: hill(3000, 1.1), rest: 0.15 },
];
const FAR_WAVES = 11;
const FAR_SPREAD = 4;

/** Eleven waves on a long beach, each breaking piece by piece. */
export function surfFar(dice: Chance): Float32Array[] {
  const blows = new Float32Array(2 ** 21);
  const lap = blows.length / RATE;
  for (let wave = 0; wave < FAR_WAVES; wave++) {
    // The jitter can put the first wave's start before zero, by up to a quarter of the spacing
    // between waves.
    const start = ((wave + dice.between(-0.25, 0.25)) * lap) / FAR_WAVES;
    const size = dice.between(0.45, 1);
    for (let i = 0; i < 14; i++) {
      const force = size * dice.between(0.2, 1) * (1.2 - i / 13);
      lay(blows, start + FAR_SPREAD * dice.around(i / 13, 0.1), new Float32Array([force]), 1, true);
    }
  }
  return [breakers(blows, 0.4, FAR, dice, true)];
}

/** Seconds that the seven crashes last: from a full wave to one that barely tips over. */
const CRASHES = [3.254, 2.504, 2.554, 1.304, 2.804, 2.204, 2.7493];

/** The lip falls piece by piece, roars, and turns to foam. */
export function surfCrash(dice: Chance, slice: number): Float32Array[] {
  const time = CRASHES[slice];
  const size = time / 3.3;
  // Smaller waves sound higher: 1.304 seconds gives a size of 0.395 and raises the tones about
  // 1.59 times before the random part, while 3.254 seconds leaves them almost unchanged.
  const tone = dice.octaves(0.8, 1.25) / Math.sqrt(size);
  const blows = silence(time);
  // Nine pieces at size 0.395, twelve at 0.986. There are at least seven, so the division by
  // pieces - 1 below never meets zero.
  const pieces = 7 + Math.floor(6 * size);
  for (let i = 0; i < pieces; i++) {
    const at = 0.01 + 0.9 * size * dice.around((i / (pieces - 1)) ** 1.4, 0.12);
    lay(blows, at, new Float32Array([dice.between(0.3, 1) * (1.25 - i / pieces)]));
  }
  const stages: Stage[] = [
    { time: 0.03, loud: 0.35, tone: hill(90 * tone, 0.8), depth: 3 },
    { time: 0.9 * size, loud: 1, tone: slopes(270 * tone, 3, 5.2), depth: 2.5 },
    { time: 0.9 * size, loud: 0.5, tone: slopes(950 * tone, 5, 6.5) },
    { time: 0.7 * size, loud: 0.1, tone: hill(6200, 0.9), depth: 3 },
  ];
  const wave = breakers(blows, 0.05 + 0.04 * size, stages, dice);
  return [shape(wave, through([0, 1], [0.5 * time, 1], [time, 0]))];
}
