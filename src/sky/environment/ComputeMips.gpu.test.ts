/*
 * Runs the mip kernels on a ramp whose averages can be worked out by hand, and checks which sizes
 * the constructor refuses. A validation scope around each test turns silent WebGPU errors into
 * failures.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { ComputeMips } from './ComputeMips.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** Each texel holds its column, its row and its layer. */
function createRamp(size: number, depth: number, mips: boolean | number) {
  const texels = Array.from({ length: size * size * depth }, (_, i) => [
    i % size,
    Math.floor(i / size) % size,
    Math.floor(i / (size * size)),
    1,
  ]);
  return new GpuTexture({
    width: size,
    height: size,
    depth,
    dimension: depth === 6 ? 'cube' : '2d-array',
    format: 'rgba32float',
    usage: ['sample', 'storage', 'copySrc', 'copyDst'],
    mips,
    data: new Float32Array(texels.flat()),
  });
}

// The first three chains end at level 5 or above and need one kernel; 128 texels reach level 7 and
// need the second.
test.each([
  [32, 1, true],
  [64, 2, 6],
  [64, 2, 2],
  [128, 6, true],
])('every level of a texture of %d texels and %d layers halves the one above', async (size, layers, mips) => {
  const texture = createRamp(size, layers, mips);
  new ComputeMips(texture).dispatch();
  GPU.submit();
  // Reading the last layer shows that the dispatch reached beyond the first.
  const layer = layers - 1;
  for (let mip = 1; mip < texture.mipLevelCount; mip++) {
    const { data, width } = await readTexture(texture, { mip, layer });
    const texels = new Float32Array(data.buffer);
    // Mean of the 2^mip columns or rows under a texel: at level 2, texel 1 covers 4 to 7, and 1.5
    // × 4 − 0.5 = 5.5.
    const middle = (i: number) => (i + 0.5) * 2 ** mip - 0.5;
    const expected = Array.from({ length: width * width }, (_, i) => [
      middle(i % width),
      middle(Math.floor(i / width)),
      layer,
      1,
    ]);
    expect([...texels], `level ${mip}`).toEqual(expected.flat());
  }
});

// Not a power of two, not square, too large, too small.
test.each([
  [48, 48],
  [64, 32],
  [1024, 1024],
  [16, 16],
])('a texture of %d × %d is refused', (width, height) => {
  const texture = new GpuTexture({ width, height, mips: true, usage: ['sample', 'storage'] });
  expect(() => new ComputeMips(texture)).toThrow('ComputeMips: square power-of-two 32..512 only');
});
