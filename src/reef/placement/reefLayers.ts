/*
 * Holds the planting recipe that `growReef` feeds to `plantLayer`, one layer after another. For
 * each layer, `spacing` sets how many random places are tried, `mode` how readily a place is
 * accepted, and `types` which kind is drawn there. Colony and cover share occupancy layer 1, so
 * the corals of the cover compete for room with the colonies planted before them. All layers use
 * one random stream, so changing a spacing, a weight or the order here shifts everything planted
 * later.
 */
import type { HabitatWeights } from './HabitatMap.ts';
import type { ReefKindName } from './kinds/reefKinds.ts';

/**
 * The five numbers of a kind belong to the habitats top, body, lee, outside and deep, in that
 * order. They are relative, not chances: where the habitat is all body, `boulder` with 3 is drawn
 * 2.5 times as often as `slab` with 1.2. Spacing counts squared: 2 gives 0.4 candidates per square
 * metre, 0.55 about 5.3.
 */
export interface ReefLayer {
  /**
   * Selects the formula in `acceptance` and also names the stage in the timings, so two layers of
   * one mode would share a single entry there.
   */
  mode: 'structure' | 'colony' | 'cover' | 'forest' | 'small';
  /** Items keep clear of each other only within the same occupancy layer. */
  occ: number;
  /** Metres between candidates. */
  spacing: number;
  /** Share of two items' radii that may overlap. */
  allow: number;
  /** How often each kind grows in each habitat. */
  types: Partial<Record<ReefKindName, HabitatWeights>>;
}

/** The reef grows layer upon layer; also the order of the kinds decides what is drawn. */
export const reefLayers: readonly ReefLayer[] = [
  {
    mode: 'structure',
    occ: 0,
    spacing: 2,
    allow: 0.45,
    types: {
      slab: [1.5, 1.2, 1.5, 1.5, 0.8],
      rock: [1.8, 1.8, 1.6, 2, 1.2],
      boulder: [1.2, 3, 0.7, 1.8, 2],
      lobes: [0.4, 2.4, 0.4, 1.2, 1.8],
      brainWide: [1, 1.5, 0.5, 1, 0.8],
      elkhorn: [5, 0.3, 0, 0, 0],
      barrel: [0, 0.5, 0, 0.1, 0.3],
      barrelDeep: [0, 0, 0, 0, 1.4],
      pillar: [0.05, 0.2, 0.02, 0.05, 0],
      plate: [0, 0.35, 0, 0.15, 0.4],
      wallPlate: [0, 0.1, 0, 0, 1.6],
      ear: [0, 0.1, 0, 0.05, 0.4],
    },
  },
  {
    mode: 'colony',
    occ: 1,
    spacing: 0.55,
    allow: 0.25,
    types: {
      brain: [1.2, 0.9, 0.5, 0.8, 0.5],
      knobby: [1.4, 0.7, 0.7, 0.7, 0.3],
      starlet: [0.3, 0.5, 1, 0.5, 0.3],
      staghorn: [0.8, 4, 0.5, 1.2, 0.3],
      finger: [0.5, 0.4, 2, 0.6, 0],
      fire: [1.2, 0.15, 0.2, 0.2, 0],
      plate: [0, 0.25, 0, 0.1, 0.6],
      lobes: [0.2, 0.8, 0.2, 0.5, 0.7],
      elkhorn: [2.5, 0.15, 0, 0, 0],
      lettuce: [0.3, 0.9, 0.9, 0.6, 0.8],
      wallPlate: [0, 0, 0, 0, 1],
      rod: [0.6, 1, 0.6, 0.8, 0.3],
      fan: [0.8, 0.5, 0.2, 0.5, 0.2],
      plume: [0.2, 0.6, 0.3, 0.4, 0.2],
      tube: [0.4, 1.6, 0.2, 0.7, 1.4],
      vase: [0.1, 0.8, 0, 0.3, 1],
      rope: [0.2, 0.7, 0.2, 0.4, 0.8],
      ear: [0, 0.3, 0, 0.1, 0.9],
      anemone: [0.2, 0.2, 0.15, 0.15, 0.05],
      sargassum: [1.6, 0.15, 0.5, 0.2, 0],
    },
  },
  {
    mode: 'cover',
    occ: 1,
    spacing: 0.65,
    allow: 0.32,
    types: {
      brain: [1, 1, 0.8, 1, 0.6],
      brainWide: [0.3, 0.5, 0.2, 0.4, 0.4],
      knobby: [1.2, 0.8, 0.8, 0.8, 0.4],
      starlet: [0.3, 0.5, 0.8, 0.5, 0.4],
      lobes: [0.3, 1.2, 0.3, 0.8, 1.2],
      lettuce: [0.3, 0.9, 0.6, 0.6, 0.9],
      fire: [1, 0.2, 0.2, 0.2, 0],
      plate: [0, 0.3, 0, 0.1, 0.8],
      wallPlate: [0, 0, 0, 0, 1.4],
      tube: [0.3, 1.2, 0.2, 0.6, 1.2],
      vase: [0.1, 0.6, 0, 0.3, 0.9],
      rope: [0.2, 0.6, 0.2, 0.4, 0.6],
      ear: [0, 0.2, 0, 0.1, 0.7],
      sargassum: [1.4, 0.1, 0.4, 0.1, 0],
    },
  },
  {
    mode: 'forest',
    occ: 4,
    spacing: 0.75,
    allow: 0.3,
    types: {
      rod: [2.2, 3.6, 1.4, 2.4, 1.2],
      plume: [0.8, 2.4, 0.8, 1.4, 1],
      whip: [0.5, 1.3, 0.6, 1, 1],
      fan: [2, 1.2, 0.3, 0.9, 0.3],
      fanDeep: [0, 0.2, 0, 0.1, 2.2],
      wire: [0, 0.05, 0, 0, 1.2],
      blackCoral: [0, 0, 0, 0, 0.8],
    },
  },
  {
    mode: 'small',
    occ: 2,
    spacing: 0.4,
    allow: 0.25,
    types: {
      urchin: [0.3, 0.15, 0.4, 0.2, 0.05],
      rubble: [0.5, 0.8, 1, 0.7, 0.4],
      knobby: [0.3, 0.15, 0.2, 0.15, 0.1],
      brain: [0.15, 0.15, 0.1, 0.1, 0.1],
      rod: [0.4, 0.6, 0.3, 0.4, 0.3],
      fan: [0.3, 0.2, 0.1, 0.2, 0.2],
      finger: [0.2, 0.2, 0.6, 0.2, 0],
      starlet: [0.1, 0.15, 0.3, 0.15, 0.1],
      plume: [0.2, 0.3, 0.2, 0.2, 0.2],
      staghorn: [0.2, 0.8, 0.1, 0.2, 0],
      tube: [0.1, 0.35, 0.05, 0.15, 0.4],
      lettuce: [0.1, 0.3, 0.3, 0.2, 0.2],
      sargassum: [1.4, 0.1, 0.4, 0.1, 0],
      halimeda: [0.3, 0.25, 1.4, 0.5, 0.2],
      penicillus: [0.1, 0.05, 0.6, 0.2, 0],
    },
  },
];
