/*
 * Pins the lace generator to known texels and checks that the tile repeats without a visible edge.
 * All tests read one tile, generated once.
 */
import { beforeAll, expect, test } from 'vitest';
import { latticeHash } from '../waves/periodicNoise.ts';
import { buildMipChain, generateSurfLace } from './surfLace.ts';

const SIZE = 512;
let lace: Uint8Array<ArrayBuffer>;

beforeAll(() => {
  lace = generateSurfLace(SIZE);
});

function texel(x: number, y: number): number[] {
  return [...lace.subarray(4 * (y * SIZE + x), 4 * (y * SIZE + x) + 4)];
}

test('the lace is drawn as known', () => {
  // The noise is checked first, which helps to tell a changed hash from a changed drawing.
  expect(latticeHash(1, 2, 3)).toBeCloseTo(0.500847, 6);
  expect(texel(0, 0)).toEqual([159, 0, 178, 170]);
  expect(texel(100, 200)).toEqual([169, 0, 141, 209]);
  const levels = buildMipChain(lace, SIZE);
  // Nine halvings lead from 512 to 1, and the base counts as a level too.
  expect(levels).toHaveLength(10);
  expect([...levels[9]]).toEqual([108, 8, 141, 126]);
});

test('its tiles join without a seam', () => {
  // Compares red and blue only.
  const step = (a: number[], b: number[]) => Math.abs(a[0] - b[0]) + Math.abs(a[2] - b[2]);
  const meanStep = (pair: (i: number) => [number[], number[]]) => {
    let sum = 0;
    for (let i = 0; i < SIZE; i++) sum += step(...pair(i));
    return sum / SIZE;
  };
  // The mean step between two middle columns is the yardstick; the edges may exceed it by half.
  const inside = meanStep(i => [texel(255, i), texel(256, i)]);
  expect(meanStep(i => [texel(SIZE - 1, i), texel(0, i)])).toBeLessThan(1.5 * inside);
  expect(meanStep(i => [texel(i, SIZE - 1), texel(i, 0)])).toBeLessThan(1.5 * inside);
});
