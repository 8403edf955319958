import type { Chance } from '../kit/Chance.ts';
import { boil, slopes } from '../kit/noise.ts';
import { room } from '../kit/room.ts';
import { even, layAside, mix, RATE } from '../kit/samples.ts';
import { sing } from '../kit/sing.ts';

const LENGTH = 2 ** 21;
/** How far off each sings. */
const PLACES = [1, 1.4, 2.2, 3, 4, 5, 6, 7, 8, 9];

/**
 * Field crickets, each with its own pitch, pace and place. A chirp is three or four pulses, one for each
 * stroke of the wings; now and then one falls silent for a while.
 */
export function crickets(dice: Chance): Float32Array[] {
  const lap = LENGTH / RATE;
  const ears = [new Float32Array(LENGTH), new Float32Array(LENGTH)];
  for (const far of PLACES) {
    const tone = dice.between(4000, 4900);
    const strokes = dice.pick([3, 3, 4]);
    const pace = dice.between(26, 33);
    const side = dice.next();
    const pulse = sing(
      0.017,
      t => tone * (1.015 - 1.9 * t),
      t => Math.sin(Math.PI * Math.min(1, t / 0.017) ** 0.7) ** 1.2,
      [1, 0.05, 0.02],
    );
    const chirps = Math.round(lap / dice.between(0.35, 0.8));
    const pause = dice.next();
    for (let i = 0; i < chirps; i++) {
      const turn = (i / chirps + pause) % 1;
      if (turn < 0.12 || dice.next() < 0.04) continue;
      const start = (i * lap) / chirps + dice.between(0, 0.025);
      const loud = (dice.around(1, 0.12) * Math.min(1, (turn - 0.12) * 25)) / far;
      for (let p = 0; p < strokes; p++) {
        layAside(ears, side, start + p / pace, pulse, loud * (0.55 + 0.15 * p), true);
      }
    }
  }
  return ears.map(ear =>
    mix(
      [1, even(room(ear, dice, { decay: 0.1, share: 0.35, bright: 6000 }, true))],
      [0.035, boil(LENGTH, slopes(500, 3, 4), dice, { depth: 2, high: 2 })],
    ),
  );
}
