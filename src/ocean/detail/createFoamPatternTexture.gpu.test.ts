/*
 * Draws the foam pattern on the GPU and compares the statistics of its first channel with fixed
 * values, so that a change to the shader cannot shift the foam's cover unnoticed.
 */
import { DataUtils } from 'three';
import { expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { createFoamPatternTexture } from './createFoamPatternTexture.ts';

test('the mat of foam has its known density', async () => {
  await GPU.init();
  const texture = createFoamPatternTexture();
  const { data } = await readTexture(texture);
  // Four half floats make a texel; every fourth, from the first, is the mat.
  const mat = Array.from(
    new Uint16Array(data.buffer).filter((_, i) => i % 4 === 0),
    DataUtils.fromHalfFloat,
  );
  const share = (test: (value: number) => boolean) => mat.filter(test).length / mat.length;
  const mean = mat.reduce((a, b) => a + b) / mat.length;
  const deviation = Math.sqrt(mat.reduce((sum, value) => sum + (value - mean) ** 2, 0) / mat.length);
  expect(mean).toBeCloseTo(0.426, 2);
  expect(deviation).toBeCloseTo(0.242, 2);
  expect(share(value => value > 0.5)).toBeCloseTo(0.41, 1);
  expect(share(value => value > 0.83)).toBeCloseTo(0.04, 2);
});
