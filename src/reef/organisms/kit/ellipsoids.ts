import type { Vector3 } from 'three';

/** Centre and radii along the axes. */
export type Ellipsoid = readonly [x: number, y: number, z: number, rx: number, ry: number, rz: number];

/** Where a ray from the origin leaves a cluster of ellipsoids; at least `minimum` away. */
export function ellipsoidUnionRadius(
  { x, y, z }: Vector3,
  ellipsoids: readonly Ellipsoid[],
  minimum: number,
): number {
  let radius = minimum;
  for (const [cx, cy, cz, rx, ry, rz] of ellipsoids) {
    const a = (x / rx) ** 2 + (y / ry) ** 2 + (z / rz) ** 2;
    const b = -2 * ((x * cx) / rx ** 2 + (y * cy) / ry ** 2 + (z * cz) / rz ** 2);
    const c = (cx / rx) ** 2 + (cy / ry) ** 2 + (cz / rz) ** 2 - 1;
    const discriminant = b * b - 4 * a * c;
    if (discriminant >= 0) radius = Math.max(radius, (-b + Math.sqrt(discriminant)) / (2 * a));
  }
  return radius;
}
