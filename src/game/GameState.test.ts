/*
 * Plays short games on GameState and checks hold, money, log, friendship and what comes back from
 * storage. A Map behind getItem and setItem stands for the browser's storage, so a test can
 * preload a text under SAVE_KEY or give one storage to two states to act out a restart. Tests of
 * play start from newGame, without an order of the day; those of damaged data build the state
 * themselves and load the text they wrote.
 */
import { expect, test, vi } from 'vitest';
import { GameState } from './GameState.ts';
import { SAVE_KEY } from './saveRecord.ts';

function memoryStorage(text?: string) {
  const entries = new Map<string, string>(text === undefined ? [] : [[SAVE_KEY, text]]);
  return {
    getItem: (key: string) => entries.get(key) ?? null,
    setItem: (key: string, value: string) => void entries.set(key, value),
  };
}

function newGame() {
  const state = new GameState(memoryStorage());
  // The constructor rolls an order at random. Left in place, it could add a bonus to a sale and
  // give Joe 6 points instead of 2.
  state.dailyQuest = null;
  return state;
}

test('the first grouper makes a name', () => {
  const state = newGame();
  state.addFish('grouper', 12);
  expect(state.lastCatch).toMatchObject({ newSpecies: true, record: false, kept: true });
  // The reputation is 25 for the new species plus what saleReputation gives for 12 kg sold at
  // $198, here 2384.
  expect(state.sell()).toMatchObject({
    total: 198,
    count: 1,
    reputation: 2409,
    tieredUp: true,
    tierAfter: 'Old hand',
  });
  expect([state.money, state.friends.joe.points, state.inventory.length]).toEqual([198, 2, 0]);
});

test('a fish that does not fit the hold is logged all the same', () => {
  const state = newGame();
  state.addFish('barracuda', 15);
  state.addFish('grouper', 14.5);
  // The hold carries 29.5 kg. Another 0.51 would make 30.01 and is refused, while 0.504 is rounded
  // to 0.5 first and makes 30, which fits.
  expect(state.addFish('mullet', 0.51)).toBeNull();
  expect(state.addFish('mullet', 0.504)).toMatchObject({ kg: 0.5, record: false });
  expect(state.log.mullet).toEqual({ count: 2, bestKg: 0.51, bestCm: expect.any(Number) });
});

test('the daily order pays for one fish', () => {
  const state = newGame();
  state.dailyQuest = { species: 'mullet', minKg: 0.94, mult: 2, done: false, premium: false };
  // The fish of 0.5 kg is too light, the first of 1 kg closes the order, and the second finds it
  // done.
  for (const kg of [0.5, 1, 1]) state.addFish('mullet', kg);
  expect(state.sell()).toMatchObject({ count: 3, bonus: 5, questDone: { species: 'mullet', bonus: 5 } });
  expect(state.friends.joe.points).toBe(6);
});

// Off the base of 1400 these are 0, 5 and 35 percent; in the last row the price stops at the one
// dollar that buy charges at least.
test.each([
  [3, 1400],
  [4, 1330],
  [10, 910],
  [23, 1],
])('Marta with %i points sells the turbo diesel for $%i', (points, price) => {
  const state = newGame();
  state.money = 2000;
  state.upgrades.engine = 1;
  state.friends.marta.points = points;
  expect(state.buy('engine')).toMatchObject({ cost: price, baseCost: 1400, speedMul: 1.3 });
  expect(state.money).toBe(2000 - price);
  expect(state.buy('engine')).toBeNull();
});

test('diesel is sold by the litre that the money buys; a bigger tank comes full', () => {
  const state = newGame();
  state.burn(30);
  state.money = 1.4;
  expect(state.refuel()).toBe(0);
  state.money = 10;
  // Ten litres were left of 40. The $10 pay for six whole litres at $9 together, so $1 remains.
  expect([state.refuel(), state.money, state.fuelL]).toEqual([6, 1, 16]);
  state.money = 150;
  state.buy('fuel');
  expect([state.fuel, state.fuelL]).toEqual([null, 80]);
});

test('grounds open one after the other', () => {
  const state = newGame();
  for (const key of ['mullet', 'sergeant', 'tuna'] as const) state.addFish(key, 0.4);
  // A catch from the open ground is already among these three, yet that ground waits until the
  // grunt has opened the bay.
  expect(state._recomputeExplore()).toEqual(['reef']);
  state.addFish('grunt', 0.4);
  expect(state._recomputeExplore()).toEqual(['bay', 'open']);
});

test('listeners hear of a change until they leave, and achievements come once', () => {
  const state = newGame();
  const listener = vi.fn();
  const leave = state.onChange(listener);
  state.addFish('mullet', 1);
  expect(state.checkAchievements().map(({ id }) => id)).toEqual(['firstCatch']);
  expect(state.checkAchievements()).toEqual([]);
  // One call comes from addFish and one from the first check; the second check earns nothing and
  // stays silent.
  expect(listener).toHaveBeenCalledTimes(2);
  leave();
  state.gainEnergy(1);
  expect(listener).toHaveBeenCalledTimes(2);
});

test('a game survives a restart', () => {
  const storage = memoryStorage();
  const state = new GameState(storage);
  state.addFish('jack', 4);
  state.visit(64, 30);
  // Both rolls are set to real values because fromJSON replaces a missing legendary with a new
  // roll and keeps the present order when none is stored.
  state.legendary = { species: 'sailfish', duration: 300 };
  state.dailyQuest = { species: 'permit', minKg: 4.35, mult: 3, done: false, premium: true };
  state.save();
  const restarted = new GameState(storage);
  expect(restarted.load()).toBe(true);
  expect(restarted.toJSON()).toEqual(state.toJSON());
});

test('a damaged save gives what is sound of it', () => {
  const fish = { species: 'mullet', kg: 1 };
  const state = new GameState(
    memoryStorage(
      JSON.stringify({
        v: 1,
        money: 'much',
        inventory: [
          { ...fish, id: 'mullet' },
          { ...fish, id: 4 },
          { ...fish, id: 4 },
          { ...fish, id: 2 ** 53 - 1 },
          { ...fish, kg: 1e308, id: 6 },
          { species: 'constructor', kg: 1, id: 5 },
          null,
        ],
        log: { jack: { count: 2, bestKg: 3 }, grunt: null, coelacanth: { count: 1 } },
        energy: 150,
        day: 3.7,
        reputation: -5,
        legendary: { species: 'sailfish', duration: 0.4 },
        friends: { joe: { points: 2.9 } },
        nextId: 3,
      }),
    ),
  );
  expect(state.load()).toBe(true);
  expect(state).toMatchObject({ money: 0, energy: 100, day: 3, reputation: 0, legendary: { duration: 1 } });
  expect(state.friends).toEqual({ joe: { points: 2 }, marta: { points: 0 } });
  expect(state.log).toEqual({
    jack: { count: 2, bestKg: 3, bestCm: expect.any(Number) },
    coelacanth: { count: 1 },
  });
  // The stored nextId of 3 lies below ids already in use, so this catch shows whether the new fish
  // still gets an id of its own.
  state.addFish('mullet', 1);
  const ids = state.inventory.map(({ id }) => id);
  expect(ids.every(Number.isInteger) && new Set(ids).size === 5).toBe(true);
});

/**
 * The length of 46 and the value of 5 are what a 1 kg mullet works out to, so a row that spoils
 * them expects them back.
 */
const fish = { id: 1, species: 'mullet', kg: 1, cm: 46, value: 5, caughtAt: 9, record: true, cooked: true };
const order = { species: 'mullet', minKg: 1, mult: 2, done: false, premium: false };

test.each([
  ['money', -40, 0],
  ['friends', { joe: { points: -3 }, marta: null }, { joe: { points: 0 }, marta: { points: 0 } }],
  ['fuel', -5, 0],
  ['inventory', [{ ...fish, record: undefined, cooked: 'yes' }], [{ ...fish, record: false, cooked: false }]],
  ['inventory', [{ ...fish, cm: -1, value: '<b>', caughtAt: null }], [{ ...fish, caughtAt: 12 }]],
  ['log', { mullet: { count: -2, bestKg: 1e9 } }, { mullet: { count: 0, bestKg: 0 } }],
  ['dailyQuest', { ...order, mult: -9 }, { ...order, mult: 1 }],
  ['fishRun', { species: 'jack', mult: -2 }, null],
  ['explore', { visited: { reef: '<b>' }, unlocked: 7 }, { visited: { reef: 1 }, unlocked: { home: 1 } }],
])('damaged %s: %j is read as %j', (field, stored, expected) => {
  const state = new GameState(memoryStorage(JSON.stringify({ v: 1, [field]: stored })));
  expect(state.load()).toBe(true);
  expect(state.toJSON()).toHaveProperty(field, expected);
});

// One text has another version, one makes JSON.parse throw, and one parses to null; the new game
// must stay untouched in each case.
test.each(['{"v":2,"money":7}', '{broken', 'null'])('%s is no save', text => {
  const state = new GameState(memoryStorage(text));
  expect([state.load(), state.money]).toEqual([false, 0]);
});
