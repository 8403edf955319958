/*
 * Returns a material that reads the finish already there and mixes dirt into its colour, roughness
 * and metalness, so a base material has to run first.
 */
import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { type Colour, colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { layers } from '../noise.ts';

/** Dirt in the corners, and splashed up from the ground that the prop stands on. */
export function dirt({
  amount = 0.6,
  tone = colour('3b3026'),
  splash = 0.1,
}: {
  amount?: number;
  tone?: Colour;
  /** How high it gets, in metres. */
  splash?: number;
} = {}): Material {
  return ({ x, y, z, crevice }, finish) => {
    const patch = layers(3, 19 * x, 19 * y, 19 * z);
    const speck = layers(3, 120 * x, 120 * y, 120 * z);
    const corner = smoothstep(0.12, 0.7, crevice + 0.25 * patch + 0.1 * speck);
    // With splash 0.1 and no noise this falls from 1 at y = 0 to 0 at y = 0.1; a splash of 0 turns
    // it off.
    const low = splash > 0 ? 1 - smoothstep(0, splash, y + 0.4 * splash * patch + 0.25 * splash * speck) : 0;
    const share = clamp(amount * (0.75 * corner + 0.5 * low), 0, 0.85);
    // Brighter ground gets brighter dirt: red at 0.2 takes the tone unchanged, at 0.7 twice the
    // tone.
    finish.r = lerp(finish.r, tone[0] * (0.6 + 2 * finish.r), share);
    finish.g = lerp(finish.g, tone[1] * (0.6 + 2 * finish.g), share);
    finish.b = lerp(finish.b, tone[2] * (0.6 + 2 * finish.b), share);
    finish.roughness = lerp(finish.roughness, 0.92, share);
    finish.metalness *= 1 - share;
  };
}
