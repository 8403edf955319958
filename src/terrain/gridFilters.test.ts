/*
 * Checks the grid filters against values worked out by hand on small grids, and the row-by-row
 * upsampler against the full doubling.
 */
import { expect, test } from 'vitest';
import { boxBlur, sampleGridBilinear, UpsampledRows, upsample2x } from './gridFilters.ts';

const ramp = Float32Array.from({ length: 64 }, (_, k) => 3 * (k % 8) + 10 * Math.floor(k / 8));

test.each([true, false])('a doubled grid keeps a slope and its place (cubic: %s)', cubic => {
  const doubled = upsample2x(ramp, 8, cubic);
  for (const [i, j] of [
    [4, 4],
    [7, 10],
    [11, 5],
  ]) {
    // Texel i of the doubled grid is centred at i / 2 - 0.25 source cells: (4, 4) falls at 1.75,
    // giving 22.75.
    expect(doubled[j * 16 + i]).toBeCloseTo(3 * (i / 2 - 0.25) + 10 * (j / 2 - 0.25), 4);
  }
});

test('single upsampled rows equal the doubled grid, in any order', () => {
  const noisy = ramp.map((value, k) => value + ((k * 7919) % 13));
  const doubled = upsample2x(noisy, 8, false);
  const rows = new UpsampledRows(noisy, 8);
  // Row 9 evicts source rows 0 and 1, so row 3 must widen row 1 again; rows 0 and 15 clamp at the
  // edges.
  for (const j of [0, 1, 2, 9, 3, 15]) {
    expect([...rows.row(j)]).toEqual([...doubled.subarray(j * 16, j * 16 + 16)]);
  }
});

test('a box blur takes the mean, repeats the edge, and may write over its source', () => {
  const grid = Float32Array.from({ length: 12 }, (_, k) => (k === 5 ? 9 : 0));
  grid[3] = 9;
  const blurred = boxBlur(grid, 4, 3, 1);
  expect(blurred[5]).toBeCloseTo(1);
  // In the corner the repeated edge counts the 9 four times: 36 / 9.
  expect(blurred[3]).toBeCloseTo(4);
  expect([...boxBlur(grid, 4, 3, 1, grid)]).toEqual([...blurred]);
});

test('a bilinear sample hits cell centres and holds the edge', () => {
  expect(sampleGridBilinear(ramp, 8, -16, 4, -16 + 2.5 * 4, -16 + 3.5 * 4)).toBeCloseTo(36);
  expect(sampleGridBilinear(ramp, 8, -16, 4, -500, -500)).toBe(0);
});
