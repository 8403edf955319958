/*
 * Builds the full description of each species from a set of defaults and four tables, which hold
 * its body, pace, company and places. A species states only what differs from the defaults, and
 * the tables are merged by name once, when the module loads. The merge reads all the tables, so
 * they must stand above `schoolSpecies`; `describe` may stand below it because function
 * declarations are hoisted. Speeds such as `cruise` count body lengths, so that one value suits
 * small and large fish of a species.
 */
import type { SchoolSpecies } from './SchoolSpecies.ts';

/**
 * The defaults hold no model, mode or length, so a body must name these three; the rest is
 * optional. Because `bodies` is checked with `satisfies`, a row that lacks one of them fails to
 * compile, while the literal types of the rows and their names are kept for `SchoolName`.
 */
type Row = Pick<SchoolSpecies, 'model' | 'mode' | 'length'> & Partial<SchoolSpecies>;

/** Of every species that says nothing else. */
export const schoolDefaults = {
  cruise: 1,
  max: 2.5,
  burst: 6,
  accel: 4,
  sep: 2,
  nbr: 5,
  wSep: 5,
  wAli: 1,
  wCoh: 0.8,
  wGoal: 1,
  flee: 3.5,
  depth: [0.1, 0.5],
  homeRadius: 6,
  amp: 0.08,
  freq: [1.6, 0.9],
  ceiling: -0.7,
  minDepth: 1.2,
  band: [1.5, 20],
} as const satisfies Partial<SchoolSpecies>;

/**
 * A band that excludes no depth a sea could have. It stands in for the default of 1.5 to 20 m in
 * the species that are planned without a home: pilot, juvenile and remora. All three share this
 * one array, so it must not be changed in place.
 */
const ANY_DEPTH = [0, 1e9] as const;

/** Its model, what steers it, and how its tail beats. */
const bodies = {
  bait: { model: 'silverside', mode: 'bait', length: [0.06, 0.09], amp: 0.1, freq: [3, 1.1] },
  silverside: { model: 'silverside', mode: 'school', length: [0.06, 0.09], amp: 0.1, freq: [3, 1.1] },
  chromis: { model: 'chromis', mode: 'hover', length: [0.08, 0.11], amp: 0.1, freq: [2.5, 0.9] },
  grunt: { model: 'grunt', mode: 'mill', length: [0.16, 0.24] },
  yellowtail: { model: 'yellowtail', mode: 'school', length: [0.25, 0.36], freq: [1.5, 0.9] },
  tang: { model: 'tang', mode: 'forage', length: [0.15, 0.24], amp: 0.07 },
  sergeant: { model: 'sergeant', mode: 'hover', length: [0.12, 0.17], amp: 0.09, freq: [2, 0.9] },
  wrasse: { model: 'wrasse', mode: 'forage', length: [0.07, 0.12], amp: 0.1, freq: [2.5, 1] },
  parrot: { model: 'parrot', mode: 'forage', length: [0.3, 0.45], amp: 0.05, freq: [1, 0.6] },
  angel: { model: 'angel', mode: 'pair', length: [0.25, 0.35], amp: 0.05, freq: [1, 0.6] },
  grouper: { model: 'grouper', mode: 'lurk', length: [0.6, 0.85], amp: 0.04, freq: [0.6, 0.6] },
  barracuda: { model: 'barracuda', mode: 'solo', length: [1, 1.35], amp: 0.035, freq: [0.5, 0.8] },
  jack: { model: 'jack', mode: 'patrol', length: [0.4, 0.6], amp: 0.07, freq: [1.6, 0.8] },
  eagleRay: { model: 'eagleRay', mode: 'cruise', length: [1.6, 2], amp: 0.13, freq: [0.45, 0.2] },
  stingray: { model: 'stingray', mode: 'glide', length: [0.9, 1.3], amp: 0.05, freq: [0.9, 0.5] },
  turtle: { model: 'turtle', mode: 'turtle', length: [0.9, 1.1], amp: 0, freq: [0.3, 0.25] },
  tarpon: { model: 'tarpon', mode: 'cruise', length: [1.3, 1.8], amp: 0.04, freq: [0.5, 0.7] },
  needlefish: { model: 'needlefish', mode: 'surface', length: [0.5, 0.8], amp: 0.05, freq: [1.2, 0.7] },
  mullet: { model: 'mullet', mode: 'jumper', length: [0.3, 0.4], amp: 0.07, freq: [1.5, 0.9] },
  fry: { model: 'silverside', mode: 'fry', length: [0.045, 0.065], amp: 0.11, freq: [3.5, 1.2] },
  pierGrunt: { model: 'grunt', mode: 'pile', length: [0.16, 0.26] },
  pierSnapper: { model: 'yellowtail', mode: 'pile', length: [0.25, 0.34], freq: [1.5, 0.9] },
  pierSergeant: { model: 'sergeant', mode: 'pile', length: [0.12, 0.17], amp: 0.09, freq: [2, 0.9] },
  pilot: { model: 'jack', mode: 'escort', length: [0.25, 0.4], amp: 0.07, freq: [1.8, 0.9] },
  juvenile: { model: 'jack', mode: 'escort', length: [0.1, 0.16], amp: 0.1, freq: [2.5, 1] },
  remora: { model: 'mullet', mode: 'remora', length: [0.35, 0.55], amp: 0.03, freq: [0.8, 0.3] },
} as const satisfies Record<string, Row>;

/**
 * Taken from the bodies, which makes that table the list of all species. A new one starts there;
 * the other tables may leave it out, as `company` does with bait, and it then swims by the
 * defaults. A name in them that has no body is a type error.
 */
export type SchoolName = keyof typeof bodies;

/** How fast it swims and turns, and from how far it flees. */
const paces = {
  bait: { cruise: 1.8, max: 4, burst: 10, accel: 7, flee: 3 },
  silverside: { cruise: 1.6, max: 3.5, burst: 9, accel: 6, flee: 4.5 },
  chromis: { cruise: 0.8, max: 2.5, burst: 7, accel: 5, flee: 3 },
  grunt: { cruise: 0.45, max: 1.8, burst: 5, accel: 3 },
  yellowtail: { cruise: 0.8, max: 2.2, burst: 5, accel: 3, flee: 5 },
  tang: { cruise: 0.7, max: 2, burst: 5, accel: 3, flee: 4 },
  sergeant: { cruise: 0.6, max: 2, burst: 6, accel: 4, flee: 3.2 },
  wrasse: { cruise: 1.3, max: 3, burst: 7, accel: 6, flee: 2.5 },
  parrot: { cruise: 0.55, max: 1.6, burst: 4, accel: 2, flee: 4.5 },
  angel: { cruise: 0.45, max: 1.4, burst: 3.5, accel: 2 },
  grouper: { cruise: 0.15, max: 1.2, burst: 3, accel: 1.5, flee: 3 },
  barracuda: { cruise: 0.15, max: 1.2, burst: 3, accel: 1.2 },
  jack: { cruise: 1.1, max: 2.6, burst: 5, accel: 3, flee: 4 },
  eagleRay: { cruise: 0.35, max: 0.9, burst: 1.8, accel: 0.8, flee: 5 },
  stingray: { cruise: 0.3, max: 0.8, burst: 1.6, accel: 0.8 },
  turtle: { cruise: 0.3, max: 0.8, burst: 1.4, accel: 0.6, flee: 4 },
  tarpon: { cruise: 0.3, max: 1.2, burst: 3, accel: 1, flee: 5 },
  needlefish: { cruise: 0.9, max: 2.5, burst: 6, accel: 3, flee: 4 },
  mullet: { cruise: 0.8, max: 2.2, burst: 5, accel: 3, flee: 4 },
  fry: { cruise: 2, max: 4, burst: 14, accel: 9, flee: 3.2 },
  pierGrunt: { cruise: 0.45, max: 1.8, burst: 5, accel: 3 },
  pierSnapper: { cruise: 0.6, max: 2.2, burst: 5, accel: 3, flee: 4.5 },
  pierSergeant: { cruise: 0.6, max: 2, burst: 6, accel: 4, flee: 3.2 },
  pilot: { cruise: 1.2, max: 3.5, burst: 7, accel: 5, flee: 2 },
  juvenile: { cruise: 1.5, max: 4, burst: 9, accel: 7, flee: 1.5 },
  remora: { cruise: 0.5, max: 3, burst: 3, accel: 3, flee: 0 },
} as const satisfies Partial<Record<SchoolName, Partial<SchoolSpecies>>>;

/** How it swims with others. */
const company = {
  silverside: { sep: 1.8, nbr: 7, wSep: 7, wAli: 2.6, wCoh: 1.4, wGoal: 0.7 },
  chromis: { sep: 2.2, nbr: 6, wAli: 0.5, wCoh: 0.5 },
  grunt: { sep: 1.6, nbr: 4, wAli: 1.8, wCoh: 1, wGoal: 0.9 },
  yellowtail: { sep: 1.8, wAli: 1.6, wGoal: 0.7 },
  tang: { sep: 1.8, wCoh: 0.7, wGoal: 0.9 },
  sergeant: { wAli: 0.6, wCoh: 0.6 },
  wrasse: { wAli: 0.5, wCoh: 0.6, wGoal: 1.2 },
  parrot: { sep: 2.2, nbr: 6, wSep: 4, wAli: 0.6, wCoh: 0.5 },
  angel: { sep: 1.5, nbr: 4, wSep: 3, wAli: 0.8, wCoh: 1.2 },
  grouper: { sep: 1, nbr: 2, wSep: 1, wAli: 0, wCoh: 0, wGoal: 0.8 },
  barracuda: { sep: 1, nbr: 2, wSep: 1, wAli: 0, wCoh: 0, wGoal: 0.6 },
  jack: { wAli: 1.4, wCoh: 0.9, wGoal: 0.9 },
  eagleRay: { sep: 1, nbr: 2, wSep: 1, wAli: 0, wCoh: 0, wGoal: 0.8 },
  stingray: { sep: 1, nbr: 2, wSep: 1, wAli: 0, wCoh: 0, wGoal: 0.8 },
  turtle: { sep: 1, nbr: 2, wSep: 1, wAli: 0, wCoh: 0, wGoal: 0.7 },
  tarpon: { sep: 1.5, nbr: 3, wSep: 2, wAli: 0.8, wCoh: 0.5, wGoal: 0.7 },
  needlefish: { sep: 3, nbr: 4, wSep: 3, wCoh: 0.5, wGoal: 0.9 },
  mullet: { sep: 1.8, wAli: 1.5, wCoh: 1, wGoal: 0.8 },
  fry: { sep: 1.6, nbr: 8, wSep: 7, wAli: 2.4, wCoh: 1.6, wGoal: 0.9 },
  pierGrunt: { sep: 1.6, nbr: 4, wAli: 1.4, wCoh: 0.9 },
  pierSnapper: { sep: 1.8, wAli: 1.4 },
  pierSergeant: { wAli: 0.6, wCoh: 0.6 },
} as const satisfies Partial<Record<SchoolName, Partial<SchoolSpecies>>>;

/** Where it lives. */
const places = {
  bait: { depth: [0.35, 0.75] },
  silverside: { depth: [0.35, 0.8], homeRadius: 18, band: [4, 20] },
  chromis: { depth: [0.12, 0.45], homeRadius: 3, band: [4, 16] },
  grunt: { depth: [0.04, 0.2], homeRadius: 1.5, band: [2.5, 10] },
  yellowtail: { depth: [0.15, 0.5], homeRadius: 16, band: [3, 14] },
  tang: { depth: [0.03, 0.2], homeRadius: 14, band: [2, 9] },
  sergeant: { depth: [0.08, 0.3], homeRadius: 2, band: [1.5, 6] },
  wrasse: { depth: [0.02, 0.1], homeRadius: 5, band: [1.5, 9] },
  parrot: { depth: [0.02, 0.1], homeRadius: 18, band: [2, 12] },
  angel: { depth: [0.04, 0.15], homeRadius: 3, band: [5, 16] },
  grouper: { depth: [0, 0.05], homeRadius: 2.5, band: [5, 16] },
  barracuda: { depth: [0.3, 0.6], homeRadius: 10, band: [4, 16] },
  jack: { depth: [0.25, 0.6], homeRadius: 20, band: [6, 20] },
  eagleRay: { depth: [0.25, 0.55], homeRadius: 30, band: [6, 20] },
  stingray: { depth: [0, 0], homeRadius: 14, band: [2.5, 16] },
  turtle: { depth: [0.15, 0.6], homeRadius: 25, ceiling: -0.25, band: [3, 12] },
  tarpon: { depth: [0.3, 0.7], homeRadius: 25, band: [4, 14] },
  needlefish: { homeRadius: 25, ceiling: -0.12, minDepth: 1, band: [1.8, 12] },
  mullet: { depth: [0.3, 0.9], homeRadius: 14, ceiling: -0.25, band: [1.8, 4.5] },
  fry: { depth: [0.3, 0.8], ceiling: -0.2, minDepth: 0.5, band: [0.5, 3.5] },
  pierGrunt: { homeRadius: 1.6, band: [2, 6] },
  pierSnapper: { depth: [0.3, 0.8], homeRadius: 2.5, band: [2, 6] },
  pierSergeant: { depth: [0.3, 0.9], homeRadius: 1.2, band: [2, 6] },
  pilot: { ceiling: -0.3, minDepth: 2, band: ANY_DEPTH },
  juvenile: { ceiling: -0.3, minDepth: 2, band: ANY_DEPTH },
  remora: { ceiling: 5, minDepth: 0, band: ANY_DEPTH },
} as const satisfies Partial<Record<SchoolName, Partial<SchoolSpecies>>>;

/** Every kind of group that swims in the sea. */
export const schoolSpecies = Object.fromEntries(
  (Object.keys(bodies) as SchoolName[]).map(name => [name, describe(name)]),
) as Record<SchoolName, SchoolSpecies>;

/**
 * Later sources win: defaults, body, pace, company, places. For the grouper the pace sets a cruise
 * of 0.15 instead of 1, the company sets `wAli` to 0, and the places set a home radius of 2.5,
 * while the ceiling of -0.7 and the least depth of 1.2 remain from the defaults. A zero counts as
 * a value, so the remora's `flee` of 0 does replace 3.5.
 */
function describe(name: SchoolName): SchoolSpecies {
  // The annotation widens the three literal types to one, so that any species may be looked up in
  // each table, also where it has no row.
  const parts: Partial<Record<SchoolName, Partial<SchoolSpecies>>>[] = [paces, company, places];
  // The spread makes a new object, so that the assignment leaves `schoolDefaults` as it is. A
  // table without this name yields undefined, which `Object.assign` skips. The copy is shallow:
  // species that state no `freq`, such as grunt and tang, hold the very same array from the
  // defaults, and writing to it would change them all.
  return Object.assign({ ...schoolDefaults, ...bodies[name] }, ...parts.map(part => part[name]));
}
