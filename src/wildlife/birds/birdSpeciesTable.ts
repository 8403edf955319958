import type { BirdShape } from './BirdShape.ts';
import { brownPelican } from './species/brownPelican.ts';
import { frigatebird } from './species/frigatebird.ts';
import { laughingGull } from './species/laughingGull.ts';
import { royalTern } from './species/royalTern.ts';
import { sanderling } from './species/sanderling.ts';

/** What tells the birds apart, in the order of `BirdKind`. */
export const birdSpeciesTable: readonly BirdShape[] = [
  laughingGull,
  royalTern,
  brownPelican,
  frigatebird,
  sanderling,
];
