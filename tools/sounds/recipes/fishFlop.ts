import { bubble } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { strike } from '../kit/curves.ts';
import { boil, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { even, lay, shape, silence } from '../kit/samples.ts';

const PLANKS: readonly Mode[] = [
  [135, 0.018, 1],
  [262, 0.011, 0.8],
  [455, 0.007, 0.5],
  [830, 0.004, 0.3],
];
/** When body and tail strike, in seconds. */
const BEATS = [
  [0, 0.13, 0.24],
  [0, 0.16],
  [0, 0.1, 0.21, 0.3],
  [0, 0.19, 0.3],
];

/** A wet body slaps the planks, and its tail after it. */
export function fishFlop(dice: Chance, slice: number): Float32Array[] {
  const out = silence(BEATS[slice][BEATS[slice].length - 1] + 0.3);
  BEATS[slice].forEach((at, i) => {
    const tail = i % 2;
    const skin = boil(9600, slopes(tail ? 1300 : 700, 4, 4), dice, { depth: 4, low: 12, high: 80 });
    const slap = even(shape(skin, strike(0.006, tail ? 0.02 : 0.034)));
    lay(slap, 0.0005, even(ring(PLANKS, 0.0025)), tail ? 0.12 : 0.3);
    const wet = noise(9600, slopes(3200, 5, 4), dice);
    lay(slap, 0.006, even(shape(wet, strike(0.02, 0.05))), 0.4);
    for (let n = 0; n < 3; n++)
      lay(slap, dice.between(0.01, 0.08), bubble(dice.octaves(1, 3.5), 0.2, 2), 1.2 * dice.next());
    lay(out, 0.002 + at * dice.around(1, 0.1), slap, dice.between(0.5, 1) * (tail ? 0.7 : 1));
  });
  return [out];
}
