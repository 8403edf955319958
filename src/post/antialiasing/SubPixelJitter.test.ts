/*
 * Checks the first offsets of a pattern of four points, and that a second round repeats them.
 */
import { Vector2 } from 'three';
import { expect, test } from 'vitest';
import { SubPixelJitter } from './SubPixelJitter.ts';

test('the points spread evenly over a pixel, and come back', () => {
  const jitter = new SubPixelJitter();
  const next = () => {
    const offset = jitter.aim(new Vector2(), 4).toArray();
    jitter.advance();
    return offset;
  };
  // Points 1 to 4 mirrored in bases 2 and 3, less 0.5: point 3 gives 0.75 - 0.5 = 1/4 and 1/9 -
  // 0.5 = -7/18.
  const points = [
    [0, -1 / 6],
    [-1 / 4, 1 / 6],
    [1 / 4, -7 / 18],
    [-3 / 8, -1 / 18],
  ];
  for (const expected of [...points, ...points]) {
    expect(next()).toEqual(expected.map(x => expect.closeTo(x, 6)));
  }
});
