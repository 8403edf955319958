/*
 * Mixes and scales linear colours channel by channel, returning new arrays; `shade` doesn't clamp,
 * so factors above 1 can pass 1.
 */
import { lerp } from '../../src/math/numbers.ts';

/** Linear red, green and blue. */
export type Colour = readonly [r: number, g: number, b: number];

export function blend(a: Colour, b: Colour, t: number): Colour {
  return [lerp(a[0], b[0], t), lerp(a[1], b[1], t), lerp(a[2], b[2], t)];
}

export function shade(colour: Colour, factor: number): Colour {
  return [colour[0] * factor, colour[1] * factor, colour[2] * factor];
}
