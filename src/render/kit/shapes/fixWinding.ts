/*
 * Swaps two indices of each triangle whose corner order faces against the summed normals of its
 * vertices, and returns the same mesh.
 */
import { Vector3 } from 'three';
import type { MeshData } from './MeshData.ts';

const corners = [new Vector3(), new Vector3(), new Vector3()] as const;
const normal = new Vector3();
const normalSum = new Vector3();

/** Turns every triangle, in place, to look where its vertices' normals point. */
export function fixWinding(mesh: MeshData): MeshData {
  const { p, n, idx } = mesh;
  const [a, b, c] = corners;
  for (let k = 0; k < idx.length; k += 3) {
    normalSum.set(0, 0, 0);
    for (let corner = 0; corner < 3; corner++) {
      corners[corner].fromArray(p, idx[k + corner] * 3);
      normalSum.add(normal.fromArray(n, idx[k + corner] * 3));
    }
    // `sub` and `cross` overwrite `b` and `c`, which the next round reloads. A triangle without
    // area gives 0 and stays.
    if (b.sub(a).cross(c.sub(a)).dot(normalSum) >= 0) continue;
    const second = idx[k + 1];
    idx[k + 1] = idx[k + 2];
    idx[k + 2] = second;
  }
  return mesh;
}
