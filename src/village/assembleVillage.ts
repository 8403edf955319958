/*
 * Gathers what the builders put into the kit and gives it out as meshes, each of them tied to the
 * baker. The opaque materials go together into `solidMeshes`, while fabric and nets each get a
 * mesh of their own.
 */
import type { MeshKit } from '../render/kit/MeshKit.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import { foldBatches } from './foldBatches.ts';
import { solidMeshes, stillMesh } from './solidMeshes.ts';
import type { VillageMaterials } from './VillageMaterials.ts';
import type { VillageTextureBaker } from './VillageTextureBaker.ts';

/** Opaque materials, in the order in which they share one geometry. */
const SOLID = ['wood', 'hard', 'roofMetal', 'thatch', 'stone'] as const;

/** Turns all that was built into a handful of meshes. */
export function assembleVillage(
  kit: MeshKit,
  materials: VillageMaterials,
  baker: Pick<VillageTextureBaker, 'bake'>,
): SceneMesh[] {
  // Has to come first: the batches read below are the folded ones.
  foldBatches(kit);
  const solids = SOLID.map(name => ({ name, batch: kit.batch(name), material: materials[name] }));
  const meshes = solidMeshes('village', solids, baker);
  const fabric = kit.batch('fabric');
  // A village without cloth gets no empty mesh; the same goes for nets.
  if (fabric.vertexCount) meshes.push(stillMesh('village_fabric', fabric.build(), materials.fabric, baker));
  const nets = kit.batch('net');
  if (nets.vertexCount) meshes.push(stillMesh('village_nets', nets.build(), materials.net, baker));
  return meshes;
}
