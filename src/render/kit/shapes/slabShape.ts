import { Vector3 } from 'three';
import { fixWinding } from './fixWinding.ts';
import { type MeshData, meshData } from './MeshData.ts';

/**
 * A flat board cut to an outline (convex, or star-shaped about its first point) and extruded backwards. u runs along
 * `uDir`, or along the first edge; with `up` the front is the side that looks that way. Without a thickness it is a
 * single face.
 */
export function slabShape(
  outline: readonly Vector3[],
  thickness: number,
  uDir?: Vector3,
  up?: Vector3,
): MeshData {
  const normal = newellNormal(outline);
  let points = outline;
  if (up && normal.dot(up) < 0) {
    points = outline.toReversed();
    normal.negate();
  }
  const uAxis = uDir?.clone() ?? new Vector3().subVectors(points[1], points[0]);
  uAxis.addScaledVector(normal, -uAxis.dot(normal)).normalize();
  const vAxis = new Vector3().crossVectors(normal, uAxis);
  const uMin = Math.min(...points.map(point => point.dot(uAxis)));
  const vMin = Math.min(...points.map(point => point.dot(vAxis)));

  const p: number[] = [];
  const n: number[] = [];
  const uv: number[] = [];
  const idx: number[] = [];
  const push = (point: Vector3, direction: Vector3, u: number, v: number) => {
    p.push(...point.toArray());
    n.push(...direction.toArray());
    uv.push(u, v);
  };
  const pushFace = (corners: readonly Vector3[], direction: Vector3) => {
    const start = p.length / 3;
    corners.forEach((corner, k) => {
      push(corner, direction, points[k].dot(uAxis) - uMin, points[k].dot(vAxis) - vMin);
      if (k > 1) idx.push(start, start + k - 1, start + k);
    });
  };

  pushFace(points, normal);
  if (thickness > 0) {
    const back = points.map(point => point.clone().addScaledVector(normal, -thickness));
    pushFace(back, normal.clone().negate());
    points.forEach((point, k) => {
      const next = (k + 1) % points.length;
      const edge = new Vector3().subVectors(points[next], point);
      const length = edge.length();
      const outward = edge.normalize().cross(normal);
      const start = p.length / 3;
      push(point, outward, 0, 0);
      push(points[next], outward, length, 0);
      push(back[next], outward, length, thickness);
      push(back[k], outward, 0, thickness);
      idx.push(start, start + 2, start + 1, start, start + 3, start + 2);
    });
  }
  return fixWinding(meshData(p, n, uv, idx));
}

/** The plane that fits a polygon best, even where three neighbouring points lie on a line. */
function newellNormal(points: readonly Vector3[]): Vector3 {
  const normal = new Vector3();
  points.forEach((a, k) => {
    const b = points[(k + 1) % points.length];
    normal.x += (a.y - b.y) * (a.z + b.z);
    normal.y += (a.z - b.z) * (a.x + b.x);
    normal.z += (a.x - b.x) * (a.y + b.y);
  });
  return normal.normalize();
}
