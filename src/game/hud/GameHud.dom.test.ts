/*
 * Drives the game's interface through a test game and a test shell, and judges it mostly by the
 * texts and classes a player would meet. Every test gets a new shell, game and hud, and the shell
 * is disposed of afterwards. The small helpers look up the shell when they are called, so they
 * read the one of the running test. Clicks and checks follow each other without waiting, which
 * holds the hud to redrawing at once.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { testShell } from '../../testing/testShell.ts';
import { findPart } from '../../ui/elements.ts';
import type { UiShell } from '../../ui/UiShell.ts';
import type { CatchRecord } from '../GameState.ts';
import type { HudFrameState } from '../GameWorld.ts';
import { createTestGame } from '../testGame.ts';
import { fightCall } from './FightGauge.ts';
import { GameHud } from './GameHud.ts';

let ui: UiShell;
let hud: GameHud;
let game: ReturnType<typeof createTestGame>;

beforeEach(() => {
  ui = testShell();
  game = createTestGame();
  hud = new GameHud(ui, game.game);
  // The hud needs the game to be built, so the game can only be told of its hud afterwards.
  game.game.hud = hud;
});

afterEach(() => ui.dispose());

const frame: HudFrameState = {
  fuel: null,
  sonar: null,
  fight: null,
  casting: false,
  power: 0,
  bite: false,
  aiming: false,
};
const text = (selector: string) => findPart(ui.root, selector).textContent;
const isOn = (selector: string) => findPart(ui.root, selector).classList.contains('is-on');
const buttons = (panel: string) => [...ui.root.querySelectorAll<HTMLButtonElement>(`${panel} button`)];
const button = (panel: string, label: string) => {
  // Matching the start of the label lets a price stand for a whole button. "Sell" also fits "Sell
  // all", so the first in the document is taken.
  const found = buttons(panel).find(({ textContent }) => textContent?.startsWith(label));
  if (!found) throw new Error(`no button ${label}`);
  return found;
};

test('a fresh game has an empty purse, and gauges of the boat only aboard', () => {
  hud.update(frame, 0);
  expect([text('.gm-money'), text('.gm-cooler b'), text('.gm-energy b')]).toEqual([
    '$0',
    '0.0 / 30 kg',
    '100',
  ]);
  expect([isOn('.gm-fuel'), isOn('.gm-sonar')]).toEqual([false, false]);
  // 5 of 40 litres is 0.125 of the tank, under the 0.15 at which the bar warns. A fish value of
  // 0.49 over four dots is 1.96, rounded to two.
  hud.update({ ...frame, fuel: { litres: 5, tank: 40 }, sonar: { depth: 7.04, fish: 0.49 } }, 0);
  expect([text('.gm-fuel b'), text('.gm-sonar')]).toEqual(['5 L', 'Sonar7.0 m●●○○']);
  expect(findPart(ui.root, '.gm-fuel').classList).toContain('is-low');
});

// The rows sit close to the limits: 0.87 is above the band but not yet over 0.88, 0.3 is the
// band's lower end, and the second row meets two conditions at once to fix their order.
test.each([
  [0.87, 0, 'Reel in'],
  [0.9, 0.9, 'Ease off!'],
  [0.6, 0.6, "It's running!"],
  [0.1, 0, 'Slack line!'],
  [0.3, 0, 'Good pressure'],
])('at a tension of %d and a surge of %d one hears "%s"', (tension, surge, call) => {
  expect(fightCall({ tension, surge, band: [0.3, 0.85] })[0]).toBe(call);
});

test('the cooler stays shut while a picture is taken', () => {
  // The calls pass no argument, because only the default of toggleInventory() looks at photo mode.
  ui.setPhotoMode(true);
  hud.toggleInventory();
  expect(hud.invOpen).toBe(false);
  ui.setPhotoMode(false);
  hud.toggleInventory();
  expect(hud.invOpen).toBe(true);
});

test('the cooler opens on a damaged save, and shows what is left of it', () => {
  const { state } = game;
  // Fields are absent or of the wrong type: the fish has no length, one day is an object, another
  // a string, and the points are negative.
  const damaged = {
    v: 1,
    inventory: [{ species: 'grunt', kg: 1, cooked: null }],
    log: { grunt: { count: 1 } },
    friends: { joe: { points: -3 } },
    explore: { unlocked: { home: {}, reef: 2 }, visited: { bay: 'x' } },
  };
  expect(state.fromJSON(damaged)).toBe(true);
  hud.toggleInventory(true);
  const list = text('.gm-inventory .gm-list');
  expect(list).not.toMatch(/undefined|null|NaN|object/);
  // The days that are no numbers come out as day 1 while the valid 2 is kept, and -3 points show
  // as five empty hearts.
  expect(list).toMatch(/The bayunlocked day 1The reefunlocked day 2Open bayvisited day 1.*Joe♡♡♡♡♡/);
});

test('a fish is sold, and its row gone, before the click returns', () => {
  const { state, joe } = game;
  state.addFish('grunt', 1);
  state.addFish('jack', 5);
  hud.toggleInventory(true);
  hud.openStand(joe);
  expect([hud.invOpen, hud.standOpen]).toEqual([false, true]);
  button('.gm-stand', 'Sell').click();
  // Counted straight after the click, so a redraw put off to a later frame would fail here.
  expect(ui.root.querySelectorAll('.gm-stand .gm-fish')).toHaveLength(1);
  expect(text('.gm-money')).toBe(`$${state.money}`);
  button('.gm-stand', 'Sell all').click();
  expect(state.inventory).toEqual([]);
  expect(button('.gm-stand', 'Sell all').disabled).toBe(true);
  button('.gm-stand', 'Leave').click();
  expect(hud.standOpen).toBe(false);
});

test('Marta takes something off for her friends, and sells only to those who can pay', () => {
  const { state, marta } = game;
  state.friends.marta.points = 5;
  // The money equals the reduced price exactly, which must be enough to buy, and leaves 0
  // afterwards.
  state.money = 68;
  state.fuel = 39.6;
  hud.openStand(marta);
  const rod = button('.gm-stand', '$68 (-$7)');
  expect(rod.disabled).toBe(false);
  expect(button('.gm-stand', '$108').disabled).toBe(true);
  expect(text('.gm-ware .gm-note')).toBe('Full');
  rod.click();
  expect([state.upgrades.rod, state.money]).toEqual([1, 0]);
  state.fuel = 20;
  // Setting the fuel directly tells nobody, so the change has to be announced before the stand is
  // drawn again. The tank now has room, but the rod took the last money and "Fill" stays off.
  state.emit();
  expect(button('.gm-stand', 'Fill').disabled).toBe(true);
});

const grunt: CatchRecord = {
  species: 'grunt',
  kg: 0.95,
  cm: 63,
  value: 7,
  newSpecies: false,
  record: false,
  prevBestKg: 0.5,
  prevBestCm: 30,
  kept: true,
};

test.each([
  [{}, 'Catch', 'Your best: 0.50 kg · 30 cm'],
  [{ newSpecies: true }, 'New species', 'First one in your fish log.'],
  [{ record: true }, '★ New record', 'Previous best 0.50 kg · 30 cm. Beaten by 0.45 kg.'],
  [{ record: true, kept: false }, '★ New record', 'No room in the cooler · you let it go'],
])('the card of a catch with %j', (change, badge, note) => {
  // Each row changes only the fields it is about; the rest comes from the plain grunt above.
  hud.showCatch({ ...grunt, ...change });
  expect([text('.gm-badge'), text('.gm-catch-note')]).toEqual([badge, note]);
  const stats = [...ui.root.querySelectorAll('.gm-stat')].map(({ textContent }) => textContent);
  // The value tile is left out, since its small text depends on whether the fish was kept.
  expect(stats.slice(0, 2)).toEqual(['Length63cm24.8 in', 'Weight0.95kg2.1 lb']);
  hud.hideCatch();
  expect([hud.catchOpen, isOn('.gm-catch')]).toEqual([false, false]);
});
