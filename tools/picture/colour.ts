/*
 * Converts between sRGB, in which colours are picked and stored, and linear light, in which they
 * are mixed. `colour` decodes its digits at once, so `blend` and `shade` need no conversion;
 * `toSrgb` comes last.
 */
import { lerp } from '../../src/math/numbers.ts';

/** Linear red, green and blue. */
export type Colour = readonly [r: number, g: number, b: number];

/** From six hexadecimal digits, as painters pick them. */
export function colour(hex: string): Colour {
  // The digits 80 are 128 / 255 = 0.502, which becomes about 0.216.
  const [r, g, b] = [0, 2, 4].map(i => toLinear(Number.parseInt(hex.slice(i, i + 2), 16) / 255));
  return [r, g, b];
}

export function blend(a: Colour, b: Colour, t: number): Colour {
  return [lerp(a[0], b[0], t), lerp(a[1], b[1], t), lerp(a[2], b[2], t)];
}

export function shade(colour: Colour, factor: number): Colour {
  return [colour[0] * factor, colour[1] * factor, colour[2] * factor];
}

export function toSrgb(linear: number): number {
  return linear < 0.0031308 ? 12.92 * linear : 1.055 * linear ** (1 / 2.4) - 0.055;
}

export function toLinear(srgb: number): number {
  return srgb < 0.04045 ? srgb / 12.92 : ((srgb + 0.055) / 1.055) ** 2.4;
}
