import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import { type Colour, colour } from '../picture/colour.ts';
import { layers, noise } from '../props/noise.ts';
import type { Canvas } from './Canvas.ts';

const DARK = colour('34383d');
/** A brown film that grows on her where the water leaves it. */
const ALGAE = colour('3a3832');
const PALE = colour('c4c6c0');

/** Mixes a colour into a texel. */
export function tint({ colour }: Canvas, texel: number, paint: Colour, strength: number) {
  for (let c = 0; c < 3; c++) colour[3 * texel + c] += (paint[c] - colour[3 * texel + c]) * strength;
}

/** Brightens or darkens a texel. */
export function dim({ colour }: Canvas, texel: number, factor: number) {
  for (let c = 0; c < 3; c++) colour[3 * texel + c] *= factor;
}

/**
 * Her bare skin: dark grey with clouds in it, and white where `white` is well above a half. Between them the border
 * frays into flecks. `white` is asked for each texel.
 */
export function paintHide(canvas: Canvas, white: (texel: number, along: number, around: number) => number) {
  const { places, colour, roughness, relief } = canvas;
  canvas.each((texel, along, around) => {
    const x = places[3 * texel];
    const y = places[3 * texel + 1];
    const z = places[3 * texel + 2];
    const clouds = layers(3, 0.8 * x, 0.8 * y, 0.8 * z);
    const blots = layers(3, 4 * x, 4 * y, 2.6 * z + 40);
    const grain = noise(23 * x, 23 * y, 17 * z);
    const amount = white(texel, along, around) + 0.3 * clouds + 0.24 * blots + 0.05 * grain;
    const pale = smoothstep(0.46, 0.58, amount);
    const flecks = smoothstep(0.3, 0.75, layers(2, 11 * x + 9, 11 * y, 8 * z) + 0.3 * clouds);
    const darkTone = clamp(1 + 0.3 * clouds + 0.3 * blots + 0.14 * grain + 0.25 * flecks, 0.4, 2);
    const paleTone = 1 + 0.1 * blots + 0.06 * grain - 0.3 * flecks;
    const film = smoothstep(-0.1, 0.5, blots - clouds);
    for (let c = 0; c < 3; c++) {
      const dark = lerp(DARK[c], ALGAE[c], 0.6 * film);
      colour[3 * texel + c] = dark * darkTone * (1 - pale) + PALE[c] * paleTone * pale;
    }
    roughness[texel] = 0.55 + 0.05 * clouds + 0.05 * pale;
    relief[texel] = 0.003 * clouds + 0.001 * blots;
  });
}
