import type { Vector3Like } from 'three';
import type { ColliderBox, ColliderCylinder } from '../../terrain/Colliders.ts';

export interface ThingShapes {
  readonly boxes: readonly ColliderBox[];
  readonly cylinders: readonly ColliderCylinder[];
}

/** Wings and lanterns reach out so far. */
const MARGIN = 1;

/** Lamp posts, walls and roofs, for a bird that comes down between them. */
export class StandingThings {
  constructor(private readonly _shapes: ThingShapes | undefined) {}

  /** Whether something stands in a bird's way at a point; what ends under `above` doesn't count. */
  blocks({ x, y, z }: Vector3Like, above: number): boolean {
    const { _shapes: shapes } = this;
    if (!shapes) return false;
    for (const { top, bottom, center, radius, cos, sin, half } of shapes.boxes) {
      if (top < above || y > top + MARGIN || y < bottom - MARGIN) continue;
      const dx = x - center.x;
      const dz = z - center.z;
      const reach = radius + MARGIN;
      if (Math.abs(dx) > reach || Math.abs(dz) > reach) continue;
      const isInside =
        Math.abs(dx * cos - dz * sin) < half.x + MARGIN && Math.abs(dx * sin + dz * cos) < half.z + MARGIN;
      if (isInside) return true;
    }
    for (const { x: cx, z: cz, radius, yMin, yMax } of shapes.cylinders) {
      if (yMax < above || y > yMax + MARGIN || y < yMin - MARGIN) continue;
      if ((x - cx) ** 2 + (z - cz) ** 2 < (radius + MARGIN) ** 2) return true;
    }
    return false;
  }
}
