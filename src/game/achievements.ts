/*
 * Defines the achievements and finds those that a game meets. Each table entry carries a test that
 * only reads the state, mostly through the helpers that sum up the catch log. earnedAchievements
 * returns whatever holds at the moment, including what was earned long ago;
 * GameState.checkAchievements drops the known ones and remembers the rest.
 */
import type { GameState } from './GameState.ts';
import { speciesKeys } from './species.ts';

export interface Achievement {
  /**
   * GameState stores this in the saved game, so changing one would let players earn the same
   * achievement again.
   */
  id: string;
  name: string;
  hint: string;
  earned: (state: GameState) => boolean;
}

/** Log entries of the species of these waters. */
function logged(state: GameState) {
  // Going through speciesKeys leaves out log entries under other names, which a loaded game may
  // contain.
  return speciesKeys.filter(key => Object.hasOwn(state.log, key)).map(key => state.log[key]);
}

function speciesCaught(state: GameState): number {
  // An entry can exist with a count of 0, so its presence alone proves no catch.
  return logged(state).filter(entry => (entry?.count ?? 0) > 0).length;
}

function fishCaught(state: GameState): number {
  return logged(state).reduce((sum, entry) => sum + (entry?.count ?? 0), 0);
}

function heaviestKg(state: GameState): number {
  // The leading 0 is the answer for an empty log, where Math.max would otherwise give -Infinity.
  return Math.max(0, ...logged(state).map(entry => entry?.bestKg ?? 0));
}

export const achievementTable: readonly Achievement[] = [
  {
    id: 'firstCatch',
    name: 'First catch',
    hint: 'Land your first fish',
    earned: state => fishCaught(state) >= 1,
  },
  {
    id: 'species10',
    name: 'Island angler',
    hint: 'Catch 10 different species',
    earned: state => speciesCaught(state) >= 10,
  },
  {
    id: 'speciesAll',
    name: 'Complete log',
    hint: 'Catch every species in these waters',
    // Both sides rest on speciesKeys, so a foreign log entry can't make up for a species still to
    // be caught.
    earned: state => speciesCaught(state) >= speciesKeys.length,
  },
  {
    id: 'heavy10',
    name: 'Heavyweight',
    hint: 'Land a fish over 10 kg',
    earned: state => heaviestKg(state) >= 10,
  },
  {
    id: 'heavy25',
    name: 'Sea monster',
    hint: 'Land a fish over 25 kg',
    earned: state => heaviestKg(state) >= 25,
  },
  {
    id: 'hundred',
    name: 'Old salt',
    hint: 'Catch 100 fish in all',
    earned: state => fishCaught(state) >= 100,
  },
  {
    id: 'thousand',
    name: 'Money in the bank',
    hint: 'Hold $1,000 at once',
    // Looks at the money in hand now; spending it later doesn't take the achievement away.
    earned: state => state.money >= 1000,
  },
  {
    id: 'outfitted',
    name: 'Fully outfitted',
    hint: 'Own the best rod, reel and line',
    earned: ({ upgrades }) => upgrades.line >= 3 && upgrades.reel >= 2 && upgrades.rod >= 2,
  },
  {
    id: 'captain',
    name: 'Captain',
    hint: 'Fit the turbo diesel',
    earned: state => state.upgrades.engine >= 2,
  },
  {
    id: 'gathered',
    name: 'Forager',
    hint: 'Pick up 10 forage items off the beach',
    // advanceDay empties this list, so the count covers one day.
    earned: state => state.forageTaken.length >= 10,
  },
  {
    id: 'coconuts',
    name: 'Tree mail',
    hint: 'Find a coconut on the beach',
    earned: state => state.forageTaken.some(item => item.kind === 'coconut'),
  },
  {
    id: 'sailfish',
    name: 'Tale of the sailfish',
    hint: 'Land a legendary sailfish',
    earned: state => (state.log.sailfish?.count ?? 0) > 0,
  },
  {
    id: 'marlin',
    name: 'Marlin country',
    hint: 'Land a legendary blue marlin',
    earned: state => (state.log.blueMarlin?.count ?? 0) > 0,
  },
];

export function earnedAchievements(state: GameState): Achievement[] {
  return achievementTable.filter(achievement => achievement.earned(state));
}
