/*
 * Runs the seeded plant scatter on made-up terrains and checks where plants end up: a flat plain,
 * a steep cone, and an island with houses and a walk. Each test wraps a height function in
 * `ground`, builds a `VegetationSite` on it and scatters with seed 99, given or by default. One
 * test pins exact numbers; the others check rules of height, spacing and clearance.
 */
import { expect, it } from 'vitest';
import { vegRules } from '../../placement/vegRules.ts';
import { type PlantingGround, VegetationSite } from '../VegetationSite.ts';
import { PlantScatter } from './PlantScatter.ts';
import { scatterTrees } from './scatterCanopy.ts';
import { scatterPlants } from './scatterPlants.ts';
import { understoryRules } from './understoryRules.ts';
import { uprootFromRocks } from './uprootFromRocks.ts';

/** Bare soil, with heights of the test's own. */
function ground(heightAt: PlantingGround['heightAt']): PlantingGround {
  return {
    heightAt,
    // Normals point straight up whatever `heightAt` says, so on the cone and the island they tell
    // nothing of the slope.
    normalAt: (_x, _z, out) => out.set(0, 1, 0),
    pathDistance: () => 1e9,
    res: 0,
    texel: 1,
    origin: 0,
    rock: new Float32Array(0),
    sand: new Uint8Array(0),
    path: new Uint8Array(0),
    gully: new Uint8Array(0),
    scarp: new Uint8Array(0),
  };
}

it('plants a plain with the same forest at every start', () => {
  const trees = scatterTrees(new PlantScatter(new VegetationSite(ground(() => 40)), 99));
  const first = trees.slice(0, 3).flatMap(({ x, z, s, sy, yaw, H, seed }) => [x, z, s, sy, yaw, H, seed]);
  const expected = [
    [-658.8019, -896.2978, 0.8006, 0.7839, 2.4918, 7.8442, 0.6709],
    [-653.7155, -899.7038, 0.9265, 0.9358, 3.0899, 10.8378, 0.273],
    [-648.2387, -896.4936, 1.2857, 0.8687, 1.3169, 13.961, 0.4561],
  ];
  for (const [k, value] of expected.flat().entries()) expect(first[k]).toBeCloseTo(value, 3);
  const area = 1320 * 880;
  // A precision of -1 allows a difference below 5, so there must be one tree to about 43 to 53
  // square metres.
  expect(area / trees.filter(({ z }) => z < -20).length).toBeCloseTo(48, -1);
});

it('leaves the tops of mountains bare', () => {
  // The peak of 160 lies at 0, -500 and the sides fall 0.6 per metre, reaching 40 after 200 m; the
  // ring from 60 to 100 m out is thus 124 to 100 high.
  const cone = ground((x, z) => Math.max(40, 160 - 0.6 * Math.hypot(x, z + 500)));
  const trees = scatterTrees(new PlantScatter(new VegetationSite(cone), 99));
  const within = (from: number, to: number) =>
    trees.filter(({ x, z }) => Math.hypot(x, z + 500) >= from && Math.hypot(x, z + 500) < to).length;
  expect(within(0, 20)).toBe(0);
  expect(within(60, 100)).toBeGreaterThan(100);
});

it('keeps plants off houses, walks, low ground and each other', () => {
  const footprints = [
    { x: 20, z: -130, r: 5 },
    { x: 75, z: -95, r: 7 },
  ];
  const island = ground((x, z) => {
    const away = Math.hypot(x - 40, z + 118);
    // Level at 3.3 for 80 m around the middle, then rising to almost 28.8 at 250 m, where it drops
    // to -5.
    return away < 250 ? 3.3 + 0.15 * Math.max(0, away - 80) : -5;
  });
  const site = new VegetationSite(island, {
    footprints,
    paths: [
      {
        points: [
          [0, -150],
          [80, -150],
        ],
        width: 3,
      },
    ],
  });
  // This one is a count, not a list, so it has to come out before the lists are flattened.
  const { villagePalms, ...lists } = scatterPlants(site);
  expect(villagePalms).toBe(vegRules.villagePalms);

  const plants = Object.values(lists).flat();
  const misplaced = plants.filter(
    ({ x, z }) => site.obstacleDist(x, z) < vegRules.obstacleClear || site.height(x, z) < vegRules.minHeight,
  );
  expect(misplaced).toEqual([]);
  for (const { list } of understoryRules) expect(lists[list].length, list).toBeGreaterThan(5);
  const crowded = lists.trees.filter((a, k) =>
    lists.trees.slice(0, k).some(b => Math.hypot(a.x - b.x, a.z - b.z) < 2.5 * (a.s + b.s)),
  );
  expect(crowded).toEqual([]);
  const { palms } = lists;
  const touching = palms.filter((a, k) => palms.slice(0, k).some(b => Math.hypot(a.x - b.x, a.z - b.z) < 3));
  expect([palms.length > 20, touching]).toEqual([true, []]);
});

it('lets nothing grow out of a rock', () => {
  const records = scatterPlants(new VegetationSite(ground(() => 40)));
  const before = records.ferns.length;
  // One metre from the first tree, so at least that one must go. Rocks clear 0.8 of their size,
  // here 3.2 m, a little more than the 3 m checked below.
  const rock = { x: records.trees[0].x + 1, z: records.trees[0].z, size: 4 };
  uprootFromRocks(records, [rock]);
  const { villagePalms, ...lists } = records;
  const inside = Object.values(lists)
    .flat()
    .filter(({ x, z }) => Math.hypot(x - rock.x, z - rock.z) < 3);
  expect(inside).toEqual([]);
  expect(records.ferns.length).toBeGreaterThan(before - 20);
});
