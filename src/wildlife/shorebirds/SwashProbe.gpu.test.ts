/*
 * Runs the swash probe on a real GPU against a test beach. Each step sets point 3 and updates the
 * probe between the start and the submission of a frame; answers arrive asynchronously, so the
 * tests wait for `valid`. Time moves only where a test changes it.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ShoreWaves } from '../../shore/waves/ShoreWaves.ts';
import { testBeach } from '../../shore/waves/testBeach.ts';
import { createSwashSample, SwashProbe } from './SwashProbe.ts';

beforeAll(() => GPU.init());

const { time } = sharedUniforms;
const createProbe = () => new SwashProbe({ shore: new ShoreWaves(testBeach), terrainGPU: testBeach });

/** Some frames, as far as the probe is concerned. */
function step(probe: SwashProbe, frames = 1) {
  for (let i = 0; i < frames; i++) {
    GPU.beginFrame();
    probe.set(3, 0, -3);
    probe.update();
    GPU.submit();
  }
}

test('a point on the sand learns how far the waves reach, and when the next one comes', async () => {
  time.value = 100.8;
  const probe = createProbe();
  const sample = createSwashSample();
  expect(probe.get(3, sample)).toBeUndefined();
  step(probe);
  await vi.waitUntil(() => probe.valid, 20_000);
  // Point 4 was never set, so it stays unknown although an answer has come.
  expect(probe.get(4, sample)).toBeUndefined();
  expect(probe.get(3, sample)).toBe(sample);
  expect([sample.x, sample.z, sample.age]).toEqual([0, -3, 0]);
  expect(sample.inland).toBeCloseTo(3 / 15 / 0.066, 3);
  // 0.2 periods after its arrival the wave is on its way up.
  expect(sample.speed).toBeGreaterThan(0.3);
  expect(sample.runup).toBeGreaterThan(0.35);
  expect(sample.next).toBeCloseTo((1 - sample.tau) * 9);
  const { runup, speed } = sample;
  time.value += 0.1;
  expect(probe.get(3, sample)?.runup).toBeCloseTo(runup + 0.1 * speed, 4);
});

test('when the wave that was asked about is over, the next one runs up', async () => {
  const probe = createProbe();
  step(probe);
  await vi.waitUntil(() => probe.valid, 20_000);
  // Overwrites the answer for point 3, which starts at 4 * 3 = 12. One second later the phase is
  // 0.95 + 1/9 = 1.061, so the next wave is 0.55 s old and reaches 0.35 + 3.2 * 0.55 * (1 - 0.55 /
  // 6) = 1.9487.
  probe.cpu.set([0.35, 1, 0, 0.95], 12);
  probe.resultTime = time.value - 1;
  const sample = createSwashSample();
  probe.get(3, sample);
  expect(sample.runup).toBeCloseTo(1.9487, 3);
  expect(sample.speed).toBeCloseTo(2.6133, 3);
});

test('an answer that never comes is asked for again', async () => {
  const probe = createProbe();
  const mapAsync = vi.spyOn(GPUBuffer.prototype, 'mapAsync').mockRejectedValueOnce(new Error('lost'));
  // Time stands still, so the first question stays pending and the other eleven frames ask
  // nothing.
  step(probe, 12);
  await vi.waitUntil(() => mapAsync.mock.calls.length === 1);
  time.value += 1.1;
  // Waiting frames don't count towards the interval, so it takes all six to ask again.
  step(probe, 6);
  await vi.waitUntil(() => probe.valid, 20_000);
  expect(mapAsync).toHaveBeenCalledTimes(2);
  mapAsync.mockRestore();
});
