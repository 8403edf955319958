/*
 * Checks the two baked maps that stand for solid things in the water: the depth of the hull and
 * the share of each texel covered by piles. Sums over whole maps are held against known volumes
 * and areas, and a few single texels against fixed numbers.
 */
import { expect, test } from 'vitest';
import { Colliders } from '../../terrain/Colliders.ts';
import { HullLines } from '../HullLines.ts';
import { bakeHullMap, HULL_MAP_COLUMNS, HULL_MAP_ROWS } from './hullMap.ts';
import { bakePileMap } from './pileMap.ts';

test('the map of the hull displaces as much water as the hull', () => {
  const lines = new HullLines();
  const { depths, halfWidth, z0, z1 } = bakeHullMap(lines);
  const at = (column: number, row: number) => depths[row * HULL_MAP_COLUMNS + column];
  const texel = (halfWidth / HULL_MAP_COLUMNS) * ((z1 - z0) / HULL_MAP_ROWS);
  // The map spans one half of the hull, from the middle out to `halfWidth`, hence the factor 2.
  expect(2 * texel * depths.reduce((sum, depth) => sum + depth)).toBeCloseTo(lines.canoeVolume, 2);
  expect(at(0, 56)).toBeCloseTo(0.3977, 3);
  expect(at(10, 56)).toBeCloseTo(0.1875, 3);
  expect(at(0, 10)).toBeCloseTo(0.1431, 3);
});

test('piles that stand through the surface cover their part of the water', () => {
  const colliders = new Colliders();
  colliders.addCylinder(10, 5, 0.2, -4, 1.5, { tag: 'pile' });
  colliders.addCylinder(14, 5, 0.2, -4, 1.5, { tag: 'pile' });
  colliders.addCylinder(90, 5, 0.2, -4, -1, { tag: 'pile' });
  colliders.addCylinder(50, 5, 0.2, -4, 1.5, { tag: 'post' });
  const { box, cover, columns } = bakePileMap(colliders.cylinders);
  // The first two piles give 10 − 0.2 − 1 = 8.8 and a width of 14.2 + 1 − 8.8 = 6.4. The sunken
  // pile at x = 90 and the post at x = 50 would stretch the box if they counted.
  [8.8, 3.8, 6.4, 2.4].forEach((side, i) => {
    expect(box[i]).toBeCloseTo(side, 6);
  });
  const area = 0.01 * cover.reduce((sum, share) => sum + share);
  expect(area).toBeCloseTo(2 * Math.PI * 0.2 ** 2, 1);
  const at = (x: number, z: number) =>
    cover[Math.floor((z - box[1]) / 0.1) * columns + Math.floor((x - box[0]) / 0.1)];
  // Enough to hold the water still.
  expect(at(10.01, 5.01)).toBeGreaterThan(0.4);
  // The blur reaches only two texels, 0.2 m, beyond a pile's edge, so the gap stays open.
  expect(at(12, 5)).toBe(0);
  expect(bakePileMap([]).box).toEqual([0, 0, 1, 1]);
});
