/*
 * Maps each stall surface's name to a function that builds its painter: planks take their size and
 * grain from the surface passed in, while seeds and board counts are fixed here.
 */
import type { StallSurface } from '../../src/game/stall/stallTables.ts';
import { corrugatedIron } from './corrugatedIron.ts';
import { peelingPaint } from './peelingPaint.ts';
import { planks } from './planks.ts';
import type { SurfacePainter } from './surfaceMaps.ts';

export const surfacePainters: Record<StallSurface['name'], (surface: StallSurface) => SurfacePainter> = {
  weathered_brown_planks: surface => planks(surface, { seed: 3, boards: 11, beams: 3, brown: 0.5 }),
  weathered_planks: surface => planks(surface, { seed: 8, boards: 10, beams: 4, brown: 0.15 }),
  worn_corrugated_iron: surface => corrugatedIron(surface, 5),
  // The planks' painter is built first and handed to the paint as its ground.
  weathered_peeling_timber: surface =>
    peelingPaint(planks(surface, { seed: 4, boards: 5, beams: 2, brown: 0.35 }), 60),
};
