/*
 * Checks the engine's canvas sizing, its focus style and its frame loop. Only the first test opens
 * the GPU; the loop test swaps the browser's frame requests for a stub and steps through frames by
 * hand.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { frameBlock } from '../gpu/frameBlock.ts';
import { Engine } from './Engine.ts';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  document.body.replaceChildren();
});

test('the canvas follows the window and the render scale', async () => {
  vi.stubGlobal('innerWidth', 1440);
  vi.stubGlobal('innerHeight', 900);
  const engine = new Engine(document.body);
  await engine.init();
  expect([engine.width, engine.height]).toEqual([1440, 900]);
  const listener = vi.fn();
  // Added after `init`, which resizes once itself, so just the call from `setRenderScale` is
  // counted.
  engine.onResize.push(listener);
  engine.setRenderScale(0.5);
  // Half of 1440 × 900 is 720 × 450 canvas pixels, while the style keeps the layout width.
  expect([engine.width, engine.height, engine.canvas.style.width]).toEqual([720, 450, '1440px']);
  expect(frameBlock.fields.outputResolution.value.toArray()).toEqual([720, 450]);
  expect(engine.camera.aspect).toBe(1.6);
  expect(listener).toHaveBeenCalledExactlyOnceWith(1440, 900);
});

test('a game that has the keys shows no frame round its view', () => {
  const { canvas } = new Engine(document.body);
  document.body.append(canvas);
  canvas.focus();
  expect([document.activeElement, canvas.matches(':focus-visible')]).toEqual([canvas, true]);
  expect(getComputedStyle(canvas).outlineStyle).toBe('none');
});

test('a frame that throws is reported, a pause is cut short, and the loop runs on until it is stopped', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  let next: FrameRequestCallback | undefined;
  // Holds the callback instead of running it; the 7 is the handle that `stop` must cancel.
  vi.stubGlobal('requestAnimationFrame', (callback: FrameRequestCallback) => {
    next = callback;
    return 7;
  });
  const cancel = vi.fn();
  vi.stubGlobal('cancelAnimationFrame', cancel);

  const engine = new Engine(document.body);
  const steps: number[] = [];
  engine.start(dt => {
    steps.push(dt);
    throw new Error('broken');
  });
  const now = performance.now();
  for (const time of [0, 20, 5020]) next?.(now + time);
  // The first step has no earlier frame to measure from, so the checks start at the second: 20 ms
  // give 0.02, and the 5 s pause is cut to 0.1.
  expect(steps[1]).toBeCloseTo(0.02, 6);
  expect(steps[2]).toBe(0.1);
  expect(engine.frame).toBe(3);
  expect(log).toHaveBeenCalledTimes(3);
  expect(log.mock.lastCall?.[0]).toBe('[engine] frame update failed:');
  engine.stop();
  // `start` calls `stop` too, before a frame is requested, so only the last cancel counts.
  expect(cancel).toHaveBeenLastCalledWith(7);
});
