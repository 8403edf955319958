/*
 * Checks the skins that skinOf makes from solids: that they close without gaps, face outwards and
 * hold the right volume.
 */
import { expect, test } from 'vitest';
import { Sculpture } from './Sculpture.ts';
import { skinOf } from './skinOf.ts';
import { capsule, ellipsoid, roundedBox, tube } from './solids.ts';

test('the skin of blended, cut and folded solids is closed and faces outwards', () => {
  const solid = new Sculpture()
    .add(ellipsoid([0, 0, 0], [5, 6, 4]))
    .add(capsule([0, 0, 0], [7, 3, 1], 1.5, 0.8), 2)
    .cut(ellipsoid([0, 2, 4], 1.6), 0.3)
    .raise(
      tube(
        [
          [-4, 0, 2],
          [0, -2, 4],
          [4, 0, 2],
        ],
        1,
      ),
      0.5,
      1,
    )
    .keep((_, y) => y - 4, 0.5);
  const { positions, indices } = skinOf(solid, 0.4);
  const edges = new Map<string, number>();
  for (let i = 0; i < indices.length; i++) {
    const next = indices[i % 3 === 2 ? i - 2 : i + 1];
    // An edge counts 1 one way and −1 the other, under one key with the smaller index first. In a
    // closed skin the triangles that share it run along it in opposite ways, so the sum is 0.
    const [key, way] = indices[i] < next ? [`${indices[i]} ${next}`, 1] : [`${next} ${indices[i]}`, -1];
    edges.set(key, (edges.get(key) ?? 0) + way);
  }
  expect([...edges.values()].filter(balance => balance !== 0)).toEqual([]);
  expect(volume(positions, indices)).toBeGreaterThan(300);
});

test('a box has its true volume, though its blocks are sampled one by one', () => {
  const { positions, indices } = skinOf(roundedBox([3, 1, -2], [4, 3, 2], 0.5), 0.25);
  // The full sides are 8, 6 and 4; rounding by 0.5 leaves about 188.3 of 192, which is 0.98.
  expect(volume(positions, indices) / (8 * 6 * 4)).toBeCloseTo(0.98, 1);
});

/**
 * Sums signed tetrahedra between the origin and the triangles; for a closed skin the result is
 * positive if the triangles face outwards.
 */
function volume(positions: Float32Array, indices: Uint32Array): number {
  let sum = 0;
  for (let t = 0; t < indices.length; t += 3) {
    const [a, b, c] = [0, 1, 2].map(i => positions.subarray(3 * indices[t + i], 3 * indices[t + i] + 3));
    sum +=
      a[0] * (b[1] * c[2] - b[2] * c[1]) +
      a[1] * (b[2] * c[0] - b[0] * c[2]) +
      a[2] * (b[0] * c[1] - b[1] * c[0]);
  }
  return sum / 6;
}
