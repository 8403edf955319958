/*
 * Pins the whole tracing order of a 4 × 4 block, as column-row pairs.
 */
import { expect, test } from 'vitest';
import { samplingSlots } from './samplingSlots.ts';

test('a block of pixels is covered evenly before it is filled', () => {
  const order = samplingSlots(4).map(({ x, y }) => `${x}${y}`);
  expect(order.join(' ')).toBe('00 22 20 02 11 33 31 13 10 32 30 12 01 23 21 03');
});
