import { type BufferGeometry, InstancedBufferGeometry, Sphere, Vector3 } from 'three';
import type { Material } from '../materials/Material.ts';
import { SceneMesh } from '../SceneMesh.ts';
import type { SunShadowMaps } from '../shadows/SunShadowMaps.ts';
import type { InstanceRecords } from './InstanceRecords.ts';

export interface RecordMeshOptions {
  /** With them, only the nearest cascade draws the instances' shadows. */
  csm?: SunShadowMaps;
  castShadow?: boolean;
}

/** Draws a geometry once for every record of the frame; its material places them by `records.field`. */
export function createRecordMesh(
  name: string,
  geometry: BufferGeometry,
  material: Material,
  records: InstanceRecords,
  { csm, castShadow = false }: RecordMeshOptions = {},
): SceneMesh {
  const instanced = new InstancedBufferGeometry();
  instanced.setIndex(geometry.index);
  for (const [key, attribute] of Object.entries(geometry.attributes)) instanced.setAttribute(key, attribute);
  instanced.instanceCount = 0;
  // Nobody but the shader knows where they are.
  instanced.boundingSphere = new Sphere(new Vector3(), 1e5);

  const mesh = new SceneMesh(instanced, material);
  mesh.name = name;
  mesh.frustumCulled = false;
  mesh.matrixAutoUpdate = false;
  mesh.castShadow = castShadow;
  mesh.onBeforeRender = (_renderer, _scene, camera) => {
    const isFarCascade = csm?.cascades.some((cascade, i) => i > 0 && cascade.camera === camera) ?? false;
    instanced.instanceCount = isFarCascade ? 0 : records.count;
  };
  return mesh;
}
