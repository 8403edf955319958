/*
 * Pins the seeded layout of the clumps and the mesh size of each level of detail. Both tests read
 * the same slots, made once from seed 7, so a changed order of random draws in grassSlots shows up
 * as different numbers.
 */
import { expect, test } from 'vitest';
import { buildGrassPatch } from './buildGrassPatch.ts';
import { grassSlots } from './grassSlots.ts';

const slots = grassSlots(7);

test('clumps stand apart, also across the borders of their patch', () => {
  const places = [0, 1, 383].flatMap(i => [slots[i].x, slots[i].z]);
  const expected = [1.2504, 5.0015, 5.5474, 0.728, 0.1729, 3.7473];
  for (const [k, value] of expected.entries()) expect(places[k]).toBeCloseTo(value, 4);
  // Distance on a patch that wraps round at 8 m, the value of GRASS_CELL: 0.1 and 7.9 lie 0.2
  // apart, not 7.8.
  const around = (d: number) => Math.min(Math.abs(d), 8 - Math.abs(d));
  const spacings = slots.flatMap((a, i) =>
    slots.slice(0, i).map(b => Math.hypot(around(a.x - b.x), around(a.z - b.z))),
  );
  expect(Math.min(...spacings)).toBeCloseTo(0.1972, 4);

  const { lean, h, curve, rnd } = slots[0].blades[0];
  expect([lean, h, curve, rnd].map(value => Number(value.toFixed(4)))).toEqual([
    0.2333, 0.8954, 0.2696, 0.2399,
  ]);
});

// Level 2 keeps the two tier 0 blades of each of 384 clumps: 768 blades with 3 vertices and 1
// triangle each.
test.each([
  { level: 0, vertices: 24_936, triangles: 17_992 },
  { level: 1, vertices: 7884, triangles: 4716 },
  { level: 2, vertices: 2304, triangles: 768 },
] as const)('the patch of level $level has its known size', ({ level, vertices, triangles }) => {
  const { attributes, index } = buildGrassPatch(level, slots).build();
  expect([attributes.position.count, (index?.count ?? 0) / 3]).toEqual([vertices, triangles]);
  expect(Array.from(attributes.position.array).every(Number.isFinite)).toBe(true);
});
