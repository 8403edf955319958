/*
 * Checks on a real device that `BufferReadback` limits its requests, copies the right bytes and
 * ignores stale results. Results arrive asynchronously, so the tests submit a frame and then poll.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { eventually } from '../testing/eventually.ts';
import { BufferReadback } from './BufferReadback.ts';
import { GPU } from './GPU.ts';
import { StorageBuffer } from './StorageBuffer.ts';

beforeAll(() => GPU.init());
afterEach(() => vi.restoreAllMocks());

test('a full ring refuses requests until a result has come, and the data is what was written', async () => {
  const source = new StorageBuffer({ count: 8, type: 'u32', data: new Uint32Array([1, 2, 3, 4]) });
  source.write(new Uint32Array([30]), 8);
  // Ten bytes round up to 12, three words. Read from byte 4 of 1, 2, 30, 4, they are 2, 30 and 4.
  const readback = new BufferReadback({ byteLength: 10 });
  GPU.beginFrame();
  const request = () => readback.request(source, 4);
  expect([request(), request(), request(), request()]).toEqual([true, true, true, false]);
  GPU.submit();
  await eventually(() => expect(readback.frame).toBe(GPU.frame));
  expect(new Uint32Array(readback.latest ?? new ArrayBuffer(0))).toEqual(new Uint32Array([2, 30, 4]));
  await eventually(() => expect(request()).toBe(true));
  // The accepted request has recorded a copy, which still has to be submitted.
  GPU.submit();
});

test('a result that an older frame delivers late is dropped', async () => {
  const source = new StorageBuffer({ count: 1, type: 'u32' });
  const readback = new BufferReadback({ byteLength: 4 });
  readback.onData = vi.fn();
  const release: (() => void)[] = [];
  const map = GPUBuffer.prototype.mapAsync;
  // Really maps the buffer, then holds the result back until the test releases it.
  vi.spyOn(GPUBuffer.prototype, 'mapAsync').mockImplementation(async function (this: GPUBuffer, mode) {
    await map.call(this, mode);
    await new Promise<void>(resolve => release.push(resolve));
    return undefined;
  });
  for (const value of [7, 8]) {
    GPU.beginFrame();
    source.write(new Uint32Array([value]));
    readback.request(source);
    GPU.submit();
  }
  await eventually(() => expect(release).toHaveLength(2));
  // The newer frame, with 8, now arrives first.
  release.reverse();
  for (const deliver of release) {
    deliver();
    // Lets the promise callbacks of one delivery finish before the next begins.
    await new Promise(resolve => setTimeout(resolve));
  }
  expect(readback.onData).toHaveBeenCalledOnce();
  expect(readback.frame).toBe(GPU.frame);
  expect(new Uint32Array(readback.latest ?? new ArrayBuffer(0))).toEqual(new Uint32Array([8]));
  // A dropped result must free its slot too, or the ring would run dry.
  expect(readback.ring.some(slot => slot.busy)).toBe(false);
});
