import { MeshoptSimplifier } from 'meshoptimizer';
import { lerp, smoothstep } from '../../src/math/numbers.ts';
import type { SkinMesh } from './SkinMesh.ts';

await MeshoptSimplifier.ready;

/** How much a turned normal and a shifted texture count, beside a moved surface. */
const WEIGHTS = [0.1, 0.1, 0.1, 0.3, 0.3];

/** How much more a turned normal counts on her head, at which everybody looks. */
const HEAD_CARE = 3;

/**
 * The skin in about so many triangles. It keeps the vertices that matter once the relief has moved them to `risen`,
 * and holds on to those that are `held`.
 */
export function coarsenSkin(
  mesh: SkinMesh,
  risen: { positions: Float32Array; normals: Float32Array },
  triangles: number,
  held?: Uint8Array,
): SkinMesh {
  const attributes = new Float32Array((5 * risen.positions.length) / 3);
  for (let vertex = 0; 5 * vertex < attributes.length; vertex++) {
    const care = lerp(1, HEAD_CARE, smoothstep(2, 4, risen.positions[3 * vertex + 2]));
    for (let c = 0; c < 3; c++) attributes[5 * vertex + c] = care * risen.normals[3 * vertex + c];
    attributes.set(mesh.uvs.subarray(2 * vertex, 2 * vertex + 2), 5 * vertex + 3);
  }
  const [indices] = MeshoptSimplifier.simplifyWithAttributes(
    mesh.indices,
    risen.positions,
    3,
    attributes,
    5,
    WEIGHTS,
    held ?? null,
    3 * triangles,
    1,
    ['Regularize'],
  );
  return pickVertices(mesh, indices);
}

/** The mesh of the given triangles alone, its vertices in the order in which they are drawn. */
function pickVertices(mesh: SkinMesh, indices: Uint32Array): SkinMesh {
  const numbers = new Map<number, number>();
  for (const vertex of indices) if (!numbers.has(vertex)) numbers.set(vertex, numbers.size);
  const pick = (from: Float32Array, size: number) => {
    const picked = new Float32Array(size * numbers.size);
    for (const [vertex, number] of numbers) {
      picked.set(from.subarray(size * vertex, size * (vertex + 1)), size * number);
    }
    return picked;
  };
  return {
    positions: pick(mesh.positions, 3),
    normals: pick(mesh.normals, 3),
    uvs: pick(mesh.uvs, 2),
    rig: pick(mesh.rig, 4),
    indices: indices.map(vertex => numbers.get(vertex) ?? 0),
  };
}
