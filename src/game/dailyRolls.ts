/*
 * Rolls the day's order, fish run and legendary visit. At load, the species table is filtered into
 * pools, and each roll picks from a pool with the random source it is given. A roll gives null
 * when its pool yields no species; the run and the legendary fish can also fail on their first
 * draw.
 */
import { pickUniformly, type RandomSource } from './random.ts';
import { type SpeciesKey, speciesKeys, speciesTable } from './species.ts';

/** What Joe wants today, and how many times the price he pays. */
export interface DailyOrder {
  species: SpeciesKey;
  minKg: number;
  mult: number;
  done: boolean;
  premium: boolean;
}

/** One species bites more often today. */
export interface FishRun {
  species: SpeciesKey;
  mult: number;
}

/** A legendary fish is about, for so many seconds of play. */
export interface LegendaryRun {
  species: SpeciesKey;
  duration: number;
}

const ordinaryPool = speciesKeys.filter(key => {
  const { kg, rarity, price } = speciesTable[key];
  return kg[1] - kg[0] > 0.5 && rarity > 0.2 && price >= 5;
});
const premiumPool = speciesKeys.filter(
  key => speciesTable[key].rarity < 0.3 && speciesTable[key].price >= 12,
);
const runPool = speciesKeys.filter(key => speciesTable[key].rarity > 0.15);
const legendaryPool = speciesKeys.filter(key => speciesTable[key].legendary);

export function rollDailyOrder(random: RandomSource = Math.random, hearts = 0): DailyOrder | null {
  const premium = hearts >= 5;
  const species = pickUniformly(premium && premiumPool.length > 0 ? premiumPool : ordinaryPool, random);
  if (!species) return null;
  const [min, max] = speciesTable[species].kg;
  // A range of 1 to 5 kg asks for 1 + 0.3 × 4 = 2.2 kg, kept to two decimals.
  const minKg = Math.round((min + 0.3 * (max - min)) * 100) / 100;
  // A premium order skips this draw, so it takes one random number fewer.
  const mult = premium ? 3 : random() < 0.5 ? 1.5 : 2;
  return { species, minKg, mult, done: false, premium };
}

export function rollFishRun(random: RandomSource = Math.random): FishRun | null {
  if (random() > 0.45) return null;
  const species = pickUniformly(runPool, random);
  // One decimal, from 2.5 up to 3.5: a draw of 0.52 gives 3.
  return species ? { species, mult: Math.round((2.5 + random()) * 10) / 10 } : null;
}

export function rollLegendary(random: RandomSource = Math.random): LegendaryRun | null {
  if (random() > 0.18) return null;
  const species = pickUniformly(legendaryPool, random);
  return species ? { species, duration: 1200 } : null;
}
