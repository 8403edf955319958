/*
 * Checks the measured fill rate and the feedback that turns it into a budget, with plain numbers
 * and no GPU.
 */
import { expect, test } from 'vitest';
import { FillRate, nextBudget } from './SprayBudget.ts';

test('the rate is measured over some seconds, past the end of the counter', () => {
  const rate = new FillRate();
  const start = 2 ** 32 - 5000;
  rate.add(start, 10);
  rate.add((start + 5000) >>> 0, 10.5);
  expect(rate.rate).toBeUndefined();
  rate.add((start + 20_000) >>> 0, 12);
  expect(rate.rate).toBe(10_000);
  // A span of 3 s exceeds the limit, so the sample at 10 is dropped: 15,000 slots in 2.5 s are
  // 6000.
  rate.add((start + 20_000) >>> 0, 13);
  expect(rate.rate).toBe(6000);
});

test('the budget settles where half the ring fills in a second', () => {
  const settle = (atFullBudget: number) => {
    let budget = 0.3;
    for (let frame = 0; frame < 600; frame++) budget = nextBudget(budget, budget * atFullBudget, 32768);
    return budget;
  };
  // The proposal is 0.5 · sqrt(16384 / 65536) = 0.25, and one step goes 4% of the way there.
  expect(nextBudget(0.5, 4 * 16384, 32768)).toBeCloseTo(0.49, 6);
  expect(settle(40_000) * 40_000).toBeCloseTo(16384, -1);
  expect(settle(1e7)).toBe(0.05);
  expect(settle(0)).toBeCloseTo(1, 6);
});
