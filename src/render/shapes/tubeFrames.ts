import { Vector3 } from 'three';

/** Where a ring of a tube stands: `side` and `up` span its plane, `tangent` = side × up points along the tube. */
export interface TubeFrame {
  tangent: Vector3;
  side: Vector3;
  up: Vector3;
}

/** Directions along a polyline: each point looks from its neighbour before to the one after. */
export function pathTangents(points: readonly Vector3[]): Vector3[] {
  const last = points.length - 1;
  return points.map((_, k) =>
    new Vector3().subVectors(points[Math.min(last, k + 1)], points[Math.max(0, k - 1)]).normalize(),
  );
}

/**
 * Frames that a tube needs not to twist: the first side is carried along the path. `reference` gives the first
 * side its direction; with `fixed` every side turns to it anew. `fallback` answers where a side would vanish.
 */
export function tubeFrames(
  tangents: readonly Vector3[],
  reference: Vector3,
  { fixed = false, fallback = anyPerpendicular } = {},
): TubeFrame[] {
  let carried = reference;
  return tangents.map(tangent => {
    const side = carried.clone().addScaledVector(tangent, -carried.dot(tangent));
    if (side.lengthSq() < 1e-8) side.copy(fallback(tangent));
    side.normalize();
    if (!fixed) carried = side;
    return { tangent, side, up: new Vector3().crossVectors(tangent, side) };
  });
}

/** Some direction across `direction`, steady but for one leap. */
export function anyPerpendicular(direction: Vector3): Vector3 {
  const across = new Vector3(0, 1, 0);
  if (Math.abs(direction.y) >= 0.9) across.set(1, 0, 0);
  return across.addScaledVector(direction, -across.dot(direction)).normalize();
}
