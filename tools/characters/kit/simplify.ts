import { MeshoptSimplifier } from 'meshoptimizer';
import { connectedPieces, type Mesh, pickTriangles, vertexNormals } from './Mesh.ts';

/** How much a turned normal counts against a moved surface: it keeps lids and lips crisp. */
const NORMAL_WEIGHT = 0.25;

/** The mesh with about so many triangles; crumbs that are left over go away. */
export async function simplify(mesh: Mesh, triangles: number): Promise<Mesh> {
  await MeshoptSimplifier.ready;
  const whole = withoutCrumbs(mesh);
  const [indices] = MeshoptSimplifier.simplifyWithAttributes(
    whole.indices,
    whole.positions,
    3,
    vertexNormals(whole),
    3,
    [NORMAL_WEIGHT, NORMAL_WEIGHT, NORMAL_WEIGHT],
    null,
    3 * triangles,
    1,
    ['Regularize'],
  );
  return pickTriangles({ positions: whole.positions, indices }, new Array(indices.length / 3).keys());
}

/** Leaves out the pieces that have less than a fiftieth of the largest one's triangles. */
function withoutCrumbs(mesh: Mesh): Mesh {
  const pieces = connectedPieces(mesh.indices, mesh.positions.length / 3);
  const sizes: number[] = [];
  for (const piece of pieces) sizes[piece] = (sizes[piece] ?? 0) + 1;
  const least = Math.max(...sizes) / 50;
  return pickTriangles(
    mesh,
    [...pieces.keys()].filter(triangle => sizes[pieces[triangle]] >= least),
  );
}
