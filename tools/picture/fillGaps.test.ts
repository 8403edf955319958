/*
 * Checks on a picture of 8 by 4 texels, three of them painted, that gaps are filled from ever
 * coarser copies.
 */
import { expect, test } from 'vitest';
import { fillGaps } from './fillGaps.ts';

test('gaps take the colours nearest to them, by weight, and what is painted stays', () => {
  const weights = new Float32Array(32);
  const colours = new Float32Array(96).fill(99);
  const paint = (x: number, y: number, red: number, weight: number) => {
    weights[8 * y + x] = weight;
    colours.set([red, 0, 1], 3 * (8 * y + x));
  };
  paint(0, 0, 10, 1);
  paint(1, 0, 40, 2);
  paint(6, 1, 80, 1);
  // The two texels at the top left share a coarse one: (1 · 10 + 2 · 40) / 3 = 30.
  fillGaps(colours, weights, 8);
  const red = (x: number, y: number) => colours[3 * (8 * y + x)];
  expect([red(0, 0), red(1, 0), red(6, 1)]).toEqual([10, 40, 80]);
  // Beside them, in the same quarter, and in the half below.
  expect([red(0, 1), red(3, 3), red(7, 0), red(4, 3)]).toEqual([30, 30, 80, 80]);
  // Each painted blue is 1, so a leftover 99 would show up here.
  expect(colours.filter((_, i) => i % 3 === 2)).toEqual(new Float32Array(32).fill(1));
});
