import { RenderLayer } from '../render/drawing/renderLayers.ts';
import type { MeshBatch } from '../render/kit/MeshBatch.ts';
import type { MeshKit } from '../render/kit/MeshKit.ts';
import type { SceneMaterial } from '../render/materials/SceneMaterial.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import { foldBatches } from '../village/foldBatches.ts';
import { solidMeshes, stillMesh } from '../village/solidMeshes.ts';
import type { Village } from '../village/Village.ts';
import { bakeContact } from './bakeContact.ts';
import { DebrisKind, NATURE_REACH, natureReach } from './builders/debrisData.ts';

/** Natural things that dissolve up to each of these distances (m) share a mesh. */
const REACHES = [40, 80, 160, NATURE_REACH.most];

/** What of the village the clutter is drawn with. */
export type ClutterLooks = Pick<Village, 'materials' | 'textures'>;

/** Turns all clutter into one mesh for each material; the wood's also casts the shadows of all that have one. */
export function assembleDebris(
  kit: MeshKit,
  ground: (x: number, z: number) => number,
  { materials, textures }: ClutterLooks,
  natureMaterial: SceneMaterial,
): SceneMesh[] {
  foldBatches(kit);
  const wood = kit.batch('wood');
  const hard = kit.batch('hard');
  const nature = kit.batch('nature');
  const nets = kit.batch('net');
  for (const batch of [wood, hard, nature, nets]) bakeContact(batch, ground);
  const solids = [
    { name: 'wood', batch: wood, material: materials.wood },
    { name: 'hard', batch: hard, material: materials.hard },
    ...sortNature(nature).map(part => ({ name: 'nature', batch: nature, material: natureMaterial, ...part })),
  ];
  const meshes = solidMeshes('debris', solids, textures);
  if (nets.vertexCount) {
    const mesh = stillMesh('debris_nets', nets.build(), materials.net, textures);
    mesh.layers.set(RenderLayer.TRANSPARENT);
    meshes.push(mesh);
  }
  return meshes;
}

interface NaturePart {
  indices: number[];
  castsShadow: boolean;
  reach: number;
}

/** Parts that are seen equally far; those that cast shadows come first. */
export function sortNature({ indices, channels: { vdata } }: MeshBatch): NaturePart[] {
  const parts = [true, false].flatMap(castsShadow =>
    REACHES.map((reach): NaturePart => ({ indices: [], castsShadow, reach })),
  );
  const { view } = indices;
  for (let k = 0; k < view.length; k += 3) {
    const data = 4 * view[k];
    const size = vdata.at(data + 3);
    const reach = natureReach(size);
    const casts = castsShadow(vdata.at(data + 1), vdata.at(data + 2), size);
    const part = parts[(casts ? 0 : REACHES.length) + REACHES.findIndex(limit => reach <= limit)];
    part.indices.push(view[k], view[k + 1], view[k + 2]);
  }
  return parts.filter(part => part.indices.length);
}

/** A shell's shadow is smaller than a texel of the shadow maps. */
function castsShadow(kind: number, param: number, size: number): boolean {
  switch (kind) {
    case DebrisKind.STONE:
      return size >= 0.2;
    case DebrisKind.DRIFT:
      return size >= 0.1;
    case DebrisKind.COCONUT:
      return true;
    case DebrisKind.CORAL:
      return size >= 0.15 && param >= 2;
    default:
      return false;
  }
}
