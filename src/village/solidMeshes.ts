import type { BufferGeometry } from 'three';
import { isShadowCamera } from '../render/batch/InstanceBatch.ts';
import { MeshBatch } from '../render/kit/MeshBatch.ts';
import type { SceneMaterial } from '../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import { shareGeometry } from '../render/shapes/shareGeometry.ts';
import type { VillageTextureBaker } from './VillageTextureBaker.ts';

type Baker = Pick<VillageTextureBaker, 'bake'>;

/** All parts of one opaque material. */
export interface Solid {
  name: string;
  batch: MeshBatch;
  material: SceneMaterial;
}

/**
 * One geometry, of which each material draws its own range. The first mesh casts the shadows of all, in one draw for
 * each cascade; with `casting` only so many indices from the start on have any.
 */
export function solidMeshes(owner: string, solids: readonly Solid[], baker: Baker, casting = Infinity) {
  const merged = new MeshBatch();
  const ranges = solids
    .filter(({ batch }) => batch.vertexCount)
    .map(({ name, batch, material }) => {
      const start = merged.indices.length;
      merged.append(batch);
      return { name, material, start, count: batch.indices.length };
    });
  const whole = merged.build();
  return ranges.map(({ name, material, start, count }) => {
    const geometry = shareGeometry(whole);
    geometry.setDrawRange(start, count);
    const mesh = stillMesh(`${owner}_${name}`, geometry, material, baker);
    if (start === 0) castAllShadows(mesh, count, Math.min(casting, merged.indices.length), baker);
    return mesh;
  });
}

function castAllShadows(mesh: SceneMesh, own: number, casting: number, baker: Baker) {
  const { geometry } = mesh;
  mesh.castShadow = true;
  mesh.onBeforeRender = (_renderer, _scene, camera) => {
    baker.bake();
    geometry.setDrawRange(0, camera && isShadowCamera(camera) ? casting : own);
  };
}

/** A mesh that spreads over half the island and never moves. */
export function stillMesh(name: string, geometry: BufferGeometry, material: SceneMaterial, baker: Baker) {
  const mesh = new SceneMesh(geometry, material);
  mesh.name = name;
  mesh.castShadow = false;
  mesh.frustumCulled = false;
  mesh.staticVelocity = true;
  mesh.matrixAutoUpdate = false;
  mesh.onBeforeRender = () => baker.bake();
  return mesh;
}
