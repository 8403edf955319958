/*
 * Wraps webbing around a thing: `around` finds a closed loop of points, and `belt` carries a flat
 * profile along it. The loop's Vector2 holds z in its `y`. Its direction matters, because `belt`
 * takes the outside from it: a loop running the other way from those of `around` would push the
 * webbing inward.
 */
import { Vector2, Vector3 } from 'three';
import { noise } from '../noise.ts';
import type { Shape } from '../Shape.ts';
import { wrapping } from './wrapping.ts';

/** What a belt touches at a height: the convex outline of the thing there, in x and z. */
export function around(points: Vector3[], y: number, near: number): Vector2[] {
  const level = points
    .filter(point => Math.abs(point.y - y) < near)
    .map(({ x, z }) => new Vector2(x, z))
    .sort((a, b) => a.x - b.x || a.y - b.y);
  const half = (sorted: Vector2[]) => {
    const hull: Vector2[] = [];
    for (const point of sorted) {
      while (hull.length > 1) {
        const [a, b] = hull.slice(-2);
        // A point stays only where the outline turns left, so those on a straight line drop out.
        if ((b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x) > 0) break;
        hull.pop();
      }
      hull.push(point);
    }
    // The last point is the first of the other half. A single point at this level therefore gives
    // an empty outline.
    return hull.slice(0, -1);
  };
  const hull = [...half(level), ...half(level.toReversed())];
  // Evenly spaced points: straight stretches need some too.
  return hull.flatMap((point, i) => {
    const next = hull[(i + 1) % hull.length];
    // A side of 0.05 gets round(4.17) = 4 steps; `next` itself is left to the side that starts
    // there.
    const steps = Math.max(1, Math.round(point.distanceTo(next) / 0.012));
    return Array.from({ length: steps }, (_, k) => point.clone().lerp(next, k / steps));
  });
}

/** Webbing along such an outline, its middle at height `y`. */
export function belt(loop: Vector2[], y: number, width: number): Shape {
  const profile = [
    [-0.5, 0.001],
    [-0.5, 0.003],
    [-0.46, 0.0042],
    [0, 0.0045],
    [0.46, 0.0042],
    [0.5, 0.003],
    [0.5, 0.001],
    [-0.5, 0.001],
  ];
  const rings = profile.map(([high, out]) =>
    loop.map((point, i) => {
      const side = loop[(i + 1) % loop.length]
        .clone()
        .sub(loop[(i + loop.length - 1) % loop.length])
        .normalize();
      // The sway depends on the loop's point alone, so a whole cross-section shifts together and
      // the width stays the same.
      const sway = 0.003 * noise(9 * point.x, 9 * point.y, 2);
      return new Vector3(point.x + out * side.y, y + high * width + sway, point.y - out * side.x);
    }),
  );
  let reach = 0;
  const along = loop.map((point, i) => (reach += i ? point.distanceTo(loop[i - 1]) : 0));
  // The same points laid out flat, length by height; without the sway, so the webbing's pattern
  // follows its edges.
  const places = profile.map(([high]) => along.map(length => new Vector3(length, high * width, 0)));
  return wrapping(rings, { strips: 4, places, straight: true });
}
