/*
 * Turns a builder function into a stand: placing it runs the builder on a fresh kit, folds the
 * small batches into larger ones and adds a mesh for each batch left, all at the given spot. One
 * plain material serves them all and shows little but the vertices' tint.
 */
import { sceneMaterial } from '../../render/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';
import { foldBatches } from './foldBatches.ts';
import { MeshKit } from './MeshKit.ts';

/** Shows what builders make, standing on the sand. */
export function kitStand(build: (kit: MeshKit) => void): Stand {
  return {
    place({ scene, spot }) {
      const kit = new MeshKit();
      build(kit);
      // Has to come before the meshes, as folding removes batches from the map and adds their
      // vertices to others.
      foldBatches(kit);
      const material = sceneMaterial({
        name: 'tint',
        side: 'double',
        attributes: { tint: 'vec3f', vdata: 'vec4f' },
        varyings: { vTint: 'vec3f' },
        vertex: 'o.vTint = v.tint;',
        surface: 's.albedo = in.vs.vTint * 0.7; s.roughness = 0.8;',
      });
      for (const [name, batch] of kit.batches) {
        const mesh = new SceneMesh(batch.build(), material);
        mesh.name = name;
        mesh.position.copy(spot);
        mesh.castShadow = true;
        mesh.receiveShadow = true;
        scene.add(mesh);
      }
    },
  } satisfies Stand;
}
