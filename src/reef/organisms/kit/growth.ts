import { Vector3 } from 'three';

/** Grows generation after generation; the cap drops the youngest. `grow` returns an item's children, if any. */
export function growQueue<T>(items: readonly T[], cap: number, grow: (item: T) => readonly T[] | undefined) {
  const queue = [...items];
  for (let grown = 0; grown < queue.length && grown < cap; grown++) {
    const children = grow(queue[grown]);
    if (children) queue.push(...children);
  }
}

/** A path of equal steps; `bend` may turn the direction before each, numbered from 1. */
export function stepPolyline(
  start: Vector3,
  direction: Vector3,
  length: number,
  steps: number,
  bend: (step: number, direction: Vector3) => void,
): Vector3[] {
  const points = [start.clone()];
  const heading = direction.clone().normalize();
  for (let step = 1; step <= steps; step++) {
    bend(step, heading);
    heading.normalize();
    points.push(points[step - 1].clone().addScaledVector(heading, length / steps));
  }
  return points;
}

/** The way that a path takes at its end. */
export function endDirection(points: readonly Vector3[]): Vector3 {
  const last = points.length - 1;
  return new Vector3().subVectors(points[last], points[last - 1]).normalize();
}

/** One radius for each of `steps` + 1 points, from `from` to `to`. */
export function taper(steps: number, from: number, to: number): number[] {
  return Array.from({ length: steps + 1 }, (_, k) => from + ((to - from) * k) / steps);
}
