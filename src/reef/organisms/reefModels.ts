/*
 * Lists the organisms of the reef under short names, each with its builder, its number of shapes
 * and its levels of detail. The table builds nothing by itself: a caller picks an entry and runs
 * its gen with a random generator and a level, once for each geometry it wants. Most entries name
 * their builder directly, while the rock and tube builders serve several entries through small
 * closures that add the form as a third argument. Fields left out mean three levels, no shadow and
 * solid tissue.
 */
import type { BufferGeometry } from 'three';
import { buildReefBlackCoral } from './branching/buildReefBlackCoral.ts';
import { buildReefElkhorn } from './branching/buildReefElkhorn.ts';
import { buildReefFingers } from './branching/buildReefFingers.ts';
import { buildReefRod } from './branching/buildReefRod.ts';
import { buildReefStaghorn } from './branching/buildReefStaghorn.ts';
import { buildReefWhip } from './branching/buildReefWhip.ts';
import { buildReefWire } from './branching/buildReefWire.ts';
import type { Random } from './kit/random.ts';
import { buildReefDome } from './massive/buildReefDome.ts';
import { buildReefLobes } from './massive/buildReefLobes.ts';
import { buildReefPillars } from './massive/buildReefPillars.ts';
import { buildReefRock } from './massive/buildReefRock.ts';
import { buildReefRubble } from './massive/buildReefRubble.ts';
import { buildReefHalimeda } from './plants/buildReefHalimeda.ts';
import { buildReefMeadow } from './plants/buildReefMeadow.ts';
import { buildReefPenicillus } from './plants/buildReefPenicillus.ts';
import { buildReefSargassum } from './plants/buildReefSargassum.ts';
import { buildReefBlades } from './sheets/buildReefBlades.ts';
import { buildReefEar } from './sheets/buildReefEar.ts';
import { buildReefFan } from './sheets/buildReefFan.ts';
import { buildReefLettuce } from './sheets/buildReefLettuce.ts';
import { buildReefPlates } from './sheets/buildReefPlates.ts';
import { buildReefPlume } from './sheets/buildReefPlume.ts';
import { buildReefWallPlates } from './sheets/buildReefWallPlates.ts';
import { buildReefAnemone } from './sponges/buildReefAnemone.ts';
import { buildReefBarrel } from './sponges/buildReefBarrel.ts';
import { buildReefConch } from './sponges/buildReefConch.ts';
import { buildReefCucumber } from './sponges/buildReefCucumber.ts';
import { buildReefRope } from './sponges/buildReefRope.ts';
import { buildReefStarfish } from './sponges/buildReefStarfish.ts';
import { buildReefTubes } from './sponges/buildReefTubes.ts';
import { buildReefUrchin } from './sponges/buildReefUrchin.ts';

/**
 * What a builder promises and what its caller must respect. The level has to stay between 0 and
 * lods − 1, because builders use it to index their own tables or to compute detail from it. The
 * blades, for instance, have two grid rows and lods: 2; a level of 2 would find no row and throw.
 * Raise lods only together with the builder's tables and formulas.
 */
export interface ReefModel {
  /** Builds the organism at a level of detail, 0 the finest. The same draws give the same organism. */
  gen: (rng: Random, lod: number) => BufferGeometry;
  /**
   * How many different shapes are grown from the one builder. The counts add up to 52, which the
   * tests check along with the number of levels: one more meadow would add one shape and three
   * levels.
   */
  variants: number;
  /** Levels of detail, 3 without it. */
  lods?: number;
  /** Its coarsest level also casts the shadow. */
  shadow?: boolean;
  /** Thin tissue with holes, seen from both sides. */
  soft?: boolean;
}

/** Every organism of the reef. The order numbers the variants, and with it seeds them: a new one belongs at the end. */
export const reefModels = {
  rock: { gen: (rng, lod) => buildReefRock(rng, lod, 'rock'), variants: 2, shadow: true },
  slab: { gen: (rng, lod) => buildReefRock(rng, lod, 'slab'), variants: 2, lods: 4, shadow: true },
  boulder: { gen: (rng, lod) => buildReefRock(rng, lod, 'boulder'), variants: 1, shadow: true },
  knobby: { gen: (rng, lod) => buildReefRock(rng, lod, 'knobby'), variants: 1 },
  dome: { gen: buildReefDome, variants: 1, shadow: true },
  lobes: { gen: buildReefLobes, variants: 1, shadow: true },
  pillars: { gen: buildReefPillars, variants: 1, shadow: true },
  elkhorn: { gen: buildReefElkhorn, variants: 2, shadow: true },
  staghorn: { gen: buildReefStaghorn, variants: 2 },
  fingers: { gen: buildReefFingers, variants: 1 },
  blades: { gen: buildReefBlades, variants: 1, lods: 2 },
  plates: { gen: buildReefPlates, variants: 1, shadow: true },
  rod: { gen: buildReefRod, variants: 2 },
  whip: { gen: buildReefWhip, variants: 1 },
  barrel: { gen: buildReefBarrel, variants: 1, shadow: true },
  tubes: { gen: (rng, lod) => buildReefTubes(rng, lod, 'tube'), variants: 1 },
  vase: { gen: (rng, lod) => buildReefTubes(rng, lod, 'vase'), variants: 1 },
  rope: { gen: buildReefRope, variants: 1 },
  urchin: { gen: buildReefUrchin, variants: 1, lods: 2 },
  anemone: { gen: buildReefAnemone, variants: 1, lods: 2 },
  rubble: { gen: buildReefRubble, variants: 1 },
  fan: { gen: buildReefFan, variants: 2, soft: true },
  plume: { gen: buildReefPlume, variants: 2, soft: true },
  lettuce: { gen: buildReefLettuce, variants: 2 },
  wallPlates: { gen: buildReefWallPlates, variants: 2, shadow: true },
  wire: { gen: buildReefWire, variants: 2 },
  blackCoral: { gen: buildReefBlackCoral, variants: 1 },
  ear: { gen: buildReefEar, variants: 2 },
  meadow: { gen: buildReefMeadow, variants: 3 },
  halimeda: { gen: buildReefHalimeda, variants: 2 },
  penicillus: { gen: buildReefPenicillus, variants: 1, lods: 2 },
  sargassum: { gen: buildReefSargassum, variants: 2 },
  starfish: { gen: buildReefStarfish, variants: 2, lods: 2 },
  cucumber: { gen: buildReefCucumber, variants: 2, lods: 2 },
  conch: { gen: buildReefConch, variants: 1, lods: 2 },
} satisfies Record<string, ReefModel>;

/**
 * The union of the literal keys, which survives because the table is checked with satisfies.
 * Annotated as a Record it would widen to string, and a misspelt name would compile. New entries
 * join by themselves.
 */
export type ReefModelName = keyof typeof reefModels;
