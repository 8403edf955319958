/*
 * Renders a swimmer's strokes and the head going under and coming up, each as noise and bubbles
 * shaped by curves over time. Timings drawn before bothEars are shared by its two takes, while
 * what is drawn inside the callback differs from ear to ear. So both ears follow one movement but
 * hear different water, and moving a draw across that border changes how wide the sound is.
 */
import { bubble, bubbles } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { strike, through } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { boil, noise, slopes } from '../kit/noise.ts';
import { even, lay, mix, RATE, shape } from '../kit/samples.ts';
import { bothEars, stream } from './stream.ts';

/** An arm reaches in, pulls through, and comes out dripping. */
export function swim(dice: Chance, slice: number): Float32Array[] {
  const time = [1.5, 1.35, 1.6, 1.4][slice];
  const pull = dice.between(0.16, 0.26);
  const leaves = dice.between(0.6, 0.72);
  const entry = strike(0.09, 0.22);
  // The knots stay in rising order for every draw: pull + 0.1 is at most 0.36 and leaves at least
  // 0.6. The haul fades out over the 0.12 seconds in which the exit sets in.
  const haul = through([0.08, 0], [pull + 0.1, 0.55], [leaves, 0.2], [leaves + 0.12, 0]);
  const exit = strike(0.07, 0.16, leaves);
  return bothEars(() => {
    const reach = stream(time, entry, dice, { tone: 1250, fall: 5, drops: 900, large: 11, air: 1.3 });
    const sweep = stream(time, haul, dice, { tone: 800, drops: 260, large: 13, air: 0.8 });
    const drip = stream(time, exit, dice, {
      tone: 1900,
      fall: 5,
      depth: 5,
      drops: 420,
      small: 0.6,
      large: 6,
      air: 1.5,
    });
    const gulp = bubble(dice.between(9, 14), 0.25, 2);
    // The streams come back at equal mean power, so these weights alone set their balance.
    const out = mix([1, reach], [0.75, sweep], [0.7, drip]);
    lay(out, dice.between(0.05, 0.1), gulp, 0.6);
    return out;
  });
}

/** Under water an arm pushes a dull swirl along and drags a veil of bubbles. */
export function swimUnder(dice: Chance, slice: number): Float32Array[] {
  const time = [1.3, 1.1, 1.45, 1.2][slice];
  const length = Math.round(time * RATE);
  const top = dice.between(0.25, 0.35);
  const push = through([0, 0], [top, 1], [0.6 * time, 0.35], [time, 0]);
  // The bubbles start and peak a tenth of a second after the push, so they trail behind the arm.
  const veil = through([0.1, 0], [top + 0.1, 1], [time, 0]);
  return bothEars(() => {
    const raw = boil(length, slopes(260, 5, 4), dice, { depth: 3, low: 2, high: 12 });
    // The cut-off moves with the push, from 300 hertz at rest to 1400 at its height, so the swirl
    // is brightest when it is loudest.
    const swirl = shape(
      filter(raw, 'low', t => 300 + 1100 * push(t), 0.7),
      push,
    );
    const air = bubbles(length, dice, {
      rate: t => 900 * veil(t) + 3,
      small: 0.9,
      large: 11,
      rarer: 2.6,
      rise: 0.4,
      damping: 2.5,
    });
    return mix([1, even(swirl)], [0.55, even(shape(air, veil))]);
  });
}

/** The head goes under: the hole behind it closes with a gulp, a rush dulls over the ears, a few bubbles climb past. */
export function submerge(dice: Chance, slice: number): Float32Array[] {
  const time = [1.5, 1.3][slice];
  const length = Math.round(time * RATE);
  const close = through([0, 0.15], [0.12, 1], [0.27, 0.25], [0.85 * time, 0]);
  const climb = strike(0.35, 0.34, 0.06);
  // Drawn once, outside the takes, so that both ears hear the same gulps at the same moments.
  const gulps = Array.from({ length: 4 }, () => ({
    at: dice.between(0.03, 0.16),
    sound: bubble(8 * dice.octaves(0.5, 1.1), 0.4, 2),
    loud: 0.5 * dice.between(0.4, 1),
  }));
  return bothEars(() => {
    const raw = boil(length, slopes(700, 4, 3), dice, { depth: 1.5, low: 4, high: 20 });
    // The cut-off drops from 7700 to 540 hertz within 0.45 seconds, which is what makes the rush
    // sound muffled as the water closes.
    const dulling = through([0, 7700], [0.12, 2300], [0.45, 540], [time, 380]);
    const rush = shape(filter(raw, 'low', dulling, 0.8), close);
    const blow = shape(noise(length, slopes(470, 4, 5), dice), strike(0.047, 0.11));
    const air = bubbles(length, dice, {
      rate: t => 260 * climb(t),
      small: 1.3,
      large: 14,
      rarer: 2,
      rise: 0.4,
    });
    // The bubble rate already follows the climb, so the level takes only its square root: at a
    // climb of 0.25 the rate is a quarter but the level still half.
    const out = mix([1.4, even(rush)], [0.8, even(blow)], [0.8, even(shape(air, t => climb(t) ** 0.5))]);
    for (const { at, sound, loud } of gulps) lay(out, at, sound, loud);
    return shape(out, through([0, 1], [0.75 * time, 1], [time, 0]));
  });
}

/** The head comes up: water sheets off, thins to strings, and drips. */
export function emerge(dice: Chance): Float32Array[] {
  const time = 2.6;
  const length = Math.round(time * RATE);
  const sheet = through([0, 0.3], [0.09, 1], [0.5, 0.4], [1.2, 0.06], [time, 0]);
  return bothEars(() => {
    const out = stream(time, sheet, dice, { tone: 1000, fall: 5, depth: 4, drops: 700, large: 9 });
    const slap = shape(noise(length, slopes(420, 4, 5), dice), strike(0.02, 0.05));
    lay(out, 0, even(slap), 0.2);
    // The gaps widen as time goes on: 0.033 to 0.132 seconds at t = 0.5, but 0.09 to 0.36 at t =
    // 2.4. The loop stops 0.15 seconds before the end to leave the last drip room.
    for (let t = 0.5; t < time - 0.15; t += dice.between(0.03, 0.12) * (0.6 + t)) {
      lay(out, t, bubble(dice.octaves(1, 3.6), 0.25), dice.between(0.15, 0.8) * Math.exp(-0.5 * t));
    }
    return out;
  });
}
