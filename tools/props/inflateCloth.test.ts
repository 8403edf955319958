/*
 * Cuts a square sheet, doubles it into a front and a back joined at the rim, fills it, and checks
 * how thick it gets and how long its threads stay.
 */
import { expect, test } from 'vitest';
import { cutSheet } from './cutSheet.ts';
import { inflateCloth } from './inflateCloth.ts';

const CELL = 0.01;
const HALF = 0.08;

test('a pillow sewn from two sheets fills up, and its cloth keeps its lengths', () => {
  const { cells, positions, rims } = cutSheet(
    (x, y) => Math.max(Math.abs(x), Math.abs(y)) - HALF,
    CELL,
    [-0.1, -0.1, 0.1, 0.1],
  );
  expect(rims).toHaveLength(1);
  // Sixteen cells along each side make 64 rim vertices.
  expect(rims[0]).toHaveLength(4 * Math.round((2 * HALF) / CELL));
  const count = positions.length / 2;
  const rim = new Set(rims[0]);
  // Sharing rim vertices is the seam; their unused copies at i + count belong to no cell and stay
  // at z = 0.
  const back = (i: number) => (rim.has(i) ? i : i + count);
  const flat = [1, -1].flatMap(side =>
    Array.from({ length: count }, (_, i) => {
      return [positions[2 * i], positions[2 * i + 1], rim.has(i) ? 0 : 0.003 * side];
    }).flat(),
  );
  // The back runs in reverse order to face away from the front, so pressure drives the two apart.
  const sewn = cells.flatMap(([a, b, c, d]): (typeof cells)[number][] => [
    [a, b, c, d],
    [back(d), back(c), back(b), back(a)],
  ]);
  const filled = inflateCloth(
    { positions: Float64Array.from(flat), cells: sewn },
    { pressure: 2, halfThickness: 0.03, steps: 200 },
  );

  expect(filled.every(Number.isFinite)).toBe(true);
  const depths = filled.filter((_, i) => i % 3 === 2);
  expect(Math.max(...depths)).toBeGreaterThan(0.02);
  expect(Math.min(...depths)).toBeLessThan(-0.02);
  // Flattening takes back half the excess a round, so cloth may stand slightly beyond 0.03.
  expect(Math.max(...depths)).toBeLessThan(0.033);
  const lengths = sewn.map(([a, b]) =>
    Math.hypot(...[0, 1, 2].map(axis => filled[3 * a + axis] - filled[3 * b + axis])),
  );
  expect(lengths.reduce((sum, length) => sum + length, 0) / lengths.length).toBeCloseTo(CELL, 3);
});
