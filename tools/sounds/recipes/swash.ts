import { bubbles } from '../kit/bubbles.ts';
import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { boil, hill, slopes } from '../kit/noise.ts';
import { even, mix, RATE, shape } from '../kit/samples.ts';

/** A sheet of foam runs up the sand: a hissing front, water behind it, and it slows to a fizz. */
export function surfWash(dice: Chance, slice: number): Float32Array[] {
  const time = [3.1, 2.6, 3.4, 2.2, 2.9, 3.6][slice];
  const length = Math.round(time * RATE);
  const top = time * dice.between(0.2, 0.32);
  const run = through([0, 0], [0.4 * top, 0.45], [top, 1], [0.6 * time, 0.5], [time, 0]);
  const tone = dice.octaves(0.8, 1.25);
  const water = shape(boil(length, slopes(520 * tone, 4, 5), dice, { depth: 3, low: 1, high: 9 }), run);
  const foam = shape(boil(length, slopes(2300 * tone, 5, 5), dice, { depth: 3, low: 2, high: 14 }), t =>
    run(0.92 * t),
  );
  const sand = shape(
    boil(length, hill(7000, 0.8), dice, { depth: 4, low: 4, high: 40 }),
    t => run(0.8 * t) ** 0.8,
  );
  const fizz = bubbles(length, dice, { rate: t => 1600 * run(0.75 * t) + 20, small: 0.25, large: 5 });
  // The hiss outlives the water, and dies away just as softly.
  const end = through([0.6 * time, 1], [time, 0]);
  return [shape(mix([1, even(water)], [0.75, even(foam)], [0.22, even(sand)], [0.4, even(fizz)]), end)];
}

/** It drains back: a thin sheet hisses over the grains, drags some along and sinks in with small gulps. */
export function surfBackwash(dice: Chance, slice: number): Float32Array[] {
  const time = [3.4, 2.9, 3.8, 3.1, 4, 2.6][slice];
  const length = Math.round(time * RATE);
  const top = time * dice.between(0.35, 0.5);
  const run = through([0, 0], [top, 1], [0.75 * time, 0.5], [time, 0]);
  const tone = dice.octaves(0.85, 1.2);
  const sheet = shape(boil(length, slopes(800 * tone, 4, 4.5), dice, { depth: 3, low: 1, high: 12 }), run);
  const grains = shape(boil(length, hill(5200 * tone, 0.7), dice, { depth: 6, low: 12, high: 90 }), run);
  const gulps = bubbles(length, dice, {
    rate: t => 260 * run(0.85 * t) + 8,
    small: 0.5,
    large: 8,
    rarer: 2.4,
    rise: 0.4,
    damping: 1.5,
  });
  return [mix([1, even(sheet)], [0.35, even(grains)], [0.28, even(gulps)])];
}
