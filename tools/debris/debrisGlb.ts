/*
 * A sewn skin becomes a binary glTF file with one mesh and one node for each level of detail.
 * Every level is simplified from the full skin and not from the level before, so errors do not add
 * up. Each then gets its own compact vertex arrays, which the writer stores as accessors.
 */
import { MeshoptSimplifier } from 'meshoptimizer';
import { GlbWriter } from '../../src/render/files/GlbWriter.ts';
import type { Skin } from './sewSheets.ts';

// The simplifier is WebAssembly and must be loaded before its first call; waiting here lets
// debrisGlb() stay synchronous.
await MeshoptSimplifier.ready;

/** Triangles of the levels of detail. */
const LEVELS = [6000, 1200, 200] as const;
/** How much a turned normal and a shifted texture count, beside a moved corner. */
const WEIGHTS = [0.1, 0.1, 0.1, 0.3, 0.3];

/** The model's file: one mesh for each level, from the finest. */
export function debrisGlb(skin: Skin): Uint8Array {
  const writer = new GlbWriter();
  const meshes = LEVELS.map(triangles => {
    const { positions, normals, uvs, indices } = simplify(skin, triangles);
    // glTF demands bounds for positions. The texture coordinates are 16-bit integers, marked as
    // normalized so that 65535 reads as 1.
    const attributes = {
      POSITION: writer.accessor(positions, 'VEC3', boundsOf(positions)),
      NORMAL: writer.accessor(normals, 'VEC3'),
      TEXCOORD_0: writer.accessor(uvs, 'VEC2', { normalized: true }),
    };
    return { primitives: [{ attributes, indices: writer.accessor(indices, 'SCALAR') }] };
  });
  const nodes = meshes.map((_, mesh) => ({ name: `LOD${mesh}`, mesh }));
  // The scene names its nodes by hand, so this list must change together with LEVELS.
  return new Uint8Array(writer.file({ scene: 0, scenes: [{ nodes: [0, 1, 2] }], nodes, meshes }));
}

/** The skin with fewer triangles, and only the corners that these need. */
function simplify({ positions, normals, uvs, indices }: Skin, triangles: number) {
  const count = positions.length / 3;
  // Five numbers to a vertex in the order of WEIGHTS: normal, then u and v. Entry 13 is the u of
  // vertex 2.
  const attributes = Float32Array.from({ length: 5 * count }, (_, i) => {
    const [vertex, k] = [Math.floor(i / 5), i % 5];
    return k < 3 ? normals[3 * vertex + k] : uvs[2 * vertex + k - 3];
  });
  // The target counts indices, hence three to a triangle. The generous error limit of 1 lets the
  // count decide, not the deviation.
  const [kept] = MeshoptSimplifier.simplifyWithAttributes(
    indices,
    positions,
    3,
    attributes,
    5,
    WEIGHTS,
    null,
    3 * triangles,
    1,
  );
  // Numbers the corners by first use: 7, 3, 7, 9 keeps vertices 7, 3, 9 and becomes 0, 1, 0, 2.
  // The new numbers must fit 16 bits.
  const used = [...new Set(kept)];
  const renamed = new Map(used.map((vertex, i) => [vertex, i]));
  const pick = (values: Float32Array, size: number) =>
    Float32Array.from(used.flatMap(vertex => [...values.subarray(size * vertex, size * (vertex + 1))]));
  return {
    positions: pick(positions, 3),
    normals: pick(normals, 3),
    uvs: Uint16Array.from(pick(uvs, 2), value => Math.round(65535 * value)),
    indices: Uint16Array.from(kept, vertex => renamed.get(vertex) ?? 0),
  };
}

function boundsOf(positions: Float32Array) {
  const axes = [0, 1, 2].map(axis => positions.filter((_, i) => i % 3 === axis));
  return { min: axes.map(values => Math.min(...values)), max: axes.map(values => Math.max(...values)) };
}
