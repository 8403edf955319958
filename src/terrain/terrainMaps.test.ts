/*
 * Checks the shore field, the shadow heights and the baked normal and splat maps against fixed
 * numbers with small tolerances. The tests share one terrain, and the last flattens a pad into it
 * for good, so it has to run after the others.
 */
import { DataUtils } from 'three';
import { expect, test } from 'vitest';
import { bakeTerrainMaps } from './bakeTerrainMaps.ts';
import { buildShadowHeights } from './buildShadowHeights.ts';
import { buildShoreField } from './ShoreField.ts';
import { TerrainData } from './TerrainData.ts';
import { WorldLayout } from './WorldLayout.ts';

const terrain = new TerrainData();

test('the swell arrives by way of the sea floor, bends round headlands and fades in their lee', () => {
  const { data, res } = buildShoreField(terrain, { swellDir: WorldLayout.swellDir.toArray() });
  // Four floats per cell, row by row. The result is a view, so `subarray(1, 3)` of it picks the
  // two direction components.
  const cell = (i: number, j: number) => data.subarray(4 * (j * res + i), 4 * (j * res + i) + 4);
  const near = (values: Float32Array, expected: readonly number[]) => {
    expected.forEach((value, k) => {
      expect(Math.abs(values[k] - value)).toBeLessThan(0.011);
    });
  };
  near(cell(258, 306), [2039.8, 0.091, -0.996, 2039.79]);
  near(cell(258, 248), [2071.9, 0, -1, 2071.73]);
  near(cell(258, 245), [2079.18, 0, -1, 2076.51]);
  near(cell(156, 256).subarray(1, 3), [0.65, -0.5]);
  expect(Math.hypot(cell(256, 31)[1], cell(256, 31)[2])).toBeCloseTo(0.02);
  let unreached = 0;
  // Stepping by 4 looks at each cell's first number alone, where 1e5 marks a cell that the swell
  // never reached.
  for (let at = 0; at < data.length; at += 4) if (data[at] === 1e5) unreached++;
  expect(Math.abs(unreached - 30893)).toBeLessThan(50);
});

test('shadow heights end in the highest ground', () => {
  const { levels, maxHeight } = buildShadowHeights(terrain);
  expect(levels.map(level => level.width)).toEqual([512, 256, 128, 64, 32, 16, 8, 4, 2, 1]);
  expect(maxHeight).toBeGreaterThan(290);
  // The 1×1 level is a half float. Between 256 and 512 those lie 0.25 apart, so rounding to the
  // nearest errs by up to 0.125, within the 0.2 allowed.
  expect(Math.abs(DataUtils.fromHalfFloat(levels[9].data[0]) - maxHeight)).toBeLessThan(0.2);
});

// Last, because the pad stays.
test('the maps hold normal, rock, openness and the trodden ground round buildings', () => {
  terrain.flatten(41.5, -111, 5.5, 3.6);
  const { normal, splat } = bakeTerrainMaps(terrain);
  // World metres to the texel's first byte: x = -60.5 falls in column 963, z = -470.5 in row 553.
  const at = (x: number, z: number) => 4 * (Math.floor(z + 1024) * 2048 + Math.floor(x + 1024));
  const texel = (map: Uint8Array, x: number, z: number) => [...map.subarray(at(x, z), at(x, z) + 4)];
  const close = (actual: number[], expected: number[]) =>
    expect(Math.max(...actual.map((value, k) => Math.abs(value - expected[k])))).toBeLessThanOrEqual(1);
  close(texel(normal, -60.5, -470.5), [148, 247, 126, 109]);
  close(texel(normal, 0.5, -30.5), [128, 134, 0, 255]);
  expect(texel(splat, 45.5, -111.5)[1]).toBe(150);
  expect(texel(splat, 60.5, -111.5)[1]).toBe(0);
  expect(texel(splat, 0.5, 300.5)[0]).toBe(255);
});
