/*
 * Checks triangulations by count, winding and total area. Small outlines with known answers cover
 * special cases, and 300 rounds of generated stars cover many combinations of outline and holes.
 * Both go through `triangleAreas`, which turns the returned index triples back into signed areas.
 * Outlines run counter-clockwise and holes clockwise, so adding up signed areas gives the surface
 * that the triangles must cover.
 */
import { expect, test } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { type Point2, triangulateShape } from './triangulateShape.ts';

const ring = (...xy: number[]): Point2[] =>
  Array.from({ length: xy.length / 2 }, (_, i) => ({ x: xy[2 * i], y: xy[2 * i + 1] }));

/**
 * Shoelace sum: positive for counter-clockwise points, negative for clockwise ones. A repeated
 * closing point adds nothing.
 */
function areaOf(points: Point2[]): number {
  return points.reduce((sum, a, i) => {
    const b = points[(i + 1) % points.length];
    return sum + (a.x * b.y - b.x * a.y) / 2;
  }, 0);
}

/** Areas of the triangles; a negative one means a wrong winding. */
function triangleAreas(contour: Point2[], holes: Point2[][]): number[] {
  // Same order as the indices that `triangulateShape` returns, with closing points kept so that
  // later holes don't shift.
  const points = [contour, ...holes].flat();
  return triangulateShape(contour, holes).map(triangle => areaOf(triangle.map(i => points[i])));
}

// An outline and its joined holes with n corners in all and h holes give n + 2h − 2 triangles,
// since each bridge doubles two vertices. The square with a hole gives 8 + 2 − 2 = 8. A hole that
// finds no bridge counts for nothing, which leaves 4 − 2 = 2.
test.each([
  { name: 'triangle', contour: ring(0, 0, 4, 0, 0, 4), holes: [], triangles: 1, area: 8 },
  { name: 'L shape', contour: ring(0, 0, 4, 0, 4, 1, 1, 1, 1, 4, 0, 4), holes: [], triangles: 4, area: 7 },
  {
    name: 'square with a hole',
    contour: ring(0, 0, 4, 0, 4, 4, 0, 4),
    holes: [ring(1, 1, 1, 3, 3, 3, 3, 1)],
    triangles: 8,
    area: 12,
  },
  {
    name: 'closed outline',
    contour: ring(0, 0, 4, 0, 4, 4, 0, 4, 0, 0),
    holes: [ring(1, 1, 1, 3, 3, 3, 3, 1, 1, 1)],
    triangles: 8,
    area: 12,
  },
  {
    name: 'hole outside of the outline is left out',
    contour: ring(0, 0, 4, 0, 4, 4, 0, 4),
    holes: [ring(7, 1, 7, 3, 9, 3, 9, 1)],
    triangles: 2,
    area: 16,
  },
  {
    name: 'point on an edge',
    contour: ring(0, 0, 4, 0, 4, 4, 2, 4, 0, 4),
    holes: [],
    triangles: 3,
    area: 16,
  },
])('$name', ({ contour, holes, triangles, area }) => {
  const areas = triangleAreas(contour, holes);
  expect(areas.length).toBe(triangles);
  // Zero passes, because ear clipping may cut off a flat corner as a triangle without area.
  expect(Math.min(...areas)).toBeGreaterThanOrEqual(0);
  expect(areas.reduce((a, b) => a + b, 0)).toBeCloseTo(area, 9);
});

test('star outlines with up to nine holes in any order are covered exactly', () => {
  const random = seededRandom(7);
  const star = (x: number, y: number, radius: number, corners: number): Point2[] =>
    Array.from({ length: corners }, (_, i) => {
      const r = radius * (0.45 + 0.55 * random());
      const angle = (2 * Math.PI * i) / corners;
      return { x: x + r * Math.cos(angle), y: y + r * Math.sin(angle) };
    });
  for (let round = 0; round < 300; round++) {
    // With at least 8 corners, none nearer than 4.5, the edges stay about 4.16 or more from the
    // centre, beyond the 3.9 that bounds the holes.
    const contour = star(0, 0, 10, 8 + Math.floor(random() * 20));
    // Nine cells of a 3 × 3 grid, shuffled so that holes arrive in no spatial order. Centres lie
    // 1.9 apart and radii reach 0.9, so holes cannot touch. Cell 5 sits at (1.9, 0).
    const cells = Array.from({ length: 9 }, (_, i) => ({ cell: i, order: random() }));
    cells.sort((a, b) => a.order - b.order);
    const holes = cells
      .slice(0, Math.floor(random() * 10))
      .map(({ cell }) => star(((cell % 3) - 1) * 1.9, (Math.floor(cell / 3) - 1) * 1.9, 0.9, 3 + (round % 8)))
      .map(hole => hole.reverse())
      // Only holes that lie inside of the smallest possible outline.
      .filter(hole => hole.every(p => Math.hypot(p.x, p.y) < 3.9));
    const areas = triangleAreas(contour, holes);
    // The reversed holes have negative areas, so the plain sum already subtracts them.
    const wanted = [contour, ...holes].reduce((sum, points) => sum + areaOf(points), 0);
    // Rounding may push a sliver just below zero.
    expect(Math.min(...areas)).toBeGreaterThanOrEqual(-1e-12);
    expect(areas.reduce((a, b) => a + b, 0)).toBeCloseTo(wanted, 9);
  }
});
