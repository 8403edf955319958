/*
 * Checks the noise files as they are stored: that the parser finds every level of the shape noise
 * and refuses damaged data, and that both noises have the statistics the clouds rely on.
 */
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { parseCloudNoise } from './cloudNoiseBlob.ts';

/**
 * Copying into a new Uint8Array gives a buffer that holds the file alone; a Node Buffer may be a
 * view into a larger one.
 */
const file = new Uint8Array(gunzipSync(readFileSync('assets/clouds/baseShape64.bin'))).buffer;

test('the shape noise has all its levels, fills the range and tiles', () => {
  const levels = parseCloudNoise(file);
  expect(levels.map(({ width, height, depth }) => [width, height, depth])).toEqual(
    [64, 32, 16, 8, 4, 2, 1].map(size => [size, size, size]),
  );
  const [{ texels }] = levels;
  const at = (x: number, y: number, z: number) => texels[4 * ((z * 64 + y) * 64 + x)];
  let sum = 0;
  const steps = { seam: 0, inside: 0 };
  for (let a = 0; a < 64; a++) {
    for (let b = 0; b < 64; b++) {
      // a ^ b takes each depth once per a, which spreads 4096 samples through the volume.
      sum += at(a, b, a ^ b);
      steps.seam += Math.abs(at(63, a, b) - at(0, a, b)) + Math.abs(at(a, b, 63) - at(a, b, 0));
      steps.inside += Math.abs(at(31, a, b) - at(32, a, b)) + Math.abs(at(a, b, 31) - at(a, b, 32));
    }
  }
  // The mean decides how much of the sky is covered.
  expect(sum / 64 ** 2 / 255).toBeCloseTo(0.56, 1);
  // Steps across the tile's edge may be barely larger than steps in its middle, or a seam would
  // show.
  expect(steps.seam / steps.inside).toBeLessThan(1.3);
});

test('a damaged file is refused', () => {
  const foreign = file.slice(0);
  new DataView(foreign).setUint8(0, 0);
  for (const damaged of [foreign, file.slice(0, -1), file.slice(0, 10), new ArrayBuffer(0)]) {
    expect(() => parseCloudNoise(damaged)).toThrow('clouds: bad noise blob');
  }
});

test('blue noise has every value equally often, and unlike neighbours', () => {
  const values = readFileSync('assets/clouds/blueNoise.bin');
  const counts = new Array<number>(256).fill(0);
  let contrast = 0;
  values.forEach((value, i) => {
    counts[value]++;
    // The right neighbour wraps within its row: 63 is followed by 0.
    const right = values[i - (i % 64) + ((i + 1) % 64)];
    contrast += Math.abs(value - right) / values.length;
  });
  // 64 x 64 values over 256 levels make 16 of each.
  expect(new Set(counts)).toEqual(new Set([16]));
  // Neighbours in plain noise differ by 85 on average.
  expect(contrast).toBeGreaterThan(100);
});
