/*
 * Runs the guide and its tips in a DOM, with a real shell and a test game, and moves time on by
 * calling update by hand. What has been seen passes between guides through localStorage, which
 * some tests fill beforehand to skip the opening pages. The compass names are checked at the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { press, testShell } from '../../testing/testShell.ts';
import { findPart } from '../../ui/elements.ts';
import type { UiShell } from '../../ui/UiShell.ts';
import { createTestGame } from '../testGame.ts';
import { compassPoint } from './compassPoint.ts';
import { GameGuide } from './GameGuide.ts';

let ui: UiShell;
beforeEach(() => {
  ui = testShell();
});
afterEach(() => ui.dispose());

const text = (selector: string) => findPart(ui.root, selector).textContent;

test('a first game opens the guide, once in its life', () => {
  const { game } = createTestGame();
  const minimap = { highlight: vi.fn() };
  const played = vi.fn();
  // Registered before the guide's own listener, so it stays uncalled only if the guide's capturing
  // one runs first and stops the event.
  window.addEventListener('keydown', played);
  const guide = new GameGuide(ui, game, minimap);
  void ui.showStartOverlay();
  // The start overlay covers the view, so these five seconds do not count towards the wait.
  guide.update(5);
  expect(guide.open).toBe(false);
  findPart(ui.root, '.qx-start').click();
  for (let t = 0; t < 0.9; t += 0.1) guide.update(0.1);
  expect([guide.open, guide.step]).toEqual([true, 0]);

  press('KeyI');
  press('ArrowLeft');
  press('Enter');
  press('Enter');
  game.world.player.position.set(49.9, 2, -32.6);
  guide.update(0.3);
  expect(minimap.highlight).toHaveBeenLastCalledWith(['joe', 'marta']);
  expect([text('.gm-guide-next'), text('[data-where=joe]')]).toEqual(["Let's fish", '42 m north']);
  press('Space');
  expect(guide.open).toBe(false);
  expect(played).not.toHaveBeenCalled();
  window.removeEventListener('keydown', played);

  // Closing the first guide stored the intro flag, so this one never starts its countdown.
  const later = new GameGuide(ui, game);
  later.update(5);
  expect(later.open).toBe(false);
  later.replay();
  expect([later.open, localStorage.getItem('saltmere.guide')]).toEqual([true, '{}']);
  press('Escape');
});

test.each([
  ['the settings', 'KeyH'],
  ['the help', 'F1'],
  ['photo mode, which would hide it', 'KeyP'],
])('the guide waits for the end of %s', (_, key) => {
  const guide = new GameGuide(ui, createTestGame().game);
  press(key);
  guide.update(5);
  expect(guide.open).toBe(false);
  press(key);
  guide.update(5);
  expect(guide.open).toBe(true);
  // An open guide stops key events at the window, which the other tests share.
  guide.close();
});

test('the guide frees the mouse for its buttons, however late the view locks it, and gives it back', () => {
  const guide = new GameGuide(ui, createTestGame().game);
  const view = document.createElement('canvas');
  const locked = vi.spyOn(document, 'pointerLockElement', 'get').mockReturnValue(null);
  const exit = vi.spyOn(document, 'exitPointerLock').mockReturnValue();
  const lock = vi.spyOn(view, 'requestPointerLock').mockResolvedValue();
  guide.show(0);
  guide.update(0.1);
  // The lock arrives after the guide has opened; the next update still releases it, because it
  // asks for the mouse in every frame.
  locked.mockReturnValue(view);
  guide.update(0.1);
  expect(exit).toHaveBeenCalledOnce();
  locked.mockReturnValue(null);
  findPart(ui.root, '.gm-guide .is-ghost').click();
  expect([guide.open, lock.mock.calls.length]).toEqual([false, 1]);
  vi.restoreAllMocks();
});

test('tips come one after the other, each once, and wait for open panels', () => {
  localStorage.setItem('saltmere.guide', '{"intro":true}');
  const { game, rod, joe, player } = createTestGame();
  const panels = { catchOpen: false, invOpen: false, standOpen: false };
  Object.assign(game, { hud: panels });
  const guide = new GameGuide(ui, game);
  const shown = () => (ui.root.querySelector('.gm-coach.is-on') ? text('.gm-coach p') : null);
  // Standing by Joe with the rod out queues two tips in one update, the rod's first.
  player.position.copy(joe.position);
  rod.equip(true);
  panels.invOpen = true;
  guide.update(0.1);
  expect(shown()).toBeNull();
  panels.invOpen = false;
  guide.update(0.1);
  expect(shown()).toMatch(/^Hold the left mouse button/);
  // Longer than the 7.5 seconds of a tip. This update only hides it, and the next one shows Joe's.
  guide.update(7.6);
  guide.update(0.1);
  expect(shown()).toBe('Joe buys your fish. E to see what he will pay.');
  // A panel cuts Joe's tip short, yet it counts as seen from the moment it appeared. Taking the
  // rod out again brings nothing either.
  panels.standOpen = true;
  guide.update(0.1);
  panels.standOpen = false;
  rod.equip(false);
  guide.update(0.1);
  rod.equip(true);
  guide.update(0.1);
  guide.update(0.1);
  expect(shown()).toBeNull();
});

test('a tip makes room when its moment is over, and one that comes too late waits for the next time', () => {
  localStorage.setItem('saltmere.guide', '{"intro":true}');
  const { game, rod } = createTestGame();
  const guide = new GameGuide(ui, game);
  const pass = () => {
    // One frame may hide the old tip and only the next shows the new one, so a single update would
    // not do.
    for (let frame = 0; frame < 3; frame++) guide.update(0.1);
    return ui.root.querySelector('.gm-coach.is-on') && text('.gm-coach p');
  };
  rod.equip(true);
  expect(pass()).toMatch(/wind up/);
  rod.setState('floating');
  game.angling.bite = { phase: 'nibble', t: 9, species: 'grunt', kg: 1, nibbles: 1, pulse: 0 };
  expect(pass()).toMatch(/nibbling/);
  game.angling.bite = { phase: 'take', t: 9, species: 'grunt', kg: 1 };
  game.angling.strike();
  expect(pass()).toMatch(/to reel/);

  guide.tip('nibble');
  guide.replay();
  press('Escape');
  game.angling.cancelLine();
  // With no fight on, this tip is late and leaves the queue unshown. Its flag is not stored, so
  // the next fight can still bring it up.
  guide.tip('fishOn');
  expect(pass()).toBeNull();
  expect(localStorage.getItem('saltmere.guide')).not.toMatch('fishOn');
});

test.each([
  [10, -10, 'north-east'],
  [0, 10, 'south'],
  [-10, 0, 'west'],
  [-1, -10, 'north'],
])('from the middle, (%d, %d) lies %s', (x, z, name) => {
  expect(compassPoint(0, 0, x, z)).toBe(name);
});
