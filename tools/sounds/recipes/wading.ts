/*
 * Builds one step through water from a flow curve with two bursts, the leg going in and coming
 * out. That curve drives the main stream; a thinner, brighter one follows for the falling water,
 * and a slap and gulps mark the entry.
 */
import { bubble } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { strike } from '../kit/curves.ts';
import { noise, slopes } from '../kit/noise.ts';
import { even, lay, mix, RATE, shape } from '../kit/samples.ts';
import { stream } from './stream.ts';

/** A leg goes in with a slap and a gulp, pushes the water along, and comes out with what falls off it. */
export function stepWater(dice: Chance): Float32Array[] {
  const time = 1.05;
  const up = dice.around(0.32, 0.15);
  const lift = dice.around(0.6, 0.3);
  const enter = strike(0.032, 0.12);
  const leave = strike(0.09, 0.14, up);
  // The weak third term decays slowly, so the water keeps moving between the two bursts.
  const flow = (t: number) => enter(t) + lift * leave(t) + 0.12 * strike(0.1, 0.3)(t);
  const water = stream(time, flow, dice, {
    tone: 1700,
    depth: 4,
    drops: 900,
    small: 0.35,
    large: 13,
    air: 1.2,
  });
  const falling = stream(time, strike(0.08, 0.18, up + 0.12), dice, {
    tone: 2800,
    fall: 5,
    depth: 6,
    drops: 330,
    small: 0.7,
    large: 4.5,
    air: 1.8,
  });
  const slap = shape(noise(Math.round(time * RATE), slopes(340, 4, 5), dice), strike(0.006, 0.02));
  const out = mix([1, water], [0.35, falling], [1.2, even(slap)]);
  // The gulps fall in the first 0.17 seconds, with radii from 7.65 to 20.4, as 17 is scaled by
  // 0.45 to 1.2.
  for (let i = 0; i < 9; i++) {
    lay(out, dice.between(0.04, 0.17), bubble(17 * dice.octaves(0.45, 1.2), 0.3, 2), dice.between(0.2, 0.9));
  }
  return [out];
}
