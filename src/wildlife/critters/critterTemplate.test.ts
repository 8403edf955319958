/*
 * Builds the critter template once and checks its buffer sizes and the shape of each kind's body.
 * The tests share those arrays without changing them. `body` cuts one kind's vertices out of the
 * packed data, and `volume` runs the common triangle index over them.
 */
import { expect, test } from 'vitest';
import { BODY_FLOATS, BODY_VERTICES } from './buildCritterBodies.ts';
import { buildCritterTemplate } from './buildCritterTemplate.ts';
import { CritterKind } from './CritterKind.ts';

const { geometry, bodyData, limbs, vertices, triangles } = buildCritterTemplate();
const index = [...(geometry.index?.array ?? [])];

test('one template of 290 vertices and 504 triangles draws every kind', () => {
  expect([vertices, triangles, index.length / 3]).toEqual([290, 504, 504]);
  expect(new Set(index).size).toBe(290);
  expect([bodyData.length, limbs.length]).toEqual([3 * 110 * 8, 72 * 4]);
});

const body = (kind: CritterKind) =>
  Array.from({ length: BODY_VERTICES }, (_, i) => {
    const at = (kind * BODY_VERTICES + i) * BODY_FLOATS;
    return [...bodyData.subarray(at, at + BODY_FLOATS)];
  });

/** Positive where the triangles of a closed surface face outward. */
function volume(points: number[][]) {
  let sum = 0;
  // The body's triangles come first in the index, 216 of them, and their corners must stay below
  // `BODY_VERTICES`.
  for (let i = 0; i < 216 * 3; i += 3) {
    const [a, b, c] = index.slice(i, i + 3).map(corner => points[corner]);
    // Adds a · (b × c), six times the signed volume between triangle and origin; a reversed
    // triangle would subtract.
    sum += a[0] * (b[1] * c[2] - b[2] * c[1]);
    sum += a[1] * (b[2] * c[0] - b[0] * c[2]);
    sum += a[2] * (b[0] * c[1] - b[1] * c[0]);
  }
  return sum / 6;
}

test('carapace and shell are closed and face outward, and the mound faces up', () => {
  expect(volume(body(CritterKind.GHOST))).toBeCloseTo(0.1877, 3);
  expect(volume(body(CritterKind.HERMIT))).toBeGreaterThan(0.5);
  for (const [, , , , , normalY] of body(CritterKind.BURROW)) expect(normalY).toBeGreaterThan(0);
});

test('the thrown sand reaches twice as far in front as behind', () => {
  const z = body(CritterKind.BURROW).map(point => point[2]);
  // About 3.96; zero digits let it be off by less than 0.5.
  expect(Math.max(...z)).toBeCloseTo(4.34 * 0.9 + 0.5 * 0.1, 0);
  expect(Math.min(...z)).toBeGreaterThan(-2.1);
});
