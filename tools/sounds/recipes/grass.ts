/*
 * Builds one footstep on turf out of noise alone, in three layers: rustling blades, crackling
 * stems and two dull thuds. One random moment for the toe ties them together, as the second press,
 * the later stems and the second thud all start from it.
 */
import type { Chance } from '../kit/Chance.ts';
import { strike, through } from '../kit/curves.ts';
import { boil, hill, noise, slopes } from '../kit/noise.ts';
import { type Curve, even, lay, mix, RATE, shape, silence } from '../kit/samples.ts';

const TIME = 0.45;
const STEMS = 84;

/** A dull tread on turf: the blades give way under the heel, then under the toe, and a few dry stems crackle. */
export function stepGrass(dice: Chance): Float32Array[] {
  const length = Math.round(TIME * RATE);
  const toe = dice.around(0.156, 0.2);
  const underHeel = press(0, 0.039 * dice.around(1, 0.3));
  const underToe = press(toe, 0.051 * dice.around(1, 0.3));
  const tone = 1500 * dice.around(1, 0.15);
  const blades = boil(length, slopes(tone, 3.8, 5.3), dice, { depth: 4.5, low: 14, high: 65 });
  const stems = silence(TIME);
  for (let i = 0; i < STEMS; i++) {
    const at = (dice.next() < 0.6 ? 0 : toe) + 0.07 * dice.next();
    const time = 0.003 * dice.octaves(0.5, 2);
    const stem = noise(Math.round(5 * time * RATE), hill(dice.octaves(600, 2000), 0.4), dice);
    lay(stems, at, shape(stem, strike(time, time)), dice.next() ** 2);
  }
  // The stronger press wins instead of both adding up, so the rustle never swells where heel and
  // toe overlap.
  const out = mix(
    [0.85, even(shape(blades, t => Math.max(underHeel(t), 0.5 * underToe(t))))],
    [1, even(stems)],
  );
  const low = 83 * dice.around(1, 0.15);
  lay(out, 0.002, tread(low, dice), 0.8);
  lay(out, toe, tread(1.4 * low, dice), 0.34);
  return [shape(out, through([0, 1], [TIME - 0.08, 1], [TIME, 0]))];
}

/** Blades bend while the weight comes onto them, and then no more. */
function press(start: number, rise: number): Curve {
  return t => {
    const age = t - start;
    if (age < 0) return 0;
    // Both branches give 1 when age equals rise, so the curve has no jump; 0.03 s later 0.37 is
    // left.
    return age < rise ? age / rise : Math.exp((rise - age) / 0.03);
  };
}

function tread(tone: number, dice: Chance): Float32Array {
  return even(shape(noise(14400, slopes(tone, 5, 6), dice), strike(0.012, 0.026)));
}
