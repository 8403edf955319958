import type { Chance } from '../kit/Chance.ts';
import { filter } from '../kit/filter.ts';
import { boil, drift, hill, noise, slopes } from '../kit/noise.ts';
import { even, lay, RATE, shape } from '../kit/samples.ts';

const LENGTH = 2 ** 21;
const BUSHES = 9;

/** The gusts' strength over one lap, mean 0 and spread about 1, as felt some seconds downwind. */
export function gusts(length: number, dice: Chance, low: number, high: number) {
  const strength = drift(length, low, high, dice);
  return (downwind: number) => {
    const shift = Math.round(downwind * RATE);
    return (t: number) => strength[(Math.round(t * RATE) + length - shift) % length];
  };
}

/**
 * A gust crosses the shore: the air itself rushes, one bush after the other answers, each in its own tone,
 * and twigs whistle softly, higher the harder it blows. The harder, the brighter.
 */
export function wind(dice: Chance): Float32Array[] {
  const gust = gusts(LENGTH, dice, 0.06, 0.5);
  const ears = [0, 0.25].map(late => {
    const force = gust(late);
    const air = boil(LENGTH, slopes(330, 7, 6), dice, { depth: 2, low: 0.3, high: 2 });
    return even(shape(air, t => 1.45 ** force(t)));
  });
  for (let i = 0; i < BUSHES; i++) {
    const side = dice.next();
    const force = gust(0.25 * side + dice.between(0, 1.6));
    const flutter = drift(LENGTH, 1.5, 9, dice);
    const bush = noise(LENGTH, hill(dice.octaves(500, 3600), dice.between(0.5, 0.9)), dice);
    for (let k = 0; k < LENGTH; k++) bush[k] *= 1.65 ** force(k / RATE) * 1.3 ** flutter[k];
    place(ears, side, even(bush), 0.1);
  }
  for (const tone of [310, 470, 760]) {
    const force = gust(dice.between(0, 1));
    const pitch = (t: number) => tone * 1.3 ** force(t);
    const air = filter(noise(LENGTH, slopes(tone, 3, 3), dice), 'band', pitch, 6);
    const twig = shape(filter(air, 'band', pitch, 3), t => 2 ** force(t));
    place(ears, dice.next(), even(twig), 0.6);
  }
  return ears;
}

function place(ears: readonly Float32Array[], side: number, sound: Float32Array, gain: number): void {
  ears.forEach((ear, i) => {
    lay(ear, 0, sound, gain * Math.sqrt(0.15 + 0.7 * (i ? side : 1 - side)));
  });
}
