import { WorldLayout } from '../../terrain/WorldLayout.ts';

const { x, zStart, zEnd, deckHeight: deck, width, headWidth, headDepth } = WorldLayout.pier;

/** The pier's measures (m): a walkway along z, and a head across its seaward end. */
export const pierDims = {
  /** Centre line. */
  x,
  zStart,
  /** Seaward edge of the head. */
  zEnd,
  /** Top of the planks. */
  deck,
  width,
  halfW: width / 2,
  headZ0: zEnd - headDepth,
  headX0: x - headWidth / 2,
  headX1: x + headWidth / 2,
  plankT: 0.055,
  pileR: 0.15,
  /** From the centre line to the walkway's piles. */
  pileOff: width / 2 + 0.17,
  stringerH: 0.22,
  capH: 0.26,
} as const;

/** Levels under the deck, from the planks down. */
export const plankBottom = deck - pierDims.plankT;
export const capTop = plankBottom - pierDims.stringerH;
export const capBottom = capTop - pierDims.capH;
/** Top of the posts that carry a rail. */
export const railPostTop = deck + 0.95;
/** Middle of the entrance arch's lintel. */
export const archLevel = deck + 2.75;

const WALKWAY_INTERVALS = 32;
const firstBent = zStart + 0.35;
export const bentSpacing = (pierDims.headZ0 + 0.25 - firstBent) / WALKWAY_INTERVALS;

/** The rows of piles under the walkway: the first is the entrance arch, the last shares the head's front row. */
export const walkwayBents: readonly number[] = Array.from(
  { length: WALKWAY_INTERVALS + 1 },
  (_, t) => firstBent + t * bentSpacing,
);
