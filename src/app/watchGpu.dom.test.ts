/*
 * Plays page starts one after another against a fake clock and a mocked `reload`. Session storage
 * outlives each `openPage`, so a later start finds the times that an earlier one stored, and these
 * decide between a restart and a message.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GPU } from '../gpu/GPU.ts';
import { findPart } from '../ui/elements.ts';
import { LoadingScreen } from '../ui/LoadingScreen.ts';
import { restartOnce, watchGpu } from './watchGpu.ts';

afterEach(() => {
  vi.useRealTimers();
  sessionStorage.clear();
  reload.mockClear();
  GPU.onLost = null;
});

const reload = vi.fn();

/** The page as it is after each start. */
function openPage() {
  document.body.innerHTML = `<div id="loader">${['status', 'pct', 'time', 'fill', 'note']
    .map(part => `<p class="loader-${part}"></p>`)
    .join('')}</div>`;
  const screen = new LoadingScreen(reload);
  watchGpu(screen, reload);
  return { screen, told: () => findPart(document, '.loader-status').textContent };
}

test('a lost GPU restarts the page once; when it fails again soon, the screen says that it stopped', () => {
  // The clock must start far from 0: a time that was never stored reads as 0, and would count as
  // recent during the first 600 000 ms.
  vi.useFakeTimers({ now: 1e12 });
  localStorage.setItem('saltmere.settings.language', 'en');
  const first = openPage();
  GPU.onLost?.();
  // A start that was under way fails too, and must neither say so nor restart again.
  restartOnce(first.screen, 'No WebGPU adapter found.', reload);
  first.screen.setLoading(0.5, 'Growing the reef…');
  expect(first.told()).toMatch(/restarting/);
  // Long enough for the reload delay of 1.8 s, yet within the ten minutes that count as soon.
  vi.advanceTimersByTime(60_000);
  expect(reload).toHaveBeenCalledTimes(1);

  const second = openPage();
  GPU.onLost?.();
  second.screen.setLoading(0.5, 'Growing the reef…');
  expect(second.told()).toMatch(/stopped twice/);
  const third = openPage();
  // A loss is on record, so it outweighs the reason given here.
  restartOnce(third.screen, 'No WebGPU adapter found.', reload);
  expect(third.told()).toMatch(/stopped twice/);
  vi.advanceTimersByTime(60_000);
  expect(reload).toHaveBeenCalledTimes(1);

  // An hour outlasts the ten minutes, so a restart is allowed again.
  vi.advanceTimersByTime(3_600_000);
  openPage();
  GPU.onLost?.();
  vi.advanceTimersByTime(10_000);
  expect(reload).toHaveBeenCalledTimes(2);
});

test('a page without a graphics card tries once more, then tells why it does not start', () => {
  vi.useFakeTimers({ now: 1e12 });
  restartOnce(openPage().screen, 'No WebGPU adapter found.', reload);
  const second = openPage();
  restartOnce(second.screen, 'No WebGPU adapter found.', reload);
  // No loss was stored here, so the reason itself is shown.
  expect(second.told()).toBe('No WebGPU adapter found.');
});
