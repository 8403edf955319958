import { expect, test } from 'vitest';
import { viewHeightAt } from './viewHeight.ts';

test.each([
  // Camera height and viewer height above the ground, in metres.
  [-4, 1],
  [0.4, 1],
  [0.5, 2],
  [2.4, 2],
  [2.5, 4],
  [99.4, 100],
  [99.5, 100.888],
])('a camera at %d m sees the sky of %d m', (cameraY, metres) => {
  expect((viewHeightAt(cameraY) - 6360) * 1000).toBeCloseTo(metres, 3);
});
