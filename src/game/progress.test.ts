/*
 * Checks the plain rules behind the player's progress: fishing grounds, gear, vendors' lines and
 * hours, standing and the daily rolls. The functions are called directly with small made-up saves
 * and fixed random sources, without a scene. Many expected values sit right at a limit, so a
 * change to the tables or comparisons behind them shows up here.
 */
import { expect, test } from 'vitest';
import { rollDailyOrder, rollFishRun, rollLegendary } from './dailyRolls.ts';
import { reputationTier, saleReputation } from './reputation.ts';
import { defaultUpgradeLevels, fuelBurnRate, nextUpgrade, upgradeStats } from './upgrades.ts';
import { martaDiscount, vendorLine, vendorOpen } from './vendorTalk.ts';
import { speciesAllowed, zoneAt } from './zones.ts';

test('a point belongs to the first fishing ground that holds it', () => {
  expect([zoneAt(64, 30), zoneAt(0, 100), zoneAt(0, 900)]).toEqual(['home', 'bay', null]);
});

test('the fish of the next ground bite before it opens, those beyond it do not', () => {
  const fresh = { explore: { unlocked: { home: 1 } } };
  // Without a third argument the answer depends on the save alone; naming a ground, as below, can
  // let in fish such as the grunt that are otherwise refused.
  expect(['mullet', 'sergeant', 'grunt', 'tuna'].map(key => speciesAllowed(key as 'mullet', fresh))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  // At the pier the grunts bite from the first day, but not the big fish of the bay.
  expect([speciesAllowed('grunt', fresh, 'home'), speciesAllowed('tarpon', fresh, 'home')]).toEqual([
    true,
    false,
  ]);
  // Who sails out to the reef finds what lives there.
  expect(speciesAllowed('grunt', fresh, 'bay')).toBe(true);
});

test('gear follows the owned levels, also those that a save may hold', () => {
  // Levels of 99 and -3 lie outside any sensible range, and the gear must still come out with
  // usable numbers.
  const levels = { ...defaultUpgradeLevels(), line: 99, reel: -3, bait: 1 };
  expect(upgradeStats(levels)).toMatchObject({ lineKg: 50, reelSpeed: 1.1, biteMul: 1.15, holdKg: 30 });
  expect(upgradeStats(defaultUpgradeLevels())).not.toHaveProperty('biteMul');
  // An empty save counts as level 0, so the next rod is index 1.
  expect(nextUpgrade({}, 'rod')).toMatchObject({ index: 1, cost: 75 });
  expect(nextUpgrade(levels, 'line')).toBeNull();
});

test('a full throttle empties the small tank in about 25 minutes', () => {
  // 25.2 minutes for 40 units means about 0.0265 units a second; the result may be off by less
  // than 0.05 minutes.
  expect(40 / fuelBurnRate(1) / 60).toBeCloseTo(25.2, 1);
});

// Null means there is nothing to say. The id 'constructor' is a name that plain objects inherit,
// so a careless lookup would find something for it.
test.each([
  ['joe', 0, 18.5, 0, 'Joe has packed up for the day. Back at dawn.'],
  ['joe', 0, 22, 0, 'The fish stand is shuttered for the night.'],
  ['joe', 6, 5.2, 0, null],
  ['marta', 0, 7.2, 0, 'Marta has flipped the sign to closed. Open again at first light.'],
  ['marta', 0, 12, 5000, expect.stringMatching(/^I've been running/)],
  ['joe', 2, 12, 0, expect.stringMatching(/^Back again/)],
  ['constructor', 9, 12, 0, null],
])('%s with %i hearts at %f h says the right thing', (id, hearts, hour, reputation, line) => {
  expect(vendorLine(id, hearts, hour, reputation)).toEqual(line);
});

test('shops close on the hour, and Marta favours her friends', () => {
  // The opening hour itself counts as open and the closing hour as closed; an id without hours,
  // like the cat, is open at night too.
  expect([vendorOpen('joe', 5.5), vendorOpen('joe', 18.5), vendorOpen('cat', 3)]).toEqual([
    true,
    false,
    true,
  ]);
  const discount = (points: number) => martaDiscount({ friends: { marta: { points } } }, 'marta');
  expect([3, 4, 23].map(discount)).toEqual([0, 0.05, 1]);
});

test('standing grows with what is sold', () => {
  expect([saleReputation(1.2, 6), saleReputation(12, 198), saleReputation(0.9, 1)]).toEqual([8, 2384, 1]);
  expect([reputationTier(199), reputationTier(2000)]).toMatchObject([
    { index: 0 },
    { index: 3, label: 'Old hand' },
  ]);
});

test('a day rolls its order, run and legend', () => {
  // A source stuck at 0 makes the picks predictable and lets each chance succeed, while 0.46 and
  // 0.19 further down are already too high for a run or a legend.
  const first = () => 0;
  expect(rollDailyOrder(first)).toEqual({
    species: 'mullet',
    minKg: 0.94,
    mult: 1.5,
    done: false,
    premium: false,
  });
  expect(rollDailyOrder(first, 5)).toEqual({
    species: 'permit',
    minKg: 4.35,
    mult: 3,
    done: false,
    premium: true,
  });
  expect(rollFishRun(first)).toEqual({ species: 'silverside', mult: 2.5 });
  expect(rollLegendary(first)).toEqual({ species: 'sailfish', duration: 1200 });
  expect([rollFishRun(() => 0.46), rollLegendary(() => 0.19)]).toEqual([null, null]);
});
