import { bubble } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { strike } from '../kit/curves.ts';
import { boil, hill, noise, slopes } from '../kit/noise.ts';
import { type Mode, ring } from '../kit/ring.ts';
import { even, lay, shape, silence } from '../kit/samples.ts';

const PLANKS: readonly Mode[] = [
  [135, 0.016, 1],
  [262, 0.01, 0.8],
  [455, 0.006, 0.5],
  [830, 0.0035, 0.3],
];
/** When body and tail strike, in seconds. */
const BEATS = [
  [0, 0.13, 0.24],
  [0, 0.16],
  [0, 0.08, 0.25, 0.31],
  [0, 0.19, 0.3],
];

/** A wet body slaps the planks, and its tail after it. */
export function fishFlop(dice: Chance, slice: number): Float32Array[] {
  const beats = BEATS[slice];
  const out = silence(beats[beats.length - 1] + 0.3);
  beats.forEach((at, i) => {
    const isTail = i % 2 === 1;
    const force = dice.between(0.5, 1) * (isTail ? 0.7 : 1);
    lay(out, 0.002 + at * dice.around(1, 0.1), slap(dice, isTail), force);
  });
  return [out];
}

/** Skin meets wood flat, but never all at once. Where it does, and where the wood rings along, one hears a shot. */
function slap(dice: Chance, isTail: boolean): Float32Array {
  const out = silence(0.28);
  for (let touch = 0; touch < 3; touch++) {
    const tone = 2000 * dice.around(1, 0.2) * (isTail ? 1.6 : 1);
    const skin = boil(9600, slopes(tone, 6.7, 11), dice, { depth: 4, low: 12, high: 80 });
    const late = touch ? 0.03 * dice.next() : 0;
    lay(out, late, even(shape(skin, strike(0.003, isTail ? 0.044 : 0.073))), dice.between(0.4, 1));
  }
  even(out);
  lay(out, 0.0005, even(ring(PLANKS, 0.001)), isTail ? 0.05 : 0.12);
  lay(out, 0, even(shape(noise(9600, hill(2500, 0.7), dice), strike(0.001, 0.018))), 0.85);
  const wet = boil(9600, slopes(5700, 5, 7), dice, { depth: 5, low: 20, high: 100 });
  lay(out, 0.004, even(shape(wet, strike(0.05, 0.02))), 0.4);
  for (let drop = 0; drop < 4; drop++) {
    lay(out, dice.between(0.01, 0.12), bubble(dice.octaves(1, 4), 0.2, 2), 0.4 * dice.next());
  }
  return out;
}
