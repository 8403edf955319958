import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { boil, slopes } from '../kit/noise.ts';
import { even, mix, RATE, shape } from '../kit/samples.ts';

/** Tones of the airways, and how strong they are. Without them the breath would be a far shot. */
const AIRWAYS = [
  [460, 0.4],
  [1380, 0.85],
  [3500, 0.6],
] as const;

/**
 * Air rushes out, wide open within a quarter of a second, brighter the faster it goes, and rattles the water in the
 * blowhole. Then a narrower breath is drawn in, rising in pitch until the hole shuts.
 */
export function whaleBlow(dice: Chance, slice: number): Float32Array[] {
  const time = [1.9, 2.05, 1.8][slice];
  const length = Math.round(time * RATE);
  const out = dice.around(0.92, 0.08);
  const size = dice.around(1, 0.1);
  const flow = through([0, 0], [0.24, 1], [0.42 * out, 0.6], [out, 0.28], [out + 0.19, 0]);
  const air = boil(length, slopes(550 * size, 4.6, 3.5), dice, { depth: 1.2, low: 3, high: 58 });
  const rush = filter(air, 'low', t => size * (600 + 2600 * flow(t) ** 1.5), 0.7);
  const airways = AIRWAYS.map(
    ([tone, loud]) => [loud, even(shape(filter(air, 'band', tone * size, 8), flow))] as const,
  );

  const shut = time - 0.03;
  const drawn = through([out + 0.13, 0], [out + 0.38, 1], [time - 0.25, 0.8], [shut, 0]);
  const breath = boil(length, slopes(830, 4, 4), dice, { depth: 1.2, low: 3, high: 20 });
  const pitch = through([out + 0.13, 830 * size], [time, 1340 * size]);
  const sip = shape(filter(breath, 'band', pitch, 4.4), drawn);
  return [mix([1, even(shape(rush, flow))], ...airways, [0.35, even(sip)])];
}
