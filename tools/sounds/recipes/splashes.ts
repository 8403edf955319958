import { bubble } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { strike, through } from '../kit/curves.ts';
import { boil, hill, noise, slopes } from '../kit/noise.ts';
import { type Curve, even, lay, mix, RATE, shape, silence } from '../kit/samples.ts';
import { breakers, type Stage } from './breakers.ts';
import { bothEars, stream } from './stream.ts';

/** Something falls in: a slap, a crown of spray, the hole closes with a gulp, drops rain back. */
function plunge(time: number, weight: number, dice: Chance): Float32Array {
  const length = Math.round(time * RATE);
  const slap = shape(
    noise(length, slopes(700 - 300 * weight, 4, 5), dice),
    strike(0.008, 0.02 + 0.03 * weight),
  );
  const thrown = through([0, 0.3], [0.06, 1], [0.25, 0.5], [0.6 * time, 0.12], [time, 0]);
  const crown = stream(time, thrown, dice, { tone: 1000 / weight ** 0.3, fall: 5, drops: 700, large: 9 });
  const out = mix([1, crown], [0.12, even(slap)]);
  const closing = 0.05 + 0.12 * weight;
  for (let i = 0; i < 5; i++) {
    const radius = (8 + 14 * weight) * dice.octaves(0.35, 1);
    lay(out, closing * dice.between(0.7, 1.8), bubble(radius, 0.25, 2), 1.2 * weight * dice.between(0.3, 1));
  }
  const rain = (t: number) => strike(0.25, 0.3 * time, 0.2 + 0.2 * weight)(t);
  const drops = stream(time, rain, dice, { tone: 2600, fall: 5, depth: 5, drops: 260, small: 0.7, large: 4 });
  lay(out, 0, drops, 0.22);
  return shape(out, through([0, 1], [0.75 * time, 1], [time, 0]));
}

export function splash(dice: Chance, slice: number): Float32Array[] {
  const weight = dice.between(0.75, 1.05);
  return bothEars(() => plunge([1.9, 1.6, 2.1, 1.7][slice], weight, dice));
}

/**
 * Tons fall into the sea, head first and then the belly. Their blow feeds a roar of white water, as a breaker's does,
 * and what was thrown up comes down on it again. No bubble sings alone in so many: that would be a brook.
 */
export function bigSplash(dice: Chance, slice: number): Float32Array[] {
  const time = [3.4, 2.9][slice];
  const size = dice.around(1, 0.12);
  const blows = silence(time);
  for (let i = 0; i < 6; i++) {
    const force = dice.between(0.5, 1) * (1.2 - i / 6);
    lay(blows, 0.01 + 0.03 * i * dice.around(1, 0.3), new Float32Array([force]));
  }
  for (let i = 0; i < 30; i++) {
    lay(blows, 0.5 * size + 0.9 * dice.next() ** 1.3, new Float32Array([0.13 * dice.next()]));
  }
  const stages: Stage[] = [
    { time: 0.04, loud: 0.7, tone: hill(130 * size, 0.8), depth: 3 },
    { time: 0.3, loud: 1, tone: slopes(450 * size, 3, 5.2), depth: 2.5 },
    { time: 0.35, loud: 0.5, tone: slopes(1500 * size, 5, 6), depth: 2.5 },
    { time: 0.3, loud: 0.2, tone: hill(7500, 0.9), depth: 3 },
  ];
  const blow = noise(blows.length, slopes(380 * size, 3, 4), dice);
  const all = mix(
    [1, even(breakers(blows, 0.012, stages, dice))],
    [0.7, even(shape(blow, strike(0.05, 0.17)))],
  );
  return [shape(all, through([0, 1], [0.5 * time, 1], [time, 0]))];
}

/** A fish thrashes: beats of its tail throw the water about. */
export function fishSplash(dice: Chance, slice: number): Float32Array[] {
  const time = [1.3, 1.1, 1.5, 1.2, 1.4][slice];
  const beats: Curve[] = [strike(0.1, 0.5)].map(after => t => 0.22 * after(t));
  let at = 0;
  for (let i = 0; i < 3 + (slice % 3); i++) {
    const force = dice.between(0.5, 1);
    const beat = strike(0.04, 0.17, at);
    beats.push(t => force * beat(t));
    at += dice.between(0.09, 0.22);
  }
  const thrash = (t: number) => Math.max(...beats.map(beat => beat(t)));
  const slaps = shape(noise(Math.round(time * RATE), slopes(500, 4, 5), dice), t => thrash(t) ** 3);
  const water = stream(time, thrash, dice, { tone: 1100, fall: 5, drops: 1100, large: 8, air: 1.2 });
  return [mix([1, water], [0.05, even(slaps)])];
}

/** A bobber lands: a tick, one clear bubble that rises in pitch, a few drops. */
export function plop(dice: Chance): Float32Array[] {
  const out = silence(0.6);
  lay(out, 0, shape(noise(2400, slopes(900, 6, 5), dice), strike(0.001, 0.006)), 0.35);
  lay(out, 0.028, bubble(dice.around(5.5, 0.12), 0.3));
  lay(out, dice.between(0.065, 0.09), bubble(dice.around(3.4, 0.15), 0.3), 0.5);
  for (let i = 0; i < 7; i++) {
    lay(out, dice.between(0.1, 0.4), bubble(dice.octaves(0.8, 2.4), 0.3), 0.2 * dice.next());
  }
  return [out];
}

/** A wave knocks on the planks: a wet slap, the hull's hollow answer, water falls off. */
export function hullSlap(dice: Chance, slice: number): Float32Array[] {
  const time = [0.7, 0.8, 0.6, 0.75, 0.9][slice];
  const length = Math.round(time * RATE);
  const slap = shape(
    boil(length, slopes(420, 4, 5), dice, { depth: 3, low: 10, high: 60 }),
    strike(0.006, 0.05),
  );
  const chest = shape(noise(length, slopes(dice.around(115, 0.25), 9, 12), dice), strike(0.012, 0.07));
  const water = stream(time, strike(0.07, 0.2), dice, { tone: 900, fall: 5, drops: 500, large: 9 });
  return [mix([1, even(slap)], [0.75, even(chest)], [0.6, water])];
}
