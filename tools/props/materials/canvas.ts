import { clamp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, type Colour, colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { layers, noise } from '../noise.ts';

export interface PaintedCanvasOptions {
  paint: Colour;
  /** What the sun made of it. */
  faded: Colour;
  /** Lettering: 0 to 1 at a spot. */
  letters?: (x: number, y: number, z: number) => number;
}

const CLOTH = colour('8f7f62');
const DIRT = colour('4b4231');
const INK = colour('1d2b3a');

/** Sail cloth under many coats of paint, which crack and flake where it was folded and knocked. */
export function paintedCanvas({ paint, faded, letters = () => 0 }: PaintedCanvasOptions): Material {
  return (spot, finish) => {
    const { x, y, z, seed } = spot;
    const shift = 20 * seed;
    const patch = layers(3, 7 * x + shift, 7 * y, 7 * z);
    const fine = layers(3, 60 * x, 60 * y + shift, 60 * z);
    const grain = noise(420 * x, 420 * y, 420 * z);
    let ground = blend(paint, faded, clamp(0.45 + 0.7 * patch + 0.15 * fine, 0, 1));

    const ink = letters(x, y, z) * smoothstep(0.62, 0.3, fine + 0.3 * patch);
    ground = blend(ground, INK, 0.85 * ink);

    // Cracks run where the noise crosses zero, and paint is lost where they meet.
    const warp = 0.35 * fine;
    const net = Math.min(
      Math.abs(noise(46 * x + warp, 46 * y + shift, 46 * z)),
      Math.abs(noise(46 * x + 9, 46 * y - warp, 46 * z + shift)),
    );
    const old = smoothstep(-0.1, 0.5, patch + 0.3 * noise(19 * x, 19 * y, 19 * z + shift));
    const crack = smoothstep(0.05, 0.015, net) * old;
    const lost = smoothstep(0.42, 0.5, fine + 0.45 * patch + 0.12 * grain);
    ground = blend(ground, DIRT, 0.5 * crack);
    ground = blend(ground, CLOTH, 0.85 * lost);

    // Rain leaves its dirt in long streaks below, and where nothing washes it away.
    const streak = layers(2, 45 * x, 5 * y, 45 * z + shift);
    const dirt = clamp(
      0.9 * spot.crevice + 0.3 * smoothstep(0.1, 0.7, streak) + 0.25 * (1 - spot.open),
      0,
      0.75,
    );
    const [r, g, b] = blend(ground, DIRT, dirt);
    finish.r = r;
    finish.g = g;
    finish.b = b;
    finish.roughness = clamp(0.62 + 0.1 * patch + 0.25 * lost + 0.1 * dirt, 0.35, 1);
    finish.metalness = 0;
    finish.height = 0.00035 * fine + 0.00012 * grain - 0.0005 * crack - 0.0005 * lost;
  };
}
