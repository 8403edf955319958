import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, type Colour, colour } from '../../picture/colour.ts';
import type { Finish, Material, Spot } from '../Material.ts';
import { layers } from '../noise.ts';

const DARK_RUST = colour('4a2a1a');
const BRIGHT_RUST = colour('86492a');

export interface MetalOptions {
  /** Of the clean metal. */
  bright?: Colour;
  /** Of its tarnish. */
  dull?: Colour;
  roughness?: number;
  /** How much of it has rusted, 0 to 1. */
  rust?: number;
  /** How far its edges are rubbed bright, 0 to 1. */
  rubbed?: number;
}

/** Iron, steel or brass that has seen salt: tarnished, rusty where water stays, bright where hands rub it. */
export function metal({
  bright = colour('a9a69f'),
  dull = colour('4b4a48'),
  roughness = 0.42,
  rust = 0.35,
  rubbed = 0.6,
}: MetalOptions = {}): Material {
  return (spot, finish) => {
    const { x, y, z } = spot;
    const shift = 50 * spot.seed;
    const cloud = layers(3, 22 * x + shift, 22 * y, 22 * z);
    const grit = layers(2, 260 * x, 260 * y + shift, 260 * z);
    const rub =
      rubbed * (1 - smoothstep(0.0006, 0.003, spot.edge + 0.0015 * cloud)) * smoothstep(0.2, 0.6, spot.open);
    [finish.r, finish.g, finish.b] = blend(dull, bright, clamp(0.35 + 0.5 * cloud + 0.15 * grit + rub, 0, 1));
    finish.roughness = clamp(roughness + 0.15 * cloud + 0.1 * grit - 0.12 * rub, 0.12, 0.9);
    finish.metalness = 1;
    finish.height = 0.00008 * grit;
    rustOver(spot, finish, rust * (1 - 0.7 * rub));
  };
}

/** Lays rust over a finish, `amount` 0 to 1: first in crevices and in patches of its own. */
function rustOver({ x, y, z, crevice, seed }: Spot, finish: Finish, amount: number) {
  if (amount <= 0) return;
  // Ragged patches with freckles around them.
  const warp = 0.012 * layers(2, 70 * x, 70 * y + 9 * seed, 70 * z);
  const patch = layers(4, 30 * (x + warp) + 20 * seed, 30 * (y + warp), 30 * (z - warp));
  const freckle = layers(3, 170 * x, 170 * y, 170 * z + 5 * seed);
  const share = smoothstep(-0.06, 0.2, 0.75 * patch + 0.42 * freckle + 0.9 * crevice + 1.35 * amount - 0.95);
  if (share === 0) return;
  const grain = layers(3, 140 * x, 140 * y + 9 * seed, 140 * z);
  const rust = blend(DARK_RUST, BRIGHT_RUST, clamp(0.9 * share - 0.45 + 0.9 * grain, 0, 1));
  finish.r = lerp(finish.r, rust[0], share);
  finish.g = lerp(finish.g, rust[1], share);
  finish.b = lerp(finish.b, rust[2], share);
  finish.roughness = lerp(finish.roughness, 0.88, share);
  finish.metalness = lerp(finish.metalness, 0.05, share);
  finish.height += share * (0.0001 + 0.00025 * grain);
}
