import { Vector2, Vector3 } from 'three';
import type { Shape } from '../Shape.ts';
import { loft } from './loft.ts';

export interface ExtrusionOptions {
  /** Radius of its rounded rims. */
  round?: number;
  /** Steps of that rounding. */
  steps?: number;
}

/** A plate with the given outline in x and y, `depth` thick along z. */
export function extrusion(outline: Vector2[], depth: number, options: ExtrusionOptions = {}): Shape {
  const { round = 0.002, steps = 1 } = options;
  const outward = outline.map((_, i) => {
    const before = outline[(i + outline.length - 1) % outline.length];
    const after = outline[(i + 1) % outline.length];
    return new Vector2(after.y - before.y, before.x - after.x).normalize();
  });
  const ring = (inset: number, z: number) =>
    outline.map(({ x, y }, i) => new Vector3(x - inset * outward[i].x, y - inset * outward[i].y, z));
  const rims = Array.from({ length: steps + 1 }, (_, i) => {
    const angle = (i / steps) * (Math.PI / 2);
    return { inset: round * (1 - Math.sin(angle)), z: depth / 2 - round * (1 - Math.cos(angle)) };
  });
  return loft([
    ...rims.map(({ inset, z }) => ring(inset, -z)),
    ...rims.toReversed().map(({ inset, z }) => ring(inset, z)),
  ]);
}

/** A rectangle with rounded corners, counterclockwise. */
export function roundedRectangle(width: number, height: number, radius: number, steps = 3): Vector2[] {
  return Array.from({ length: 4 * (steps + 1) }, (_, i) => {
    const corner = Math.floor(i / (steps + 1));
    const angle = (corner + (i % (steps + 1)) / steps) * (Math.PI / 2);
    const x = (corner === 0 || corner === 3 ? 1 : -1) * (width / 2 - radius);
    const y = (corner < 2 ? 1 : -1) * (height / 2 - radius);
    return new Vector2(x + radius * Math.cos(angle), y + radius * Math.sin(angle));
  });
}

/** A box with rounded edges, such as a canister. */
export function roundedBox(width: number, height: number, depth: number, radius: number, steps = 3): Shape {
  return extrusion(roundedRectangle(width, height, radius, steps), depth, { round: radius, steps });
}
