import type { FishModel } from '../fish/FishModelId.ts';

export type Range = readonly [min: number, max: number];

/** What steers the fish of a group. */
export type SchoolMode =
  /** Roams within its home area. */
  | 'school'
  | 'fry'
  /** Roams, and soon changes its mind. */
  | 'forage'
  /** Each fish keeps its own place in a cloud. */
  | 'hover'
  /** Circles its home, slowly or faster. */
  | 'mill'
  | 'pair'
  /** Drifts round its hole. */
  | 'lurk'
  /** Roams and stands still as it likes. */
  | 'solo'
  /** Follows the drop-off, and hunts bait. */
  | 'patrol'
  | 'cruise'
  /** Glides over the sand and rests on it. */
  | 'glide'
  | 'turtle'
  /** Keeps just below the surface. */
  | 'surface'
  /** Leaps out of the water now and then. */
  | 'jumper'
  /** Each fish circles a pile of the pier. */
  | 'pile'
  /** Closes up into a ball when it is threatened. */
  | 'bait'
  /** Swims with the whale, or sticks to it. */
  | 'escort'
  | 'remora';

/** How a species swims. Lengths in metres, speeds in body lengths per second. */
export interface SchoolSpecies {
  model: FishModel;
  mode: SchoolMode;
  length: Range;
  cruise: number;
  /** Top speeds, calm and in panic. */
  max: number;
  burst: number;
  /** How hard it steers: a quarter of the acceleration, in body lengths per second squared. */
  accel: number;
  /** Distances at which it keeps apart from others and at which it sees them, in lengths of the largest. */
  sep: number;
  nbr: number;
  /** Weights of keeping apart, swimming alongside, staying together and reaching the goal. */
  wSep: number;
  wAli: number;
  wCoh: number;
  wGoal: number;
  /** It flees from a threat that is nearer. */
  flee: number;
  /** Where in the water its goals lie: 0 at the floor, 1 at the ceiling. */
  depth: Range;
  /** Radius of its home area, and of its circles. */
  homeRadius: number;
  /** Tail beat: amplitude in lengths, frequency (Hz) at rest and what each length per second adds. */
  amp: number;
  freq: readonly [rest: number, perSpeed: number];
  /** Highest y at which it swims. */
  ceiling: number;
  /** Shallower water it avoids. */
  minDepth: number;
  /** Depths over which its home lies. */
  band: Range;
}
