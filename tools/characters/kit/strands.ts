import type { Point } from '../Figure.ts';
import { add, dot, unit } from './Frame.ts';
import type { Distance, Shape } from './Shape.ts';
import { tube } from './solids.ts';

/** Moves a point onto the surface of a solid, or to a height above it. */
export function settleOn(distance: Distance, from: Point, height = 0): Point {
  let at = from;
  for (let step = 0; step < 8; step++) {
    at = add(at, normalOf(distance, at), 0.9 * (height - distance(at[0], at[1], at[2])));
  }
  return at;
}

export interface Flow {
  from: Point;
  length: number;
  /** Where the strand wants to go at a place; it stays on the surface. */
  towards(at: Point): Point;
  /** Height over the surface, from 0 at the root to 1 at the tip. */
  height(t: number): number;
  steps?: number;
}

/** The way of a strand of hair over a solid. */
export function flowOver({ distance }: Shape, { from, length, towards, height, steps = 7 }: Flow): Point[] {
  const way = [settleOn(distance, from, height(0))];
  for (let step = 1; step <= steps; step++) {
    const at = way[step - 1];
    const normal = normalOf(distance, at);
    const wish = towards(at);
    const direction = unit(add(wish, normal, -dot(wish, normal)));
    way.push(settleOn(distance, add(at, direction, length / steps), height(step / steps)));
  }
  return way;
}

/** A carved strand: it swells soon after its root, and ends in a point. */
export function strand(way: readonly Point[], radius: number, tipRadius = 0.15 * radius): Shape {
  const last = way.length - 1;
  return tube(
    way,
    way.map((_, i) => {
      const t = i / last;
      if (t < 0.35) return radius * (0.75 + (0.25 * t) / 0.35);
      return radius + (tipRadius - radius) * ((t - 0.35) / 0.65) ** 1.4;
    }),
  );
}

/** The direction in which a solid's surface faces. */
export function normalOf(distance: Distance, [x, y, z]: Point): Point {
  const e = 0.05;
  return unit([
    distance(x + e, y, z) - distance(x - e, y, z),
    distance(x, y + e, z) - distance(x, y - e, z),
    distance(x, y, z + e) - distance(x, y, z - e),
  ]);
}
