import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, type Colour, colour } from '../../picture/colour.ts';
import type { Material, Spot } from '../Material.ts';
import { layers, noise } from '../noise.ts';

/** The nearest seam: how far it is, and how far along it this place lies, in metres. */
export type Seam = (spot: Spot) => readonly [distance: number, along: number];

export interface ClothOptions {
  dye: Colour;
  /** What the sun made of it. */
  faded: Colour;
  thread: Colour;
  seam?: Seam;
  /** Sweat, water or oil that dried in it: 0 to 1, with a pale rim where it ends. */
  soaked?: (spot: Spot) => number;
  /** How deep the cloth puckers beside its seams, in metres. */
  pucker?: number;
  /** From one stitch to the next, in metres. */
  stitch?: number;
  /** How coarse the weave is, in metres. */
  weave?: number;
  roughness?: number;
}

const DIRT = colour('4a3f30');
const SALT = colour('d6cfbd');

/** Sewn cloth that has been out in all weathers. */
export function cloth({
  dye,
  faded,
  thread,
  seam = () => [1, 0],
  soaked = () => 0,
  stitch: step = 0.007,
  pucker = 0.0004,
  weave = 0.0016,
  roughness = 0.88,
}: ClothOptions): Material {
  return (spot, finish) => {
    const { x, y, z, seed } = spot;
    const shift = 20 * seed;
    const patch = layers(3, 9 * x + shift, 9 * y, 9 * z);
    const middle = layers(3, 42 * x, 42 * y + shift, 42 * z);
    const fine = noise(x / weave, y / weave, z / weave + shift);
    const [distance, along] = seam(spot);

    // Folds and hems keep pale where they rub, dark where nothing gets at them.
    const ridge = smoothstep(12, 90, spot.bend + 25 * middle);
    const hollow = smoothstep(-8, -70, spot.bend + 15 * middle);
    const sun =
      clamp(0.4 + 0.35 * spot.ny + 0.5 * patch + 0.18 * middle, 0, 1) * smoothstep(0.3, 0.9, spot.open);
    let ground = blend(dye, faded, clamp(sun + 0.5 * ridge - 0.25 * hollow, 0, 1));
    const wet = soaked(spot) + 0.12 * middle;
    const stain = smoothstep(0.45, 0.55, wet);
    const tide = smoothstep(0.06, 0.0, Math.abs(wet - 0.47));
    ground = blend(ground, DIRT, 0.35 * stain);
    ground = blend(ground, SALT, 0.4 * tide * (0.6 + middle));

    // The thread pulls the cloth in on either side.
    const drawn = noise(85 * along, 14 * distance, shift) * Math.exp(-distance / 0.018);
    const crumpled = Math.abs(noise(17 * x + 0.6 * patch, 23 * y, 17 * z + shift)) + 0.5 * Math.abs(middle);
    const groove = smoothstep(0.0045, 0.0008, distance);
    const stitch =
      smoothstep(0.0013, 0.0006, distance) *
      smoothstep(0.1, 0.3, Math.abs(Math.sin((Math.PI * along) / step)));
    ground = blend(ground, DIRT, 0.28 * groove * (1 - stitch));
    ground = blend(ground, thread, 0.6 * stitch);

    const dirt = clamp(
      0.7 * spot.crevice + 0.35 * smoothstep(0.2, 0.75, patch - 0.4 * spot.ny + 0.3 * middle) + 0.3 * hollow,
      0,
      0.7,
    );
    const shade = lerp(1, 0.9 + 0.2 * fine, 0.8);
    const [r, g, b] = blend(ground, DIRT, 0.7 * dirt);
    finish.r = r * shade;
    finish.g = g * shade;
    finish.b = b * shade;
    finish.roughness = clamp(roughness + 0.08 * middle + 0.1 * dirt, 0.4, 1);
    finish.metalness = 0;
    finish.height =
      0.00022 * fine +
      pucker * (drawn + 0.8 * crumpled) +
      0.0003 * middle -
      0.0009 * groove +
      0.0005 * stitch;
  };
}
