import { CritterKind } from './CritterKind.ts';

/** A body carried higher than this takes its feet off the ground. */
const REACH: Readonly<Record<CritterKind, number>> = {
  [CritterKind.GHOST]: 0.17,
  [CritterKind.HERMIT]: 0.1,
  [CritterKind.BURROW]: 0,
};

/** By how much of its scale a crab must be drawn lower to stand on its feet, and not over them. */
export function sinkToFeet(species: CritterKind, lift: number, out: number): number {
  return Math.max(0, lift - REACH[species]) * out;
}
