/*
 * Runs the loading screen on a page that has just the parts it looks up. Fake timers drive its
 * clock and its frames, so a wait of forty seconds passes at once and the percentages come out the
 * same each time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { findPart } from './elements.ts';
import { LoadingScreen } from './LoadingScreen.ts';

/**
 * Shared by the tests and not cleared between them, so the count of one call holds while a single
 * test clicks.
 */
const reload = vi.fn();
let loading: LoadingScreen;

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.setItem('saltmere.settings.language', 'en');
  document.body.innerHTML = `<div id="loader">${['status', 'pct', 'time', 'fill', 'note']
    .map(part => `<p class="loader-${part}"></p>`)
    .join('')}</div>`;
  loading = new LoadingScreen(reload);
});

afterEach(() => vi.useRealTimers());

const text = (part: string) => findPart(document, `.loader-${part}`).textContent;
const loader = () => findPart(document, '#loader');

test('the bar creeps on while the shaders compile, and never back', () => {
  loading.setLoading(0.36, 'Preparing the shaders…');
  vi.advanceTimersByTime(2000);
  loading.setLoading(0.36, 'Compiling shaders…', 0.95);
  expect(loader().classList).toContain('is-compiling');
  vi.advanceTimersByTime(20_000);
  // The stage creeps from about 0.37 towards 0.95 with a time constant of 40 s: after 20 s it has
  // gone 39% of the way, to nearly 0.60.
  expect(Number.parseInt(text('pct') ?? '', 10)).toBeGreaterThanOrEqual(59);
  vi.advanceTimersByTime(20_000);
  expect(Number.parseInt(text('pct') ?? '', 10)).toBeLessThan(76);
  const shown = text('pct');
  loading.setLoading(0.1, 'Warming up…');
  expect(text('pct')).toBe(shown);
  // The clock counts from the first call and not from the last stage: 2 + 20 + 20 seconds.
  expect(text('time')).toBe('0:42');
  expect(loader().classList).not.toContain('is-compiling');
});

test('a failure stays as it is, in plain text, until a click', () => {
  loading.setLoading(0.5);
  loading.setLoadingError('no <b>GPU</b>');
  vi.advanceTimersByTime(5000);
  expect(text('status')).toBe('no <b>GPU</b>');
  // The first paint has no earlier frame to measure from and shows 0%; frames still running would
  // have raised it.
  expect(text('pct')).toBe('0%');
  expect(text('note')).toMatch(/^Startup failed/);
  loader().click();
  expect(reload).toHaveBeenCalledOnce();
});

test('everyone who waits for the end resumes once the screen is gone', async () => {
  const gone = loading.hideLoader();
  expect(loading.hideLoader()).toBe(gone);
  expect(text('pct')).toBe('100%');
  vi.advanceTimersByTime(920);
  await gone;
  expect(loader().style.display).toBe('none');
  document.body.replaceChildren();
  // Without `#loader` there is no fade to wait for, so this resolves though no timer is advanced.
  await new LoadingScreen().hideLoader();
});
