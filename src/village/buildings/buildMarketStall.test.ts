/*
 * Builds the stall with and without its goods and checks that both leave the village's stream at
 * the same number.
 */
import { expect, it } from 'vitest';
import { flatContext } from '../flatContext.ts';
import { buildMarketStall } from './buildMarketStall.ts';

it('sells what it likes without moving the village behind it', () => {
  const full = flatContext();
  const empty = flatContext();
  buildMarketStall(full, { x: 0, z: 0, yaw: 0 });
  buildMarketStall(empty, { x: 0, z: 0, yaw: 0 }, () => {});
  // Proves that the goods were really built.
  expect(full.B.triangles).toBeGreaterThan(empty.B.triangles);
  expect(full.rand.next()).toBe(empty.rand.next());
});
