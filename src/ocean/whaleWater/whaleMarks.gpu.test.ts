/*
 * Places marks in the shared uniform block, samples `whaleWater` around them on the GPU and checks
 * foam and slick.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { whaleMarks, whaleWaterModule } from './whaleMarks.ts';

beforeAll(() => GPU.init());

test('marks are strongest in their middle, end at their edge, and the strongest one counts', async () => {
  const marks = whaleMarks.fields.marks.value;
  // A copy, because `set` overwrites the shared array in place; it is put back before the first
  // expectation can fail.
  const before = marks.slice();
  // Foam lies at the origin and two slicks at x = 100, each 10 m in radius. Slicks of 0.5 and 0.8
  // must give 0.8, not their sum.
  marks.set([0, 0, 10, 1, 100, 0, 10, -0.5, 100, 0, 10, -0.8]);
  const statements = `
    // Lumps leave holes in the foam: the most of it on a circle counts.
    for (var i = 0u; i < 64u; i++) {
      let around = vec2f(cos(f32(i)), sin(f32(i)));
      result[0] = max(result[0], whaleWater(around).x);
      result[1] = max(result[1], whaleWater(8.0 * around).x);
      result[2] = max(result[2], whaleWater(10.1 * around).x);
    }
    result[3] = whaleWater(vec2f(100.0, 0.0)).y;
    result[4] = whaleWater(vec2f(100.0, 0.0)).x;
    result[5] = whaleWater(vec2f(111.0, 0.0)).y;`;
  const [middle, rim, outside, ...slicks] = await computeFloats(statements, 6, {
    modules: [whaleWaterModule],
  });
  marks.set(before);
  expect(middle).toBeCloseTo(0.85, 2);
  expect(rim).toBeGreaterThan(0.02);
  expect(rim).toBeLessThan(0.2);
  expect(outside).toBe(0);
  expect(slicks).toEqual([expect.closeTo(0.8, 5), 0, 0]);
});
