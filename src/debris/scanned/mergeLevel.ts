/*
 * Joins the meshes of one level of detail into a single indexed geometry. Vertices are appended
 * model by model, each with its model's number, while indices are shifted and texture coordinates
 * squeezed into that model's quarter. The positions are taken as they are, so they must already be
 * in the model's own space.
 */
import { BufferAttribute, BufferGeometry } from 'three';
import { clamp } from '../../math/numbers.ts';
import type { StillMesh } from './parseGlb.ts';

/** Keeps the smaller mip levels from mixing in the neighbour's quarter. */
const EDGE = 0.002;

/** One level of detail of all models in one geometry, with the atlas's coordinates; `aAsset` tells them apart. */
export function mergeLevel(models: readonly (readonly StillMesh[])[], level: number): BufferGeometry {
  const positions: number[] = [];
  const normals: number[] = [];
  const uvs: number[] = [];
  const assets: number[] = [];
  const indices: number[] = [];
  models.forEach((meshes, asset) => {
    const mesh = meshes.find(({ name }) => name.startsWith(`LOD${level}`));
    // A model without this level adds nothing, but the others keep their numbers because these
    // come from the position in the list.
    if (!mesh) return;
    const { attributes, index } = mesh.geometry;
    if (!attributes.position || !attributes.normal || !attributes.uv || !index) {
      throw new Error(`ScannedDebris: ${mesh.name} lacks normals, texture coordinates or an index`);
    }
    // Indices count from the start of their own mesh: after a model of 3 vertices, the next one's
    // 0, 1, 2 become 3, 4, 5.
    const first = assets.length;
    for (let i = 0; i < attributes.position.count; i++) {
      positions.push(attributes.position.getX(i), attributes.position.getY(i), attributes.position.getZ(i));
      normals.push(attributes.normal.getX(i), attributes.normal.getY(i), attributes.normal.getZ(i));
      // The low bit of the number picks the column and the next bit the row, as in the atlas. The
      // middle of model 2, (0.5, 0.5), lands at (0.25, 0.75).
      uvs.push(
        (clamp(attributes.uv.getX(i), EDGE, 1 - EDGE) + (asset & 1)) / 2,
        (clamp(attributes.uv.getY(i), EDGE, 1 - EDGE) + (asset >> 1)) / 2,
      );
      assets.push(asset);
    }
    for (const vertex of index.array) indices.push(first + vertex);
  });
  const geometry = new BufferGeometry();
  const set = (name: string, values: number[], size: number) =>
    geometry.setAttribute(name, new BufferAttribute(Float32Array.from(values), size));
  set('position', positions, 3);
  set('normal', normals, 3);
  set('uv', uvs, 2);
  set('aAsset', assets, 1);
  // With 65,535 vertices the highest index is 65,534, which still fits 16 bits.
  const Index = assets.length > 65_535 ? Uint32Array : Uint16Array;
  geometry.setIndex(new BufferAttribute(Index.from(indices), 1));
  return geometry;
}
