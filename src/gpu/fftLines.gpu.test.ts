/*
 * Compares the generated line transform with a plain Fourier sum computed in double precision on
 * the CPU. `transform` loads the lines into a storage buffer, lets one workgroup transform them in
 * place and copies the result back. `directSum` then gives the expected value for single outputs.
 * Input comes from a seeded generator, so a failure can be repeated.
 */
import { beforeAll, expect, test } from 'vitest';
import { seededRandom } from '../math/numbers.ts';
import { ComputeKernel } from './ComputeKernel.ts';
import { fftLines } from './fftLines.ts';
import { GPU } from './GPU.ts';
import { StorageBuffer } from './StorageBuffer.ts';

beforeAll(async () => {
  await GPU.init();
});

async function transform(input: Float32Array<ArrayBuffer>, size: number, values: number, lines: number) {
  // Four floats make one value, so two lines of 256 are 2048 floats and 512 values.
  const line = new StorageBuffer({ count: input.length / 4, data: input });
  // A line of 256 with 16 values to a thread takes 16 threads; two lines make a workgroup of 32.
  const threads = size / values;
  new ComputeKernel({
    workgroupSize: [threads * lines],
    bindings: { data: { storage: line, access: 'read_write' } },
    code: `${fftLines({ size, values, lines })}
@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) local: u32) {
  let line = local / FFT_LINE_THREADS;
  let t = local % FFT_LINE_THREADS;
  var v: array<vec4f, FFT_VALUES>;
  for (var m = 0u; m < FFT_VALUES; m++) {
    v[m] = data[line * ${size}u + t + m * FFT_LINE_THREADS];
  }
  fftLine(&v, line, t);
  for (var m = 0u; m < FFT_VALUES; m++) {
    data[line * ${size}u + t + m * FFT_LINE_THREADS] = v[m];
  }
}`,
  }).dispatch(1);
  // WebGPU lets a buffer with `MAP_READ` have no other usage than `COPY_DST`, so the storage
  // buffer can't be mapped itself.
  const result = GPU.requireDevice().createBuffer({
    size: input.byteLength,
    usage: GPUBufferUsage.MAP_READ | GPUBufferUsage.COPY_DST,
  });
  GPU.getEncoder().copyBufferToBuffer(line.getGPU(), 0, result, 0, input.byteLength);
  // The copy has to be submitted before mapping, since a buffer that is mapped or waiting to be
  // can't be used in a submit.
  GPU.submit();
  await result.mapAsync(GPUMapMode.READ);
  // A view of the mapped memory, not a copy: unmapping the buffer would detach it.
  return new Float32Array(result.getMappedRange());
}

/** The sum that a transform stands for, for value `n` of one of the complex numbers. */
function directSum(input: Float32Array, size: number, start: number, n: number): [number, number] {
  let re = 0;
  let im = 0;
  for (let k = 0; k < size; k++) {
    // The remainder keeps the angle within one turn, where sine and cosine lose less precision:
    // for k = 10, n = 37 and size 256 it is 114 rather than 370.
    const angle = (2 * Math.PI * ((k * n) % size)) / size;
    const [a, b] = input.subarray(start + 4 * k, start + 4 * k + 2);
    re += a * Math.cos(angle) - b * Math.sin(angle);
    im += a * Math.sin(angle) + b * Math.cos(angle);
  }
  return [re, im];
}

// The cases differ in their passes: 16 · 16, then 8 · 8 · 8, then 8 · 8 · 4, where the last pass
// is smaller than a thread's 8 values.
test.each([
  { size: 256, values: 16, lines: 2 },
  { size: 512, values: 8, lines: 2 },
  { size: 256, values: 8, lines: 1 },
])('$lines lines of $size, $values to a thread, equal the direct sum', async ({ size, values, lines }) => {
  const random = seededRandom(size + values);
  const input = Float32Array.from({ length: size * lines * 4 }, () => random() - 0.5);
  const output = await transform(input, size, values, lines);
  for (const line of Array(lines).keys()) {
    // A vec4f carries two independent complex numbers, at floats 0 and 2.
    for (const half of [0, 2]) {
      const start = line * size * 4 + half;
      // A sample is enough, as each direct sum runs over the whole line: size 256 gives the 7
      // outputs 0, 37, … 222.
      for (let n = 0; n < size; n += 37) {
        const [re, im] = directSum(input, size, start, n);
        expect(output[start + 4 * n]).toBeCloseTo(re, 4);
        expect(output[start + 4 * n + 1]).toBeCloseTo(im, 4);
      }
    }
  }
});
