/*
 * Builds a material that colours a spot in layers: sun fading, then scuffs and scratches, dirt and
 * salt, each blended over the result before it. The options are bound once, and the returned
 * function writes its result into the finish it is given. The layers share noise patterns, so
 * fading, grime and relief vary together.
 */
import { clamp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, type Colour, colour } from '../../picture/colour.ts';
import type { Material, Spot } from '../Material.ts';
import { layers } from '../noise.ts';
import { scratches } from './scratches.ts';

export interface PlasticOptions {
  tone: Colour;
  /** What the sun made of it. */
  faded: Colour;
  /** Moulded into it, in metres: a parting line, grips, letters. */
  moulded?: (spot: Spot) => number;
}

const DIRT = colour('3f3527');
const WHITE: Colour = [1, 1, 1];
const SALT = colour('c8c0b0');

/** Blown or cast plastic: pale and dull from the sun, scuffed where it stands out, oily dirt in its hollows. */
export function plastic({ tone, faded, moulded = () => 0 }: PlasticOptions): Material {
  const scuffed = blend(faded, WHITE, 0.14);
  return (spot, finish) => {
    const { x, y, z, seed } = spot;
    const shift = 20 * seed;
    const patch = layers(3, 7 * x + shift, 7 * y, 7 * z);
    const middle = layers(3, 40 * x, 40 * y + shift, 40 * z);
    const fine = layers(2, 230 * x, 230 * y, 230 * z + shift);
    // Sampled once because it serves twice: as relief, and as wear, since marks rising from 0.2 to
    // 0.9 mm count as more and more exposed.
    const height = moulded(spot);
    const exposed = Math.max(
      smoothstep(0.005, 0.0008, spot.edge),
      smoothstep(15, 90, spot.bend),
      smoothstep(0.0002, 0.0009, height),
    );

    const sun = clamp(0.35 + 0.4 * spot.ny + 0.45 * patch, 0, 1) * smoothstep(0.35, 0.95, spot.open);
    let ground = blend(tone, faded, sun);

    const scratch = scratches(spot, 0.16);
    // Full exposure with neutral noise gives 0.8, about 0.74 after the smoothstep; without
    // exposure 0.15 stays below the threshold.
    const scuff = smoothstep(0.5, 0.95, 0.65 * exposed + 0.4 * middle + 0.3 * fine + 0.15);
    ground = blend(ground, scuffed, 0.4 * scuff + 0.6 * scratch);

    const streak = smoothstep(0.2, 0.8, layers(2, 38 * x + shift, 4 * y, 38 * z)) * (1 - Math.abs(spot.ny));
    const splash = smoothstep(0.07, 0.0, y + 0.03 * middle);
    const dirt = clamp(
      0.9 * spot.crevice + 0.3 * streak + 0.4 * splash + 0.3 * smoothstep(0.25, 0.7, patch),
      0,
      0.75,
    );
    // Dirt is capped at 0.75, so it covers at most 0.8 * 0.75 = 0.6, and 0.24 where fully scuffed.
    ground = blend(ground, DIRT, 0.8 * dirt * (1 - 0.6 * scuff));
    const salt = smoothstep(0.1, 0.9, middle + 0.6 * fine - 0.5 * patch) * smoothstep(0.2, 0.9, spot.ny);
    const [r, g, b] = blend(ground, SALT, 0.3 * salt);
    finish.r = r;
    finish.g = g;
    finish.b = b;
    finish.roughness = clamp(
      0.4 + 0.2 * sun + 0.18 * scuff + 0.15 * scratch + 0.25 * dirt + 0.1 * salt,
      0.3,
      0.95,
    );
    finish.metalness = 0;
    finish.height = height + 0.00005 * fine - 0.00012 * scratch + 0.0002 * middle;
  };
}
