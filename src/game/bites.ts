import type { FishRun } from './dailyRolls.ts';
import { type HabitatProfile, habitatLiking, habitatSum } from './habitat.ts';
import type { RandomSource } from './random.ts';
import { type ActivityTime, type SpeciesKey, speciesKeys, speciesTable } from './species.ts';

export const weatherIds = ['clear', 'cloudy', 'rain', 'storm'] as const;
export type Weather = (typeof weatherIds)[number];

const weatherBites: Record<Weather, number> = { clear: 1, cloudy: 1.15, rain: 1.3, storm: 0.65 };

export function weatherBiteFactor(weather: Weather): number {
  return weatherBites[weather];
}

/** A run stirs up every fish, whatever its species. */
export function fishRunBiteFactor(run: FishRun | null): number {
  return run ? 1.25 : 1;
}

/** How active a fish of this class is at an hour of the day. */
export function timeActivity(time: ActivityTime, hour: number): number {
  const dawn = Math.exp(-((hour - 6.5) ** 2) / 2.5);
  const dusk = Math.exp(-((hour - 18.5) ** 2) / 2.5);
  const night = hour < 5.5 || hour > 19.5 ? 1 : 0;
  const daylight = hour > 7 && hour < 18 ? 1 : 0.35;
  switch (time) {
    case 'day':
      return 0.25 + 0.75 * daylight * (1 - night);
    case 'dawnDusk':
      return 0.3 + 0.7 * Math.max(dawn, dusk) + 0.1 * daylight;
    case 'night':
      return 0.15 + 0.85 * Math.max(night, 0.8 * dusk);
    case 'any':
      return 0.8 + 0.2 * Math.max(dawn, dusk);
  }
}

/** Weight of a hooked fish; light ones are far more common. */
export function rollFishKg(key: SpeciesKey, random: RandomSource = Math.random): number {
  const [min, max] = speciesTable[key].kg;
  return min + (max - min) * random() ** 2.2;
}

/** Seconds until the first nibble, or infinity where nothing lives. */
export function biteWaitSeconds(
  habitat: HabitatProfile,
  hour: number,
  random: RandomSource = Math.random,
  weatherFactor = 1,
  runFactor = 1,
): number {
  const sum = habitatSum(habitat);
  if (sum < 0.05) return Number.POSITIVE_INFINITY;
  const richness = Math.min(Math.max(sum, 0.35), 1.6);
  const daytime = hour > 6 && hour < 19 ? 1 : 0.8;
  const scale = 8 / (richness * daytime * Math.max(0.1, weatherFactor) * Math.max(0.1, runFactor));
  // An exponential wait, cut off so that no cast is hopeless.
  return 2 - Math.log(1 - 0.98 * random()) * scale * 0.6;
}

/** The species that bites, or null where nothing lives. */
export function pickSpecies(
  habitat: HabitatProfile,
  hour: number,
  random: RandomSource = Math.random,
  run: FishRun | null = null,
): SpeciesKey | null {
  const weights = speciesKeys.map(key => {
    const species = speciesTable[key];
    if (species.legendary) return 0;
    const runFactor = run?.species === key ? run.mult : 1;
    return (
      habitatLiking(species.habitat, habitat) * species.rarity * timeActivity(species.time, hour) * runFactor
    );
  });
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  if (total < 0.0001) return null;
  let rest = random() * total;
  let last: SpeciesKey | null = null;
  for (const [index, key] of speciesKeys.entries()) {
    if (weights[index] <= 0) continue;
    last = key;
    rest -= weights[index];
    if (rest <= 0) break;
  }
  return last;
}
