/*
 * Runs AppTest on a test game with a mock display, and checks the state and the panels that each
 * choice leaves behind. Every test calls setUp for a fresh game, with spies that count saves and
 * change events.
 */
import { expect, test, vi } from 'vitest';
import type { GameDisplay, GameVendor } from '../../game/GameWorld.ts';
import { speciesKeys } from '../../game/species.ts';
import { createTestGame } from '../../game/testGame.ts';
import { AppTest } from './AppTest.ts';

function setUp() {
  const { game, state, run } = createTestGame();
  const panels = { invOpen: false, standOpen: false, vendor: undefined as GameVendor | undefined };
  // Like the real one: one panel at a time.
  game.hud = Object.assign(panels, {
    openStand: (vendor: GameVendor) => Object.assign(panels, { invOpen: false, standOpen: true, vendor }),
    closeStand: () => Object.assign(panels, { standOpen: false }),
    update: vi.fn(),
    // Opening the bag closes the stand, but closing the bag leaves the stand as it is. The second
    // run of "all" depends on this.
    toggleInventory: (open = !panels.invOpen) =>
      Object.assign(panels, { invOpen: open, standOpen: panels.standOpen && !open }),
  }) as unknown as GameDisplay;
  const changed = vi.fn();
  state.onChange(changed);
  const save = vi.spyOn(state, 'save');
  return { app: { game }, state, panels, changed, save, run };
}

test('all twice leaves the same rich state, and the bag closed', () => {
  const { app, state, panels } = setUp();
  const selfTest = new AppTest(app, 'all');
  selfTest.run();
  const first = JSON.stringify(state);
  expect(panels.invOpen).toBe(true);
  expect(state).toMatchObject({ money: 10_000, reputation: 6000, day: 10, legendary: { duration: 1200 } });
  expect(state.inventory.map(({ species }) => species)).toEqual(speciesKeys);
  // An empty list means that the rich state leaves no achievement still to be earned.
  expect(state.checkAchievements()).toEqual([]);
  selfTest.run();
  expect(JSON.stringify(state)).toBe(first);
  // The bag was open before the second run, so run asks for it to be closed: the shop opens, and
  // the bag does not cover it.
  expect(panels).toMatchObject({ invOpen: false, standOpen: true });
});

// An unknown name such as "nothing" selects no part, yet the run still saves and emits once.
test.each([
  ['shop', { standOpen: true, vendor: { id: 'marta' } }],
  ['inv', { invOpen: true }],
  ['nothing', { invOpen: false, standOpen: false }],
])('%s leaves the state as it is, stores it and tells of it', (which, expected) => {
  const { app, state, panels, changed, save } = setUp();
  const before = JSON.stringify(state);
  new AppTest(app, which).run();
  expect(JSON.stringify(state)).toBe(before);
  expect(panels).toMatchObject(expected);
  expect(save).toHaveBeenCalledOnce();
  expect(changed).toHaveBeenCalledOnce();
});

test('the shop stays open for who looks at it', () => {
  const { app, panels, run } = setUp();
  new AppTest(app, 'shop').run();
  // Lets the game go on, which would close the stand if the player were not before the counter.
  run(1);
  expect(panels.standOpen).toBe(true);
});
