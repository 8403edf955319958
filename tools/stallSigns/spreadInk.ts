import { fillGaps } from '../picture/fillGaps.ts';

/** Below it the cover is too thin to tell the ink's colour. */
const FAINT = 16;

/** Gives the bare texels of an RGBA picture the colour of the ink nearby, and leaves their alpha. */
export function spreadInk(texels: Uint8Array, width: number): Uint8Array {
  const cover = texels.filter((_, i) => i % 4 === 3).map(alpha => (alpha < FAINT ? 0 : alpha));
  const colours = Float32Array.from(texels.filter((_, i) => i % 4 < 3));
  fillGaps(colours, cover, width);
  return texels.map((value, i) => (i % 4 < 3 ? Math.round(colours[3 * Math.floor(i / 4) + (i % 4)]) : value));
}
