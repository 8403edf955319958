/*
 * Checks the numeric helpers at the places where their formulas change branch, and pins the output
 * of the seeded generator.
 */
import { expect, test } from 'vitest';
import { angleDelta, hash3, seededRandom, smoothMin, smoothstep, softRamp } from './numbers.ts';

// The last two rows fall from -0.12 to -0.3: at -0.21, t is -0.09 / -0.18 = 0.5, and -0.4 lies
// beyond the end.
test.each([
  [0, 120, 0, 0],
  [0, 120, 120, 1],
  [-0.12, -0.3, -0.21, 0.5],
  [-0.12, -0.3, -0.4, 1],
])('smoothstep(%f, %f, %f) is %f', (e0, e1, x, expected) => {
  expect(smoothstep(e0, e1, x)).toBeCloseTo(expected, 12);
});

// The third row spans several turns: 40 less six full turns is about 2.3, already within π.
test.each([
  [0.1, 6.2, 0.1 - 6.2 + 2 * Math.PI],
  [6.2, 0.1, 6.1 - 2 * Math.PI],
  [20, -20, 40 - 12 * Math.PI],
  [1, 3, -2],
])('to reach %f from %f one turns by %f', (a, b, turn) => {
  expect(angleDelta(a, b)).toBeCloseTo(turn, 12);
});

test('smoothMin is the minimum outside its blend and dips k/4 below equal values', () => {
  expect(smoothMin(1, 3, 2)).toBe(1);
  expect(smoothMin(3, 1, 2)).toBe(1);
  expect(smoothMin(1, 1, 2)).toBe(0.5);
});

test('both pieces of softRamp meet', () => {
  expect(softRamp(6, 3)).toBe(3);
  expect(softRamp(5.999999, 3)).toBeCloseTo(3, 5);
});

test('hash3 takes negative cells and spreads them over the unit interval', () => {
  let sum = 0;
  for (let i = -500; i < 500; i++) sum += hash3(i, -i, 7);
  expect(sum / 1000).toBeCloseTo(0.5, 1);
  expect(hash3(-3, 5, 7)).not.toBe(hash3(3, 5, 7));
});

// Whatever is built from a seed changes with these numbers, the sea's detail noise among them.
test('seededRandom repeats its sequence', () => {
  const random = seededRandom(1);
  expect([random(), random(), random()]).toEqual([
    0.6270739405881613, 0.002735721180215478, 0.5274470399599522,
  ]);
});
