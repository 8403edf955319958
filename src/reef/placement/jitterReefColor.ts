import { Color, type HSL } from 'three';
import type { Random } from '../organisms/kit/random.ts';

const color = new Color();
/** The palettes' few colours, taken apart once. */
const parts = new Map<number, HSL>();

/** A 24-bit sRGB colour, a little different each time; `warm` shifts it towards red. */
export function jitterReefColor(hex: number, rng: Random, warm = 0): number {
  const { h, s, l } = partsOf(hex);
  color.setHSL(h + (rng() - 0.5) * 0.04, s + (rng() - 0.5) * 0.1, l + (rng() - 0.5) * 0.1);
  color.r *= 1 + 0.35 * warm;
  color.g *= 1 - 0.08 * warm;
  color.b *= 1 - 0.2 * warm;
  return color.getHex();
}

function partsOf(hex: number): HSL {
  let hsl = parts.get(hex);
  if (!hsl) {
    hsl = color.setHex(hex).getHSL({ h: 0, s: 0, l: 0 });
    parts.set(hex, hsl);
  }
  return hsl;
}
