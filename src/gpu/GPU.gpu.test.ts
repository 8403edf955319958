/*
 * Exercises the shared `GPU` object on a real device: limits and formats, submit hooks, pipeline
 * compilation, and passes with their timer. The tests share one device, one frame encoder and one
 * pipeline compiler, so what a test leaves behind reaches the next. For that reason the clean-up
 * submits any open encoder and restores the spies, and the shader sources differ by a trailing
 * comment where a test needs a pipeline of its own.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { eventually } from '../testing/eventually.ts';
import { BufferReadback } from './BufferReadback.ts';
import { formatInfo, GPU, sampleTypeOf } from './GPU.ts';

beforeAll(() => GPU.init());
afterEach(() => {
  GPU.submit();
  vi.restoreAllMocks();
});

function kernel(label: string, code: string): GPUComputePipelineDescriptor {
  const module = GPU.requireDevice().createShaderModule({ code });
  return { label, layout: GPU.pipelineLayout([]), compute: { module, entryPoint: 'main' } };
}
const SOUND = '@compute @workgroup_size(1) fn main() {}';
const BROKEN = '@compute @workgroup_size(1) fn main() { nothing(); }';

test('the device offers what a lit material needs', () => {
  expect(GPU.limits?.maxSampledTexturesPerShaderStage).toBe(32);
  expect(GPU.features.has('timestamp-query')).toBe(GPU.hasTimestamp);
});

test('formats outside the table are refused, 32-bit floats are filterable where the device can', () => {
  expect(formatInfo('rgba16float').bytes).toBe(8);
  expect(sampleTypeOf('r32float')).toBe(GPU.hasFloat32Filterable ? 'float' : 'unfilterable-float');
  expect(() => formatInfo('rgba8snorm')).toThrow('Unknown texture format rgba8snorm');
});

test('submit hooks run once, in order; those added meanwhile and those without an encoder wait', () => {
  const log: string[] = [];
  GPU.onSubmit(
    () => log.push('before'),
    () => {
      log.push('after');
      GPU.onSubmit(null, () => log.push('later'));
    },
  );
  // No encoder is open here, so `submit` returns before it takes the hooks, and they stay queued.
  GPU.submit();
  expect(log).toEqual([]);
  GPU.beginFrame();
  GPU.submit();
  // The hook added during the first submit went into a fresh list, and this second submit finds no
  // encoder; `later` therefore waits for the next frame.
  GPU.submit();
  expect(log).toEqual(['before', 'after']);
  GPU.beginFrame();
  GPU.submit();
  expect(log).toEqual(['before', 'after', 'later']);
});

test('a fault in one submit hook is reported and spares the others', () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  const after = vi.fn();
  GPU.onSubmit(() => {
    throw new Error('spilt');
  }, null);
  GPU.onSubmit(null, after);
  GPU.beginFrame();
  GPU.submit();
  // `runHook` catches the error for each callback separately, so the throwing hook costs one
  // console message and the submit still goes through.
  expect(after).toHaveBeenCalledOnce();
  expect(report).toHaveBeenCalledOnce();
});

test('a pipeline needed at once is compiled once; equal requests share it', async () => {
  const compileLater = vi.spyOn(GPU.requireDevice(), 'createComputePipelineAsync');
  const desc = kernel('first', SOUND);
  const handle = GPU.computePipeline(desc);
  const pipeline = GPU.ready(handle);
  expect(pipeline).toBeInstanceOf(GPUComputePipeline);
  // The twin keeps the shader module and asks for its layout anew. `pipelineLayout` returns one
  // object for equal groups, and the label does not count, so both requests get the same handle.
  const twin = { ...desc, label: 'second', layout: GPU.pipelineLayout([]) };
  expect(GPU.computePipeline(twin)).toBe(handle);
  expect(GPU.computePipeline(kernel('other', `${SOUND}//`))).not.toBe(handle);
  await GPU.pipelinesReady();
  // Two distinct handles but one asynchronous compilation: `ready` has already compiled `first`
  // synchronously, which leaves only `other`.
  expect(compileLater).toHaveBeenCalledOnce();
  expect(handle.pipeline).toBe(pipeline);
});

test.each(['compiled at once', 'compiled beside the frame'])(
  'a broken pipeline %s fails with one message',
  async way => {
    const report = vi.spyOn(console, 'error').mockImplementation(() => {});
    // The suffix gives each case its own source, because equal requests share a handle and the
    // second case must not start with one that has already failed.
    const handle = GPU.computePipeline(kernel('broken', `${BROKEN}// ${way}`));
    if (way === 'compiled at once') GPU.ready(handle);
    await GPU.pipelinesReady();
    expect(handle.failed).toBe(true);
    // Asking again comes before the messages are counted, so a second report from this call would
    // show up below.
    expect(GPU.ready(handle)).toBeNull();
    const messages = report.mock.calls.map(call => String(call[0]));
    // The prefix picks out the pipeline's own message, since the device's error listener also
    // writes to the console.
    expect(messages.filter(text => text.startsWith('WebGPU: pipeline "broken" failed: '))).toHaveLength(1);
  },
);

test('start-up goes on without a pipeline that takes over 20 s, which still arrives', async () => {
  const device = GPU.requireDevice();
  const desc = kernel('slow', `${SOUND}// slow`);
  // Compiled for real before the mock is in place, so that there is a genuine pipeline to deliver
  // late.
  const pipeline = device.createComputePipeline(desc);
  let finish = (_compiled: GPUComputePipeline) => {};
  const compilation = new Promise<GPUComputePipeline>(resolve => {
    finish = resolve;
  });
  vi.spyOn(device, 'createComputePipelineAsync').mockReturnValue(compilation);
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The fake clock must be installed before the wait begins, or its 20 s limit would run in real
  // time.
  vi.useFakeTimers();
  const handle = GPU.computePipeline(desc);
  const ready = GPU.pipelinesReady();
  await vi.advanceTimersByTimeAsync(20_000);
  vi.useRealTimers();
  await ready;
  expect(warn.mock.calls).toEqual([
    ['WebGPU: pipeline "slow" did not compile within 20 s; continuing without it'],
  ]);
  // The wait is already over; the handle must still take up the pipeline when its compilation
  // ends.
  finish(pipeline);
  await eventually(() => expect(handle.pipeline).toBe(pipeline));
});

test('a pass ends when its callback throws, and the frame stays whole', async () => {
  const device = GPU.requireDevice();
  device.pushErrorScope('validation');
  const spill = () => {
    throw new Error('spilt');
  };
  expect(() => GPU.computePass('waves', spill)).toThrow('spilt');
  // Records into the same encoder as the pass that threw. Had that pass stayed open, the encoder
  // would be locked and the submit would raise a validation error.
  GPU.computePass('wake', () => {});
  GPU.submit();
  expect(await device.popErrorScope()).toBeNull();
});

test('the pass timer times every pass, also one without a label', async ({ skip }) => {
  if (!GPU.hasTimestamp) skip();
  const device = GPU.requireDevice();
  const querySet = device.createQuerySet({ type: 'timestamp', count: 4 });
  const times = device.createBuffer({
    size: 32,
    usage: GPUBufferUsage.QUERY_RESOLVE | GPUBufferUsage.COPY_SRC,
  });
  const readback = new BufferReadback({ byteLength: 32 });
  const labels: string[] = [];
  GPU.passTimer = label => {
    // Two stamps per pass: the first pass takes queries 0 and 1, the second 2 and 3. At 8 bytes
    // each they fill the 32 bytes of the buffer.
    const first = 2 * labels.length;
    labels.push(label);
    return { querySet, beginningOfPassWriteIndex: first, endOfPassWriteIndex: first + 1 };
  };
  GPU.computePass('waves', () => {});
  GPU.beginComputePass({}).end();
  // The timer is shared state; left in place, it would hand later passes indices beyond the four
  // queries.
  GPU.passTimer = null;
  GPU.getEncoder().resolveQuerySet(querySet, 0, 4, times, 0);
  readback.request(times);
  GPU.submit();
  await eventually(() => expect(readback.latest).not.toBeNull());
  expect(labels).toEqual(['waves', 'compute']);
  const stamps = [...new BigUint64Array(readback.latest ?? new ArrayBuffer(0))];
  // A query that was never written resolves to 0, so a positive stamp shows that the pass did
  // write it.
  expect(stamps.every(stamp => stamp > 0n)).toBe(true);
});
