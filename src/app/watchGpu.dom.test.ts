import { afterEach, expect, test, vi } from 'vitest';
import { GPU } from '../gpu/GPU.ts';
import { watchGpu } from './watchGpu.ts';

afterEach(() => {
  vi.useRealTimers();
  sessionStorage.clear();
  GPU.onLost = null;
});

test('a lost GPU restarts the page once; when it is lost again soon, the screen says so', () => {
  vi.useFakeTimers({ now: 1e12 });
  const shell = { setLoadingError: vi.fn(), showRestart: vi.fn() };
  const reload = vi.fn();
  watchGpu(shell, reload);
  GPU.onLost?.();
  vi.advanceTimersByTime(60_000);
  GPU.onLost?.();
  vi.advanceTimersByTime(60_000);
  expect([reload, shell.showRestart, shell.setLoadingError].map(call => call.mock.calls.length)).toEqual([
    1, 1, 1,
  ]);
  vi.advanceTimersByTime(3_600_000);
  GPU.onLost?.();
  vi.advanceTimersByTime(10_000);
  expect(reload).toHaveBeenCalledTimes(2);
});
