/** The birds of the bay. The numbers are their places in `birdSpeciesTable` and in the shaders. */
export const BirdKind = {
  GULL: 0,
  TERN: 1,
  PELICAN: 2,
  FRIGATE: 3,
  SANDERLING: 4,
} as const;

export type BirdKind = (typeof BirdKind)[keyof typeof BirdKind];
