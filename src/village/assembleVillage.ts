import type { BufferGeometry } from 'three';
import { isShadowCamera } from '../render/batch/InstanceBatch.ts';
import { MeshBatch } from '../render/kit/MeshBatch.ts';
import type { MeshKit } from '../render/kit/MeshKit.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import { shareGeometry } from '../render/shapes/shareGeometry.ts';
import { foldBatches } from './foldBatches.ts';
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
  foldBatches(kit);
  const meshes = buildSolids(kit, materials, baker);
  const fabric = kit.batch('fabric');
  if (fabric.vertexCount) meshes.push(createMesh('village_fabric', fabric.build(), materials.fabric));
  const nets = kit.batch('net');
  if (nets.vertexCount) meshes.push(createMesh('village_nets', nets.build(), materials.net));
  for (const mesh of meshes) {
    // The bounds are those of the whole village.
    mesh.frustumCulled = false;
    mesh.staticVelocity = true;
    mesh.matrixAutoUpdate = false;
    if (mesh.name !== 'village_wood') mesh.onBeforeRender = () => baker.bake();
  }
  return meshes;
}

/** One geometry, of which each material draws its own range. */
function buildSolids(
  kit: MeshKit,
  materials: VillageMaterials,
  baker: Pick<VillageTextureBaker, 'bake'>,
): SceneMesh[] {
  const merged = new MeshBatch();
  const ranges = SOLID.flatMap(name => {
    const batch = kit.batches.get(name);
    if (!batch?.vertexCount) return [];
    const start = merged.indices.length;
    merged.append(batch);
    return { name, start, count: batch.indices.length };
  });
  const whole = merged.build();
  return ranges.map(({ name, start, count }) => {
    const geometry = shareGeometry(whole);
    geometry.setDrawRange(start, count);
    const mesh = createMesh(`village_${name}`, geometry, materials[name]);
    if (name === 'wood') castAllShadows(mesh, { start, count }, merged.indices.length, baker);
    return mesh;
  });
}

/** The wood's mesh casts the shadows of all solid parts, in one draw for each cascade. */
function castAllShadows(
  mesh: SceneMesh,
  own: { start: number; count: number },
  total: number,
  baker: Pick<VillageTextureBaker, 'bake'>,
) {
  const { geometry } = mesh;
  mesh.castShadow = true;
  mesh.onBeforeRender = (_renderer, _scene, camera) => {
    baker.bake();
    if (camera && isShadowCamera(camera)) geometry.setDrawRange(0, total);
    else geometry.setDrawRange(own.start, own.count);
  };
}

function createMesh(name: string, geometry: BufferGeometry, material: VillageMaterials['wood']): SceneMesh {
  const mesh = new SceneMesh(geometry, material);
  mesh.name = name;
  mesh.castShadow = false;
  return mesh;
}
