import { corrugatedIron } from './corrugatedIron.ts';
import { peelingPaint } from './peelingPaint.ts';
import { planks } from './planks.ts';
import type { SurfacePainter } from './surfaceMaps.ts';

/** The tiling surfaces of the stalls, named like their files; `tile` is the side of one tile in metres. */
export const surfaces: Readonly<Record<string, { tile: number; paint: SurfacePainter }>> = {
  weathered_brown_planks: {
    tile: 1.8,
    paint: planks({ seed: 3, tile: 1.8, grain: 'u', boards: 11, beams: 3, brown: 0.7 }),
  },
  weathered_planks: {
    tile: 2,
    paint: planks({ seed: 8, tile: 2, grain: 'v', boards: 10, beams: 4, brown: 0.15 }),
  },
  worn_corrugated_iron: {
    tile: 1.8,
    paint: corrugatedIron({ seed: 5, tile: 1.8, ribs: 16, amplitude: 0.011, phase: 1.029 }),
  },
  weathered_peeling_timber: {
    tile: 1.1,
    paint: peelingPaint(planks({ seed: 4, tile: 1.1, grain: 'v', boards: 7, beams: 2, brown: 0.35 }), 60),
  },
};
