import type { Vector3 } from 'three';
import type { VegetationType } from './VegetationType.ts';

/** Types refreshed in one frame, beside those that can't wait. */
const BUDGET = 2;

/** Lists plants anew for a camera: a few types a frame, those first that have waited longest. */
export function refreshTypes(types: readonly VegetationType[], camera: Vector3) {
  for (const type of types) {
    // Beyond its margin a type would show the edge of its list.
    if (type.overdue(camera) > type.margin - type.refreshDistance) type.update(camera);
  }
  for (let i = 0; i < BUDGET; i++) {
    let next: VegetationType | undefined;
    let most = 0;
    for (const type of types) {
      const overdue = type.overdue(camera);
      if (overdue <= most) continue;
      most = overdue;
      next = type;
    }
    if (!next) return;
    next.update(camera);
  }
}
