/*
 * Derives a new save from a given one, with progress taken from the game's tables and fixed
 * numbers. Nothing is added to the old values, so a second pass gives the same result as the
 * first.
 */
import { achievementTable } from '../../game/achievements.ts';
import { rollLegendary } from '../../game/dailyRolls.ts';
import { fishLengthCm, fishValue } from '../../game/fishMeasures.ts';
import type { CatchLog, SaveRecord } from '../../game/saveRecord.ts';
import { speciesKeys, speciesTable } from '../../game/species.ts';
import { defaultUpgradeLevels, upgradeTable, upgradeTracks } from '../../game/upgrades.ts';
import { type ZoneDays, zoneIds } from '../../game/zones.ts';

/** The same game, but everything is earned, owned, caught and explored. */
export function richSave(save: SaveRecord): SaveRecord {
  const upgrades = defaultUpgradeLevels();
  // Levels count from 0: a track with four entries ends at 3.
  for (const track of upgradeTracks) upgrades[track] = upgradeTable[track].levels.length - 1;

  const log: CatchLog = {};
  for (const key of speciesKeys) {
    const bestKg = speciesTable[key].kg[1];
    log[key] = { count: 1, bestKg, bestCm: Math.round(fishLengthCm(key, bestKg)) };
  }
  // One fish of middle weight per species, with ids from 1: three species get 1 to 3, and nextId
  // becomes 4.
  const inventory = speciesKeys.map((species, index) => {
    const [least, most] = speciesTable[species].kg;
    const kg = (least + most) / 2;
    return {
      id: index + 1,
      species,
      kg,
      cm: Math.round(fishLengthCm(species, kg)),
      value: fishValue(species, kg),
      caughtAt: 12,
      record: false,
      cooked: false,
    };
  });
  // Spread separately into visited and unlocked below, so that the two do not share one object.
  const days: ZoneDays = Object.fromEntries(zoneIds.map(id => [id, 1]));

  // The old save comes first, so the fields after it win and those not named here survive.
  return {
    ...save,
    money: 10_000,
    upgrades,
    log,
    achievements: Object.fromEntries(achievementTable.map(({ id }) => [id, true])),
    friends: { joe: { points: 20 }, marta: { points: 20 } },
    explore: { visited: { ...days }, unlocked: { ...days } },
    reputation: 6000,
    legendary: rollLegendary(() => 0.05) ?? { species: 'sailfish', duration: 1200 },
    inventory,
    nextId: inventory.length + 1,
    weather: 'clear',
    day: 10,
    fishRun: { species: 'yellowtail', mult: 2 },
  };
}
