import { Color } from 'three';
import type { Random } from '../organisms/kit/random.ts';

const color = new Color();

/** A 24-bit sRGB colour, a little different each time; `warm` shifts it towards red. */
export function jitterReefColor(hex: number, rng: Random, warm = 0): number {
  color.setHex(hex).offsetHSL((rng() - 0.5) * 0.04, (rng() - 0.5) * 0.1, (rng() - 0.5) * 0.1);
  color.r *= 1 + 0.35 * warm;
  color.g *= 1 - 0.08 * warm;
  color.b *= 1 - 0.2 * warm;
  return color.getHex();
}
