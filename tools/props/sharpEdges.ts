import { Vector3 } from 'three';
import { groupBy } from './groupBy.ts';
import type { Piece } from './PropModel.ts';
import type { Triangle } from './Skin.ts';

/** Faces that bend less than this belong to one round surface. */
const SHARP = Math.cos(0.33);

/** Six numbers for each edge of a piece that sticks out: where use rubs it bare. */
export function sharpEdges(triangles: Triangle[]): Map<Piece, Float64Array> {
  const result = new Map<Piece, Float64Array>();
  for (const [piece, own] of groupBy(triangles, triangle => triangle.piece)) {
    const open = new Map<string, Triangle>();
    const edges: number[] = [];
    for (const triangle of own) {
      triangle.corners.forEach((corner, i) => {
        const next = triangle.corners[(i + 1) % 3];
        const key = [corner.point, next.point].sort((a, b) => a - b).join();
        const other = open.get(key);
        if (!other) {
          open.set(key, triangle);
          return;
        }
        const apex = other.corners.find(({ point }) => point !== corner.point && point !== next.point);
        if (!apex || triangle.normal.dot(other.normal) > SHARP) return;
        const rise = new Vector3().subVectors(apex.position, corner.position).dot(triangle.normal);
        if (rise < 0) edges.push(...corner.position, ...next.position);
      });
    }
    result.set(piece, Float64Array.from(edges));
  }
  return result;
}

/** The distance from a point to the nearest of those edges, or `most`. */
export function edgeDistance(edges: Float64Array, x: number, y: number, z: number, most: number): number {
  let nearest = most * most;
  for (let i = 0; i < edges.length; i += 6) {
    const ux = edges[i + 3] - edges[i];
    const uy = edges[i + 4] - edges[i + 1];
    const uz = edges[i + 5] - edges[i + 2];
    const px = x - edges[i];
    const py = y - edges[i + 1];
    const pz = z - edges[i + 2];
    const along = (px * ux + py * uy + pz * uz) / (ux * ux + uy * uy + uz * uz);
    const t = along < 0 ? 0 : Math.min(along, 1);
    const dx = px - t * ux;
    const dy = py - t * uy;
    const dz = pz - t * uz;
    const square = dx * dx + dy * dy + dz * dz;
    if (square < nearest) nearest = square;
  }
  return Math.sqrt(nearest);
}
