/*
 * Builds half a tube as a grid of triangles, flattens it and compares three corners with the
 * unrolled size. The tube's shadow is only 6 wide, so the width also proves that the relaxing
 * rounds spread it out.
 */
import { expect, test } from 'vitest';
import { flatten } from './flatten.ts';

test('half a tube lies flat at its true size, with the grain up and unmirrored', () => {
  const [columns, rows, radius] = [12, 6, 3];
  const positions: number[] = [];
  const indices: number[] = [];
  for (let j = 0; j <= rows; j++) {
    for (let i = 0; i <= columns; i++) {
      const angle = (Math.PI * i) / columns;
      positions.push(-radius * Math.cos(angle), 2 * j, radius * Math.sin(angle));
      // The last column and row add vertices but start no cell.
      if (i === columns || j === rows) continue;
      const corner = j * (columns + 1) + i;
      indices.push(
        corner,
        corner + 1,
        corner + columns + 2,
        corner,
        corner + columns + 2,
        corner + columns + 1,
      );
    }
  }
  const flat = flatten({ positions: Float32Array.from(positions), indices: Uint32Array.from(indices) });
  const at = (i: number, j: number) =>
    flat.subarray(2 * (j * (columns + 1) + i), 2 * (j * (columns + 1) + i) + 2);
  // A positive width from left to right also rules out a mirrored result. Twelve chords give about
  // 9.40, against 9.42 for the arc.
  const [left, right, top] = [at(0, 0), at(columns, 0), at(0, rows)];
  // The chords of the arc are a little shorter than the arc.
  expect(right[0] - left[0]).toBeCloseTo(2 * radius * columns * Math.sin(Math.PI / columns / 2), 1);
  expect(right[1] - left[1]).toBeCloseTo(0, 0);
  expect(top[1] - left[1]).toBeCloseTo(2 * rows, 1);
});
