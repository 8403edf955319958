/*
 * Collects the vertices row by row, with `i` running fastest, then splits each cell into two
 * triangles along the diagonal from `a` to `d`. The vectors below are scratch space that every
 * cell overwrites.
 */
import { Vector3 } from 'three';
import { type MeshData, meshData, type Point } from './MeshData.ts';

export interface GridVertex {
  p: Point;
  n: Point;
  uv: readonly [u: number, v: number];
}

const ab = new Vector3();
const ac = new Vector3();
const ad = new Vector3();
const face = new Vector3();

/** A sheet of `nu` by `nv` cells whose corners `fn` places. Its faces look where the normals do. */
export function gridShape(nu: number, nv: number, fn: (i: number, j: number) => GridVertex): MeshData {
  const vertices: GridVertex[] = [];
  for (let j = 0; j <= nv; j++) {
    for (let i = 0; i <= nu; i++) vertices.push(fn(i, j));
  }
  const idx: number[] = [];
  for (let j = 0; j < nv; j++) {
    for (let i = 0; i < nu; i++) {
      // With `nu` 2, the cell at i 0, j 1 has the corners 3, 4, 6 and 7.
      const a = j * (nu + 1) + i;
      const b = a + 1;
      const c = a + nu + 1;
      const d = c + 1;
      const [A, B, C, D] = [a, b, c, d].map(k => vertices[k]);
      edge(ab, A, B);
      edge(ac, A, C);
      edge(ad, A, D);
      // The sum of both triangles' normals still gives a direction when one of them has collapsed.
      // `ad.cross` overwrites `ad`, so it has to come last.
      face.crossVectors(ab, ad).add(ad.cross(ac));
      const outward = [A, B, C, D].reduce(
        (sum, { n }) => sum + face.x * n[0] + face.y * n[1] + face.z * n[2],
        0,
      );
      if (outward >= 0) idx.push(a, b, d, a, d, c);
      else idx.push(a, d, b, a, c, d);
    }
  }
  return meshData(
    vertices.flatMap(vertex => vertex.p),
    vertices.flatMap(vertex => vertex.n),
    vertices.flatMap(vertex => vertex.uv),
    idx,
  );
}

function edge(out: Vector3, from: GridVertex, to: GridVertex) {
  out.set(to.p[0] - from.p[0], to.p[1] - from.p[1], to.p[2] - from.p[2]);
}
