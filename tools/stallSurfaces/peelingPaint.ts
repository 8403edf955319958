import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import { blend, type Colour, shade } from '../picture/colour.ts';
import type { SurfacePainter } from './surfaceMaps.ts';
import { tileClouds, tileFlakes, tileNoise, tileStrands } from './tileNoise.ts';

interface Coat {
  colour: Colour;
  /** Share that is gone, about -1 (nothing) to 1 (all). */
  loss: number;
  /** Flakes of dry paint along one side of the tile, across the grain and along it. */
  flakes: readonly [across: number, along: number];
}

/** From the first coat to the last. */
const COATS: readonly Coat[] = [
  { colour: [0.62, 0.575, 0.47], loss: -0.2, flakes: [75, 26] },
  { colour: [0.27, 0.385, 0.355], loss: -0.04, flakes: [60, 18] },
];
const GRIME: Colour = [0.07, 0.06, 0.045];
const THICKNESS = 0.00022;
/** Paint doesn't bridge the slits between the boards. */
const SLIT = -0.0024;

/** Old coats of paint that come off boards whose grain runs down the tile. */
export function peelingPaint(boards: SurfacePainter, seed: number): SurfacePainter {
  return (x, y) => {
    const point = boards(x, y);
    if (point.height < SLIT) return point;
    const brush = tileStrands(y, x, 7, 330, seed);
    const hairs = tileStrands(y, x, 24, 480, seed + 8);
    const weather = tileClouds(x, y, 4, 3, seed + 1);
    const grime = tileClouds(x, y, 24, 9, seed + 4);
    const grit = tileClouds(x, y, 160, 90, seed + 11);
    const bend = 0.006 * tileNoise(x, y, 30, 14, seed + 7);
    // Wood that stands proud sheds its paint first.
    const weak = 0.75 * weather + 0.3 * grime + 0.16 * brush + 0.1 * hairs + 0.1 * grit + 160 * point.height;
    let { albedo, height, roughness } = point;

    COATS.forEach(({ colour, loss, flakes: [across, along] }, i) => {
      const flake = tileFlakes(x + bend, y + 2 * bend, across, along, seed + 20 * i);
      const hold =
        0.3 * (flake.random - 0.5) + 0.25 * tileClouds(x, y, 12, 5, seed + 20 * i + 5) - weak - loss;
      if (hold < 0) return;
      const loose = smoothstep(0.25, 0.02, hold);
      const crack = smoothstep(0.07, 0.015, flake.inside) * smoothstep(0.55, 0.1, hold);
      const chalk = 1 + 0.22 * weather + 0.16 * grime + 0.09 * brush + 0.07 * hairs + 0.14 * grit;
      const dirt = clamp(0.18 - 0.5 * grime + 0.12 * brush - 0.2 * grit, 0, 0.6);
      albedo = blend(blend(shade(colour, chalk), GRIME, dirt), shade(albedo, 0.45), 0.8 * crack);
      // Loose flakes curl up round their rims.
      height += THICKNESS * (1 - crack) + 0.0006 * loose * smoothstep(0.4, 0.08, flake.inside) * (1 - crack);
      roughness = lerp(0.6 + 0.12 * grime, 0.78, loose);
    });
    return { albedo, height, roughness, metalness: height > point.height ? 0 : point.metalness };
  };
}
