import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, type Colour, colour } from '../../picture/colour.ts';
import type { Material, Spot } from '../Material.ts';
import { layers, noise } from '../noise.ts';
import { scratches } from './scratches.ts';

export interface PaintedSteelOptions {
  paint: Colour;
  /** What the sun made of it. */
  faded: Colour;
  /** How much of the paint is lost, 0 to 1. */
  worn?: number;
  /** Painted over it with a stencil: 0 to 1 at a spot. */
  stencil?: (x: number, y: number, z: number) => number;
  /** Seams and stamped marks, in metres. */
  pressed?: (spot: Spot) => number;
}

const RUST = colour('5c301b');
const OLD_RUST = colour('33211a');
const ORANGE = colour('87471f');
const BARE = colour('8d8a86');
const PRIMER = colour('8f8877');
const DUST = colour('857a67');
const WHITE = colour('c9c3ae');

/** Sheet steel under paint: knocked bare where it sticks out, pitted elsewhere, with runs of rust below. */
export function paintedSteel({
  paint,
  faded,
  worn = 0.5,
  stencil = () => 0,
  pressed = () => 0,
}: PaintedSteelOptions): Material {
  return (spot, finish) => {
    const { x, y, z, seed } = spot;
    const shift = 20 * seed;
    const broad = layers(2, 9 * x + shift, 9 * y, 9 * z);
    const middle = layers(3, 38 * x, 38 * y + shift, 38 * z);
    const fine = layers(2, 190 * x, 190 * y, 190 * z + shift);
    const upright = 1 - Math.abs(spot.ny);

    // Chalky where sun and rain reach it, in streaks on its walls.
    const streak = layers(2, 55 * x + shift, 6 * y, 55 * z);
    const sun =
      clamp(0.3 + 0.4 * spot.ny + 0.2 * broad + 0.1 * middle + 0.2 * upright * streak + 0.14 * fine, 0, 1) *
      smoothstep(0.3, 0.9, spot.open);
    let ground = blend(paint, faded, sun);
    const letters = stencil(x, y, z);
    ground = blend(ground, WHITE, 0.75 * letters * smoothstep(0.5, 0.1, middle + 0.4 * fine));

    // What sticks out gets knocked, most of it where the thing has had a hard life.
    const exposed =
      Math.max(smoothstep(0.005, 0.0004, spot.edge), 0.8 * smoothstep(25, 130, spot.bend)) *
      smoothstep(0.25, 0.7, spot.open);
    const knocked = exposed * (0.5 + 0.95 * broad) + 0.42 * middle + 0.22 * fine + 0.42 * worn;
    const chip = smoothstep(0.78, 0.81, knocked);
    const rim = smoothstep(0.74, 0.78, knocked) * smoothstep(0.87, 0.82, knocked);
    const stain = smoothstep(0.42, 0.8, knocked);

    // Pits rust through the paint, and every rain draws a line below them.
    const sway = 0.0025 * noise(20 * x, 24 * y, 20 * z + shift);
    let drip = 0;
    for (let i = 0; i < DROPS; i++) {
      const fall = (i + 0.3 * fine) * 0.0065;
      const pit = pitted(x + sway, y + fall, z + sway, shift, worn);
      drip = Math.max(drip, pit * (1 - i / DROPS));
    }
    const pit = pitted(x, y, z, shift, worn);
    const run = upright * drip * (0.7 + 0.5 * fine);
    const scratch = scratches(spot, 0.05 + 0.13 * worn);

    ground = blend(ground, ORANGE, clamp(0.28 * stain + 0.6 * run, 0, 0.65));
    ground = blend(ground, PRIMER, 0.5 * scratch * (1 - chip));
    const rust = blend(
      blend(RUST, ORANGE, clamp(0.4 + 0.7 * fine, 0, 1)),
      OLD_RUST,
      clamp(0.45 + 0.9 * middle, 0, 1),
    );
    // Where hands and ropes keep rubbing, steel shines through.
    const shine = exposed * smoothstep(1, 1.2, knocked);
    ground = blend(ground, blend(rust, BARE, shine), Math.max(chip, 0.9 * pit));
    ground = blend(ground, PRIMER, 0.5 * rim);

    const dust = clamp(0.8 * spot.crevice + 0.2 * smoothstep(0.35, 1, spot.ny) + 0.2 * middle, 0, 0.6);
    const [r, g, b] = blend(ground, DUST, dust * 0.55);
    finish.r = r;
    finish.g = g;
    finish.b = b;
    const paintRoughness = lerp(0.4, 0.6, sun) + 0.08 * middle + 0.06 * fine + 0.15 * run;
    finish.roughness = clamp(lerp(paintRoughness, lerp(0.88, 0.42, shine), chip) + 0.3 * dust, 0.25, 1);
    finish.metalness = chip * lerp(0.1, 0.95, shine);
    // Thin sheet is never quite flat.
    const dents = 0.0011 * broad + 0.00035 * noise(30 * x, 30 * y + shift, 30 * z);
    finish.height =
      pressed(spot) + dents - 0.0004 * chip + 0.00012 * fine * chip + 0.00015 * pit - 0.0001 * scratch;
  };
}

const DROPS = 7;

/** Pits come in groups. */
function pitted(x: number, y: number, z: number, shift: number, worn: number): number {
  const group = noise(13 * x, 13 * y + shift, 13 * z);
  const threshold = 0.66 - 0.12 * worn - 0.3 * group;
  return smoothstep(threshold, threshold + 0.07, noise(95 * x + shift, 95 * y, 95 * z));
}
