/*
 * Runs a small counting kernel on a real device and reads its two totals back to see which
 * invocations took place. Each test runs inside a validation error scope, opened before it and
 * closed after it, so an unexpected validation error fails the test even when the numbers are
 * right.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { eventually } from '../testing/eventually.ts';
import { BufferReadback } from './BufferReadback.ts';
import { ComputeKernel } from './ComputeKernel.ts';
import { GPU } from './GPU.ts';
import { StorageBuffer } from './StorageBuffer.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => {
  vi.restoreAllMocks();
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

/**
 * The first total depends on how many invocations ran and at which x; the second encodes the
 * workgroup size, so 4 by 2 by 1 gives 421.
 */
const CODE = `
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  atomicAdd(&total[0], id.x + 1);
  atomicMax(&total[1], WG_X * 100 + WG_Y * 10 + WG_Z);
}`;

function createCounter() {
  const total = new StorageBuffer({ count: 2, type: 'atomic<u32>' });
  const kernel = new ComputeKernel({
    label: 'counter',
    workgroupSize: [4, 2],
    bindings: { total: { storage: total, access: 'read_write' } },
    code: CODE,
  });
  return { total, kernel };
}

async function readWords(source: StorageBuffer) {
  const readback = new BufferReadback({ byteLength: 8 });
  // Recorded after the dispatches, so the copy sees their results; the submit then sends the work
  // off.
  readback.request(source);
  GPU.submit();
  await eventually(() => expect(readback.latest).not.toBeNull());
  return [...new Uint32Array(readback.latest ?? new ArrayBuffer(0))];
}

test('a kernel runs in the frame in which it was built, in the workgroups that cover its problem', async () => {
  const { total, kernel } = createCounter();
  const begin = vi.spyOn(GPU, 'beginComputePass');
  expect(kernel.groups(1000, 600)).toEqual([250, 300, 1]);
  // A zero in any dimension means no work, so not even a pass may be opened.
  kernel.dispatch(0);
  kernel.dispatch([16, 0, 1]);
  expect(begin).not.toHaveBeenCalled();
  // Five columns need two groups of four, and two rows need one.
  kernel.dispatch(kernel.groups(5, 2));
  expect(begin).toHaveBeenCalledOnce();
  // Two workgroups: x runs from 1 to 8 in each of two rows.
  expect(await readWords(total)).toEqual([72, 421]);
});

test('several kernels share a pass, and a buffer can give the workgroup counts', async () => {
  const { total, kernel } = createCounter();
  const counts = new StorageBuffer({ count: 4, type: 'u32', usage: ['indirect'] });
  // Written from byte 4 on, to match the offset of the indirect dispatch.
  counts.write(new Uint32Array([1, 1, 1]), 4);
  GPU.computePass('both', pass => {
    kernel.dispatch(1, { pass });
    // The buffer's counts replace the 0. Each dispatch adds 1 to 4 in two rows, which is 20, so
    // both make 40.
    kernel.dispatch(0, { pass, indirect: { buffer: counts, offset: 4 } });
  });
  expect(await readWords(total)).toEqual([40, 421]);
});

test('a kernel that does not compile is skipped and leaves the frame whole', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { total, kernel } = createCounter();
  const broken = new ComputeKernel({ code: '@compute @workgroup_size(WG_X) fn main() { nothing(); }' });
  // Waits until the failure is known, so that the dispatch meets a kernel that has already failed.
  await GPU.pipelinesReady();
  broken.dispatch(1);
  kernel.dispatch(1);
  expect(await readWords(total)).toEqual([20, 421]);
  // The broken module itself is an error that the browser reports.
  expect(await GPU.requireDevice().popErrorScope()).not.toBeNull();
  // The expected error took the scope with it. A new one is opened because `afterEach` pops one
  // and wants it empty.
  GPU.requireDevice().pushErrorScope('validation');
});
