/*
 * Pins the four rock styles: with its own seed, `rockShape` must return the listed values to the
 * right, top, bottom and front, so that a change to seeds or shaping shows up here.
 */
import { expect, it } from 'vitest';
import { rockShape } from './rockShape.ts';
import { rockSeed, rockStyles } from './rockStyles.ts';

it.each([
  ['boulder', 0.991, 0.9233, 0.7787, 0.9912],
  ['block', 0.8013, 0.875, 0.6785, 0.7756],
  ['slab', 0.9854, 0.9928, 0.7241, 0.9673],
  ['spire', 0.875, 0.9877, 0.7541, 0.9842],
])('cuts the one %s', (name, right, top, bottom, front) => {
  const index = rockStyles.findIndex(style => style.name === name);
  const shape = rockShape(rockStyles[index], rockSeed(index));
  expect(shape(1, 0, 0)).toBeCloseTo(right, 4);
  expect(shape(0, 1, 0)).toBeCloseTo(top, 4);
  expect(shape(0, -1, 0)).toBeCloseTo(bottom, 4);
  expect(shape(0, 0, 1)).toBeCloseTo(front, 4);
});
