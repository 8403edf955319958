/*
 * Offsets a closed polygon by shifting its edges sideways and then cutting each with the one
 * before it, which keeps the number and order of the corners.
 */
import { ShapeUtils, Vector2 } from 'three';

/** Moves every edge of a closed polygon outward, or inward for a negative distance. */
export function offsetPolygon(polygon: readonly Vector2[], distance: number): Vector2[] {
  const outward = ShapeUtils.isClockWise([...polygon]) ? -distance : distance;
  const edges = polygon.map((from, i) => {
    const along = polygon[(i + 1) % polygon.length].clone().sub(from).normalize();
    return { from: new Vector2(along.y, -along.x).multiplyScalar(outward).add(from), along };
  });
  return edges.map((edge, i) => {
    const before = edges[(i + edges.length - 1) % edges.length];
    // The divisor is the sine of the turn, so neighbouring edges must not be parallel.
    const reach = edge.from.clone().sub(before.from).cross(edge.along) / before.along.cross(edge.along);
    return before.from.clone().addScaledVector(before.along, reach);
  });
}
