/*
 * Checks value, size, habitat, bites and the fight against fixed numbers. Where a draw matters, a
 * constant or evenly stepped function takes the place of chance, so the results repeat exactly.
 * The fights run the real FishFight in steps of a sixtieth of a second until it ends.
 */
import { describe, expect, test } from 'vitest';
import { biteWaitSeconds, pickSpecies, timeActivity, weatherBiteFactor } from './bites.ts';
import { FishFight } from './FishFight.ts';
import { fishEnergy, fishLengthCm, fishValue } from './fishMeasures.ts';
import { type HabitatProfile, habitatWeights } from './habitat.ts';
import type { SpeciesKey } from './species.ts';

const nowhere: HabitatProfile = { shallows: 0, reef: 0, pier: 0, bay: 0, deep: 0 };

// Cooked is 1.3 times the raw price, rounded: 14 gives 18.2, so 18. The silverside's 1 would round
// back to 1, and only the rule of at least one dollar more makes it 2.
test.each<[SpeciesKey, number, number, number]>([
  ['mullet', 2.2, 14, 18],
  ['mullet', 1, 5, 7],
  ['grouper', 12, 198, 257],
  ['blueMarlin', 30, 1050, 1365],
  ['silverside', 0.02, 1, 2],
])('a %s of %f kg is worth $%i, cooked $%i', (key, kg, raw, cooked) => {
  expect([fishValue(key, kg), fishValue(key, kg, true)]).toEqual([raw, cooked]);
});

test('length and food of a fish follow its weight', () => {
  expect(fishLengthCm('mullet', 1)).toBeCloseTo(45.85, 2);
  expect([fishEnergy('mullet', 1), fishEnergy('mullet', 1, true), fishEnergy('tarpon', 40, true)]).toEqual([
    5, 10, 211,
  ]);
});

test.each([
  [
    { depth: 2, reefDist: 70, pierDist: 30 },
    { shallows: 0.648, bay: 0.104 },
  ],
  [
    { depth: 4.2, reefDist: 70, pierDist: 0 },
    { pier: 1, bay: 1 },
  ],
  [{ depth: 0.2, reefDist: -20, pierDist: 0 }, {}],
])('habitat at %o', (point, expected) => {
  const habitat = habitatWeights(point);
  // Spreading over nowhere means that habitats left out of a row are checked to be zero.
  for (const [key, weight] of Object.entries({ ...nowhere, ...expected })) {
    expect(habitat[key as keyof HabitatProfile], key).toBeCloseTo(weight, 3);
  }
});

describe('the wait for a bite', () => {
  // The first row has a scale of 8, so the wait is 2 − ln(0.51) × 8 × 0.6 = 5.23. A luck of 1
  // leaves ln(0.02) and so the longest wait at that scale. The sum of 0.04 lies under the limit of
  // 0.05, below which nothing bites.
  test.each([
    [1, 12, 'clear', 0.5, 5.23],
    [1, 12, 'clear', 1, 20.78],
    [0.1, 12, 'clear', 0.5, 11.23],
    [1, 22, 'storm', 0.5, 8.22],
    [0.04, 12, 'clear', 0.5, Number.POSITIVE_INFINITY],
  ] as const)('habitat %f at %f h, %s, luck %f: %f s', (bay, hour, weather, luck, seconds) => {
    const wait = biteWaitSeconds({ ...nowhere, bay }, hour, () => luck, weatherBiteFactor(weather));
    expect(wait).toBeCloseTo(seconds, 2);
  });
});

test('fish are active at their own hours', () => {
  expect([timeActivity('day', 12), timeActivity('day', 23)]).toEqual([1, 0.25]);
  expect(timeActivity('dawnDusk', 6.5)).toBeCloseTo(1.035, 3);
  // Night itself has not begun at 18.5, so dusk alone counts: 0.15 + 0.85 × 0.8 = 0.83.
  expect(timeActivity('night', 18.5)).toBeCloseTo(0.83, 2);
});

test('the pick follows the habitat and the run, and leaves the legends alone', () => {
  const deep = { ...nowhere, deep: 1 };
  // The draws step evenly from 0 to 1, so each species is picked about as often as its share of
  // the weights.
  const picks = (run: Parameters<typeof pickSpecies>[3]) =>
    Array.from({ length: 1000 }, (_, i) => pickSpecies(deep, 12, () => i / 999, run));
  const ordinary = picks(null);
  expect(new Set(ordinary)).toEqual(new Set(['barracuda', 'grouper', 'redSnapper', 'tuna', 'mahi']));
  const tuna = (list: unknown[]) => list.filter(key => key === 'tuna').length;
  // Not three times as many, because the tripled weight also raises the total it is divided by.
  expect(tuna(picks({ species: 'tuna', mult: 3 }))).toBeGreaterThan(2 * tuna(ordinary));
  expect(pickSpecies(nowhere, 12)).toBeNull();
});

describe('a fight', () => {
  test.each<[string, SpeciesKey, number, (fight: FishFight) => boolean, string, number]>([
    ['held', 'mullet', 1, () => true, 'caught', 11.05],
    ['never reeled', 'mullet', 1, () => false, 'escaped', 7.32],
    ['held', 'jack', 5, () => true, 'snapped', 3.08],
    ['played', 'jack', 5, fight => fight.tension < 0.8 && fight.surge < 0.6, 'caught', 16.3],
    ['held', 'tarpon', 40, () => true, 'snapped', 1.1],
  ])('%s, a %s of %f kg', (_way, species, kg, reeling, end, seconds) => {
    const fight = new FishFight({ species, kg, random: () => 0.5 });
    while (fight.update(1 / 60, reeling(fight)) === 'fighting');
    expect(fight.state).toBe(end);
    expect(fight.time).toBeCloseTo(seconds, 1);
    // An ended fight must ignore further updates, so its time stays put.
    fight.update(1, true);
    expect(fight.time).toBeCloseTo(seconds, 1);
  });
});
