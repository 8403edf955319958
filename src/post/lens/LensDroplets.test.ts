/*
 * Steps the drops through two dives by hand and reads the uniforms after each step.
 */
import { expect, test } from 'vitest';
import { LensDroplets } from './LensDroplets.ts';

// The update that surfaces also dries: 0.9 s leave 1 - 0.9 / 9 = 0.9. A step of 0 s shows the bare
// restart.
test('drops cling to the lens after each dive, and dry within nine seconds', () => {
  const lens = new LensDroplets();
  lens.update(1, false);
  expect(lens.wet.value).toBe(0);
  lens.update(1, true);
  expect(lens.wet.value).toBe(0);
  lens.update(0.9, false);
  expect(lens.wet.value).toBeCloseTo(0.9);
  expect(lens.age.value).toBeCloseTo(0.9);
  const pattern = lens.seed.value;

  lens.update(0.1, true);
  expect(lens.wet.value).toBe(0);
  lens.update(0, false);
  expect([lens.wet.value, lens.age.value]).toEqual([1, 0]);
  expect(lens.seed.value).not.toBe(pattern);
  lens.update(9, false);
  expect(lens.wet.value).toBe(0);
});
