/*
 * Checks how overlapping GPU passes are charged, first on made-up spans, then with a real compute
 * kernel timed through the profiler. The second part needs a device with timestamp queries, since
 * the profiler otherwise stays disabled and its result stays at zero.
 */
import { beforeAll, expect, test } from 'vitest';
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { GPU } from '../gpu/GPU.ts';
import { StorageBuffer } from '../gpu/StorageBuffer.ts';
import { eventually } from '../testing/eventually.ts';
import { GpuProfiler } from './GpuProfiler.ts';
import { chargePasses } from './PassClock.ts';

beforeAll(() => GPU.init());

test('passes that overlap are charged only for the time after the one before', () => {
  // Spans are charged in order of their end: index 1 gets 5 - 1 = 4, index 0 gets 9 - 5 = 4 as it
  // began before 5, and index 2 gets 13 - 12 = 1, the idle gap being charged to none.
  const times = chargePasses([
    { index: 0, begin: 2, end: 9 },
    { index: 1, begin: 1, end: 5 },
    { index: 2, begin: 12, end: 13 },
  ]);
  expect([...times]).toEqual([
    [1, 4],
    [0, 4],
    [2, 1],
  ]);
});

test('it measures the passes that it was given, when it is wanted', async () => {
  const kernel = new ComputeKernel({
    label: 'busy',
    bindings: {
      sums: { storage: new StorageBuffer({ label: 'sums', type: 'f32', count: 64 }), access: 'read_write' },
    },
    code: `
      @compute @workgroup_size(WG_X)
      fn main(@builtin(global_invocation_id) id: vec3u) {
        var sum = 0.0;
        for (var i = 0u; i < 20000u; i++) { sum += sin(f32(i + id.x)); }
        sums[id.x] = sum;
      }`,
  });
  // A disabled profiler has no clock, so tracking leaves the kernel without timestamp writes.
  const quiet = new GpuProfiler({ enabled: false });
  quiet.track('busy', kernel);
  expect(kernel.timestampWrites).toBeUndefined();

  const profiler = new GpuProfiler({ enabled: true });
  profiler.track('busy', kernel);
  // Readings come after more than 0.5 s, so at 0.3 s a frame the second and fourth frames start
  // one. Each begins after its frame's submit and needs a later submit to be sent, hence more than
  // two frames.
  for (let frame = 0; frame < 4; frame++) {
    GPU.beginFrame();
    kernel.dispatch(1);
    GPU.submit();
    profiler.update(0.3);
    await GPU.requireDevice().queue.onSubmittedWorkDone();
  }
  // The times arrive through a buffer mapped asynchronously, so the result is polled for.
  await eventually(() => expect(profiler.result.compute).toBeGreaterThan(0));
  expect(profiler.summary()).toMatch(/^busy \d+\.\d\d$/);
});
