import { lerp } from '../../../src/math/numbers.ts';
import { type Colour, colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { layers, noise } from '../noise.ts';

/** Three strands twisted round each other, for tubes. `radius` is the tube's. */
export function rope(radius: number, tone: Colour = colour('a58f68')): Material {
  return (spot, finish) => {
    const { along, across, deep, x, y, z, seed } = spot;
    const angle = Math.atan2(deep, across);
    // A strand goes once round in about seven radii.
    const turn = 3 * (angle + (along / (7 * radius)) * 2 * Math.PI);
    const strand = Math.abs(Math.cos(turn / 2));
    const fibre = noise(900 * along + 60 * angle, 40 * along - 6 * angle, 9 * seed);
    const worn = layers(3, 40 * x, 40 * y, 40 * z);
    const shade = lerp(0.35, 1.1, strand ** 0.7) * (1 + 0.18 * fibre + 0.25 * worn);
    [finish.r, finish.g, finish.b] = tone.map(value => value * shade);
    finish.roughness = 0.95;
    finish.metalness = 0;
    finish.height = 0.25 * radius * strand + 0.0001 * fibre;
  };
}
