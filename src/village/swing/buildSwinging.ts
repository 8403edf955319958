import { Group, type Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { foldBatches } from '../foldBatches.ts';
import type { VillageMaterials } from '../VillageMaterials.ts';

interface SwingingOptions {
  materials: VillageMaterials;
  castShadow: boolean;
}

/** A small thing of wood and metal that turns about its pivot: a group there, with the kit's parts around it. */
export function buildSwinging(
  name: string,
  kit: MeshKit,
  pivot: Vector3,
  { materials, castShadow }: SwingingOptions,
): Group {
  foldBatches(kit);
  const group = new Group();
  group.name = name;
  group.position.copy(pivot);
  for (const material of ['wood', 'hard'] as const) {
    const batch = kit.batches.get(material);
    if (!batch?.vertexCount) continue;
    const geometry = batch.build().translate(-pivot.x, -pivot.y, -pivot.z);
    const mesh = new SceneMesh(geometry, materials[material]);
    mesh.name = `${name}_${material}`;
    mesh.castShadow = castShadow;
    group.add(mesh);
  }
  return group;
}
