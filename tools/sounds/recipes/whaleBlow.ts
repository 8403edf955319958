import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { filter } from '../kit/filter.ts';
import { boil, hill, slopes } from '../kit/noise.ts';
import { room } from '../kit/room.ts';
import { even, mix, RATE, shape } from '../kit/samples.ts';

/** Breath bursts out wide and wet, then air is drawn in with a hollow sigh. */
export function whaleBlow(dice: Chance, slice: number): Float32Array[] {
  const out = [0.75, 0.9, 0.65][slice];
  const time = out + 1.15;
  const length = Math.round(time * RATE);
  const tone = dice.around(1, 0.1);
  const force = through([0, 0], [0.08, 1], [0.7 * out, 0.9], [out, 0.25], [out + 0.4, 0]);
  const air = boil(length, slopes(800, 2, 3), dice, { depth: 1.5, low: 3, high: 30 });
  const burst = filter(air, 'band', t => tone * (900 + 1800 * force(t)), 1.2);
  const chest = filter(air, 'band', 260 * tone, 3);
  const spray = boil(length, hill(5500, 0.8), dice, { depth: 4, low: 8, high: 60 });
  const sigh = filter(air, 'band', through([out + 0.35, 480 * tone], [time, 900 * tone]), 6);
  const drawn = through([out + 0.32, 0], [out + 0.6, 1], [time - 0.25, 0.7], [time, 0]);
  const breath = mix(
    [1, even(shape(burst, force))],
    [0.45, even(shape(chest, force))],
    [0.5, even(shape(spray, t => force(0.85 * t)))],
    [0.6, even(shape(sigh, drawn))],
  );
  return [room(breath, dice, { decay: 0.2, share: 0.2, bright: 1500 })];
}
