/*
 * Drives a whole shell with synthetic keys, pointer events and fake timers, then checks the state
 * it reports and the text and classes in its DOM. Each test works on the shell that beforeEach
 * puts into `ui`, and afterEach disposes of it and undoes the mocks.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { press, testShell } from '../testing/testShell.ts';
import { findPart } from './elements.ts';
import { UiShell } from './UiShell.ts';

let ui: UiShell;

beforeEach(() => {
  // Comes before the shell, so that timers set while it is built are fake as well.
  vi.useFakeTimers();
  ui = testShell();
});

afterEach(() => {
  ui.dispose();
  // The second call checks that dispose can be repeated without throwing.
  ui.dispose();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const text = (selector: string) => findPart(ui.root, selector).textContent;

test('the tab of the last run takes over when it comes', () => {
  // Stored before any tab exists: the choice has to wait until "sky" is added as the third.
  localStorage.setItem('saltmere.ui.tab', 'sky');
  const tabs = ['ocean', 'shore', 'sky', 'camera'].map(id => ui.addTab(id));
  expect(ui.activeTab).toBe(tabs[2]);
  // From sky to camera, then past the end and round to ocean.
  press('ArrowRight', tabs[2]?.btn);
  press('ArrowRight', tabs[3]?.btn);
  expect(ui.activeTab).toBe(tabs[0]);
  expect(localStorage.getItem('saltmere.ui.tab')).toBe('ocean');
  tabs[0]?.setVisible(false);
  expect(ui.activeTab).toBe(tabs[1]);
});

test('keys open and close the sheets, once a press', () => {
  const toggled = vi.fn();
  ui.onPanelToggle = toggled;
  press('KeyH');
  // If the repeat and Ctrl+H counted too, three toggles would leave the panel open just the same;
  // only the number of hook calls tells the difference.
  press('KeyH', document.body, { repeat: true });
  press('KeyH', document.body, { ctrlKey: true });
  expect(ui.panelOpen).toBe(true);
  expect(toggled).toHaveBeenCalledOnce();
  press('F1');
  expect([ui.helpOpen && ui.isPointerOverUI, ui.panelOpen]).toEqual([true, false]);
  press('KeyP');
  expect([ui.photoMode, ui.helpOpen]).toEqual([true, false]);
  press('KeyH');
  expect([ui.photoMode, ui.panelOpen]).toEqual([false, true]);
  press('Escape');
  expect(ui.panelOpen).toBe(false);
});

test('the sheets borrow the mouse of the view, and the last one gives it back', () => {
  const view = document.createElement('canvas');
  // Plays the browser's lock: the mocked exit clears it, but the mocked request does not set it
  // again, so the test does that by hand further down.
  let owner: Element | null = view;
  vi.spyOn(document, 'pointerLockElement', 'get').mockImplementation(() => owner);
  vi.spyOn(document, 'exitPointerLock').mockImplementation(() => {
    owner = null;
  });
  const lock = vi.spyOn(view, 'requestPointerLock').mockResolvedValue();
  press('KeyH');
  expect(owner).toBeNull();
  press('F1');
  ui.togglePanel(true);
  // Called directly, togglePanel closes the last sheet and keeps the mouse. The loan stays open
  // until the H and Escape below, which give it back once.
  ui.togglePanel(false);
  expect(lock).not.toHaveBeenCalled();
  press('KeyH');
  press('Escape');
  expect(lock).toHaveBeenCalledOnce();
  press('Escape');
  expect(lock).toHaveBeenCalledOnce();
  owner = view;
  // The help takes the mouse again, and photo mode, by closing the help, returns it a second time.
  press('F1');
  press('KeyP');
  expect(lock).toHaveBeenCalledTimes(2);
});

test('a focused button keeps Space from the game, but not H', () => {
  const game = vi.fn();
  window.addEventListener('keydown', game);
  const button = findPart(ui.rail, 'button');
  press('Space', button);
  expect(game).not.toHaveBeenCalled();
  press('KeyH', button);
  expect(game).toHaveBeenCalledOnce();
  expect(ui.panelOpen).toBe(true);
  window.removeEventListener('keydown', game);
});

test('the start overlay takes one key and hands over', async () => {
  const game = vi.fn();
  window.addEventListener('keydown', game);
  // Throws, to show that a failing callback neither keeps the overlay up nor rejects the promise.
  const first = vi.fn(() => {
    throw new Error('no lock');
  });
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  const started = ui.showStartOverlay(first);
  // A call while the overlay waits gets the same promise, and its own callback is dropped.
  expect(ui.showStartOverlay(vi.fn())).toBe(started);
  press('KeyH');
  expect([ui._start, ui.panelOpen]).toEqual([true, false]);
  press('Space', findPart(ui.helpEl, 'button'));
  expect(ui._start).toBe(true);
  press('Space', document.body, { key: ' ' });
  await started;
  expect(ui._start).toBe(false);
  expect(first).toHaveBeenCalledOnce();
  expect(report).toHaveBeenCalledWith('[UI] callback failed', expect.any(Error));
  // The one call is the H. Space on the help button stays in the sheet, and the Space that starts
  // is stopped before it gets here.
  expect(game).toHaveBeenCalledOnce();
  window.removeEventListener('keydown', game);
});

test('a long toast can be read to its end', () => {
  ui.toast('You pushed past your limit and passed out. You wake on the boardwalk at dawn.');
  // Text cut off at the side would make scrollWidth the larger of the two.
  const { scrollWidth, clientWidth } = findPart(ui.root, '.qx-toast-text');
  expect(scrollWidth).toBe(clientWidth);
});

test('equal toasts merge, and four are the most', () => {
  for (let i = 0; i < 3; i++) {
    // The first repeat comes at 800 ms, while the first toast of 1000 ms is still up.
    ui.toast('Time running', 1000);
    vi.advanceTimersByTime(800);
  }
  expect(ui.root.querySelectorAll('.qx-toast')).toHaveLength(1);
  for (const message of ['a', 'b', 'c', 'd']) ui.toast(message, 5000);
  // The fifth toast pushes out the oldest, which may still be in the page while it leaves.
  const live = [...ui.root.querySelectorAll('.qx-toast:not(.is-leaving)')];
  expect(live.map(toast => toast.textContent)).toEqual(['a', 'b', 'c', 'd']);
  vi.advanceTimersByTime(5400);
  expect(ui.root.querySelector('.qx-toast')).toBeNull();
});

// Either value yields the other: 1000 / 20 = 50 fps, and 1000 / 29.6 = 33.8 ms, worked out before
// 29.6 is rounded to 30.
test.each([
  [{ frameMs: 20 }, '50', '20.0 ms', 'good'],
  [{ fps: 40 }, '40', '25.0 ms', 'warn'],
  [{ fps: 29.6 }, '30', '33.8 ms', 'bad'],
])('%j shows %s fps', (stats, fps, ms, level) => {
  ui.setStats(stats);
  // A reading that follows at once must not replace the one on show.
  ui.setStats({ fps: 100 });
  expect([text('.qx-fps'), text('.qx-ms')]).toEqual([fps, ms]);
  expect(findPart(ui.root, '.qx-stats').dataset.level).toBe(level);
});

// The edges of rounding: 359.6 becomes 360 and shows as 000, N ends at 22.5, half of a 45 degree
// sector, and a tiny negative throttle shows no minus sign.
test.each([
  [{ heading: 359.6 }, '.qx-heading', '000°'],
  [{ heading: 22.4 }, '.qx-cardinal', 'N'],
  [{ heading: 22.5 }, '.qx-cardinal', 'NE'],
  [{ heading: -90 }, '.qx-cardinal', 'W'],
  [{ throttle: -0.005 }, '.qx-throttle-text', '0%'],
  [{ throttle: -0.5 }, '.qx-throttle-text', '−50%'],
  [{ speedKnots: -3.21 }, '.qx-speed', '3.2'],
])('the boat gauges show %j', (gauges, selector, shown) => {
  ui.setBoatGauges({ visible: true, ...gauges });
  expect(text(selector)).toBe(shown);
});

test('the red line begins above 86 %', () => {
  const redline = () => findPart(ui.root, '.qx-boat').classList.contains('is-redline');
  ui.setBoatGauges({ visible: true, rpm: 0.86 });
  expect(redline()).toBe(false);
  ui.setBoatGauges({ visible: true, rpm: 0.861 });
  expect(redline()).toBe(true);
});

test('in Chinese the texts, the mouse buttons and the language of the help change, the icons do not', () => {
  // The first shell has to go, or both would answer the window's events. With the storage empty,
  // the new one comes up in Chinese.
  ui.dispose();
  localStorage.clear();
  ui = new UiShell();
  ui.setPrompt('LMB', 'Reel in');
  ui.setMode('Boat · 3rd person');
  expect(text('.qx-prompt')).toBe('左键收线');
  expect(text('.qx-mode')).toBe('船上 · 第三人称');
  const icon = findPart(ui.root, '.qx-mode-ico').innerHTML;
  ui.setMode('Free camera');
  expect(findPart(ui.root, '.qx-mode-ico').innerHTML).not.toBe(icon);
  expect(text('.qx-help')).toContain('左键抛竿、提竿、收线');
});

test('the interface dims when nobody plays, and wakes at once', () => {
  // Idle means more than 5000 ms, looked at every 250, so the tick at 5250 is the first to dim.
  vi.advanceTimersByTime(5500);
  expect(ui.root.classList).toContain('is-idle');
  window.dispatchEvent(new PointerEvent('pointermove'));
  expect(ui.root.classList).not.toContain('is-idle');
});
