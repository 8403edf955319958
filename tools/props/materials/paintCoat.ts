import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import type { Colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { layers } from '../noise.ts';

export interface PaintOptions {
  roughness?: number;
  /** How much has chipped off, 0 to 1: edges first. */
  chipped?: number;
  /** How far the sun has bleached it, 0 to 1. */
  faded?: number;
  /** Metres. */
  thickness?: number;
}

/** A coat of paint over another material, which shows where it has chipped off. */
export function paintCoat(
  colour: Colour,
  under: Material,
  { roughness = 0.5, chipped = 0.3, faded = 0.3, thickness = 0.00025 }: PaintOptions = {},
): Material {
  return (spot, finish) => {
    under(spot, finish);
    const { x, y, z, seed } = spot;
    const shift = 30 * seed;
    const broad = layers(3, 14 * x + shift, 14 * y, 14 * z);
    const fine = layers(3, 95 * x + 0.8 * broad, 95 * y + shift, 95 * z);
    const knocked = 1 - smoothstep(0, 0.009, spot.edge);
    const loss =
      chipped * (0.55 + 0.75 * knocked * smoothstep(0.25, 0.7, spot.open)) + 0.3 * broad + 0.35 * fine;
    const coat = 1 - smoothstep(0.56, 0.62, loss);
    // Where it is about to go it has lifted, and is paler.
    const rim = smoothstep(0.44, 0.56, loss) * coat;
    const bleach = clamp(faded * (0.55 + 0.6 * spot.ny + 0.5 * broad), 0, 1);
    const grey = 0.3 * colour[0] + 0.55 * colour[1] + 0.15 * colour[2] + 0.08;
    const shade = 1 + 0.1 * fine + 0.1 * broad + 0.12 * rim;
    const [r, g, b] = colour.map(value => lerp(value, grey, 0.45 * bleach) * shade);
    finish.r = lerp(finish.r, r, coat);
    finish.g = lerp(finish.g, g, coat);
    finish.b = lerp(finish.b, b, coat);
    finish.roughness = lerp(finish.roughness, clamp(roughness + 0.2 * bleach + 0.08 * fine, 0.1, 1), coat);
    finish.metalness *= 1 - coat;
    finish.height = finish.height * (1 - 0.6 * coat) + thickness * coat * (1 + 0.6 * rim);
  };
}
