/*
 * Pins the generated island to known numbers, then checks the queries that read it. Generation
 * runs once, when the module loads, and the tests share that island. They only read it until the
 * last one levels a pad, so tests that need the original ground must run before that.
 */
import { Vector3 } from 'three';
import { describe, expect, test } from 'vitest';
import { TerrainData } from './TerrainData.ts';
import { WorldLayout } from './WorldLayout.ts';

const terrain = new TerrainData();
const painted = (mask: Uint8Array) => mask.reduce((count, value) => count + (value ? 1 : 0), 0);

test.each([
  ['beach', 18, -60, 1.292],
  ['start', 53.6, -77, 2.485],
  ['bay', 0, 0, -1.963],
  ['reef', -78, 58, -2.563],
  ['boat dock', 64.5, 36.5, -4.027],
  ['open water', 0, 200, -13.983],
  ['valley', 100, -300, 68.73],
  ['east headland', 300, 100, 24.71],
  ['outside', 2000, 0, -90],
])('the ground at %s (%f, %f) stands at %f m', (_place, x, z, height) => {
  expect(Math.abs(terrain.heightAt(x, z) - height)).toBeLessThan(0.02);
});

test.each([
  ['path', 1222],
  ['scarp', 680],
  ['gully', 62157],
  ['seagrass', 135162],
  ['rubble', 86019],
] as const)('the %s mask covers about %i texels', (mask, count) => {
  expect(Math.abs(painted(terrain[mask]) / count - 1)).toBeLessThan(0.01);
});

test('the sea floor meets the deep outside at the border', () => {
  const { heights, res } = terrain;
  // At the outermost texels the border fade has weight 0, which leaves exactly −90.
  for (let i = 0; i < res; i += 97) {
    expect([heights[i], heights[i * res], heights[i * res + res - 1]]).toEqual([-90, -90, -90]);
  }
  expect(terrain.heightAt(-1024, 0)).toBe(-90);
});

test('coast and paths are known everywhere', () => {
  const { village, reef } = WorldLayout;
  expect(terrain.coastDistance(village.center.x, village.center.z).d).toBeCloseTo(-77.67, 1);
  expect(terrain.coastDistance(reef.center.x, reef.center.z).d).toBeCloseTo(93.12, 1);
  expect(terrain.pathDistance(20, -68)).toBeCloseTo(-1.1, 5);
});

test('normals point up the slope of the heights', () => {
  const normal = terrain.normalAt(100, -300, new Vector3());
  const rise = terrain.heightAt(101, -300) - terrain.heightAt(99, -300);
  expect(normal.length()).toBeCloseTo(1);
  // Normalising scales x and y alike, so their ratio keeps the slope: the rise over 2 m.
  expect(-normal.x / normal.y).toBeCloseTo(rise / 2);
});

describe('bounds', () => {
  test('hold every height of a region', () => {
    // The sides are chosen to read different pyramid levels: 40 m spans 5 tiles and reads level 2,
    // 512 m level 5, 8 m level 0.
    for (const [x, z, side] of [
      [-60, -520, 40],
      [-512, -512, 512],
      [30, -90, 8],
    ]) {
      const [low, high] = terrain.boundsFor(x, z, x + side, z + side);
      for (let k = 0; k < 400; k++) {
        const h = terrain.heightAt(x + (k % 20) * (side / 20), z + Math.floor(k / 20) * (side / 20));
        expect(h).toBeGreaterThan(low);
        expect(h).toBeLessThan(high);
      }
    }
  });

  test('know the sea floor outside', () => {
    // Wholly outside, both bounds start at −90 and get only the margins, −1 and +2.
    expect(terrain.boundsFor(2000, 2000, 2064, 2064)).toEqual([-91, -88]);
    expect(terrain.boundsFor(900, 0, 1200, 300)[0]).toBeLessThanOrEqual(-91);
  });
});

// Last, because it changes the shared island.
test('a pad levels its ground, leaves the rest, and is seen by the bounds once they are rebuilt', () => {
  const before = terrain.heights.slice();
  // Each call gets a fresh result array, so `untouched` is not overwritten by later calls.
  const bounds = () => terrain.boundsFor(38, -115, 46, -107);
  const untouched = bounds();
  terrain.flatten(41.5, -111, 5.5, 30);
  for (let j = -20; j <= 20; j++) {
    for (let i = -20; i <= 20; i++) {
      // This texel's centre is at (41.5 + i, −110.5 + j), hence the half metre in z only. The
      // blend of 4 ends at 9.5.
      const at = (1024 - 111 + j) * terrain.res + 1024 + 41 + i;
      const distance = Math.hypot(i, j + 0.5);
      if (distance <= 5.5) expect([terrain.heights[at], terrain.rock[at]]).toEqual([30, 0]);
      if (distance > 9.5) expect(terrain.heights[at]).toBe(before[at]);
    }
  }
  expect(bounds()).toEqual(untouched);
  terrain.buildMinMax();
  // The pad is the highest ground in the tiles read: 30 plus the margin of 2.
  expect(bounds()[1]).toBe(32);
});
