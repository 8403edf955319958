import type { Vector2 } from 'three';
import type { Triangle } from '../render/shapes/triangulateShape.ts';

// A plate bends only where it has vertices: these cut a plane outline fine enough.

/** A ring whose edges are no longer than `longest`. */
export function cutEdges(ring: readonly Vector2[], longest: number): Vector2[] {
  return ring.flatMap((from, i) => {
    const to = ring[(i + 1) % ring.length];
    const pieces = Math.max(1, Math.ceil(from.distanceTo(to) / longest));
    return Array.from({ length: pieces }, (_, k) => from.clone().lerp(to, k / pieces));
  });
}

/**
 * Halves edges until none is longer than `longest`, and adds the new points to `points`. Neighbours halve the edge
 * that they share at the same point, so no gap opens between them.
 */
export function cutTriangles(points: Vector2[], triangles: readonly Triangle[], longest: number): Triangle[] {
  if (longest === Infinity) return [...triangles];
  const middles = new Map<string, number>();
  const middleOf = (a: number, b: number) => {
    const key = a < b ? `${a} ${b}` : `${b} ${a}`;
    let middle = middles.get(key);
    if (middle === undefined) {
      middle = points.push(points[a].clone().lerp(points[b], 0.5)) - 1;
      middles.set(key, middle);
    }
    return middle;
  };
  const waiting = [...triangles];
  const done: Triangle[] = [];
  for (let triangle = waiting.pop(); triangle; triangle = waiting.pop()) {
    const [a, b, c] = longestFirst(points, triangle);
    // A ring's own edges may be a rounding error longer.
    if (points[a].distanceTo(points[b]) <= longest * 1.0001) {
      done.push(triangle);
      continue;
    }
    const middle = middleOf(a, b);
    waiting.push([a, middle, c], [middle, b, c]);
  }
  return done;
}

/** The same triangle, begun at its longest edge. */
function longestFirst(points: readonly Vector2[], [a, b, c]: Triangle): Triangle {
  const ab = points[a].distanceTo(points[b]);
  const bc = points[b].distanceTo(points[c]);
  const ca = points[c].distanceTo(points[a]);
  if (ab >= bc && ab >= ca) return [a, b, c];
  return bc >= ca ? [b, c, a] : [c, a, b];
}
