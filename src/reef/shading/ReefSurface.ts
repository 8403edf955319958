/** How an organism is shaded; the surface code branches on the number. */
export const ReefSurface = {
  rock: 0,
  // From here to `pillar`: living tissue over a dead base.
  star: 1,
  brain: 2,
  brainWide: 3,
  porites: 4,
  acropora: 5,
  finger: 6,
  fire: 7,
  plate: 8,
  pillar: 9,
  gorgonian: 10,
  sponge: 11,
  urchin: 12,
  anemone: 13,
  rubble: 14,
  grass: 15,
  fan: 16,
  plume: 17,
  lettuce: 18,
  algae: 19,
  sargassum: 20,
} as const;

export type ReefSurfaceName = keyof typeof ReefSurface;
