/*
 * Makes the two unlit materials with which ImpostorAtlas.bake() draws the crowns, one for each
 * colour target. Both run the same shader code and differ in the value they write at the end.
 */
import { Material } from '../../render/materials/Material.ts';
import { vegModule } from '../foliage/vegModule.ts';
import { canopyModule } from './canopyModule.ts';
import bake from './impostorBake.wgsl?raw';
import type { LeafClusterAtlas } from './LeafClusterAtlas.ts';

export interface ImpostorBakeMaterials {
  albedo: Material;
  normal: Material;
}

/** What the crowns wear for their pictures: colour terms and normals in place of light. */
export function createImpostorBakeMaterials(leafAtlas: LeafClusterAtlas): ImpostorBakeMaterials {
  const create = (name: string, result: string) => {
    const material = new Material({
      name: `veg-impostor-bake-${name}`,
      side: 'double',
      lit: false,
      modules: [vegModule(), canopyModule(), leafAtlas.module],
      attributes: { aMat: 'vec4f' },
      varyings: { vMat: 'vec4f', vLocalN: 'vec3f', vLocalP: 'vec3f' },
      vertex: 'o.vMat = v.aMat;\no.vLocalN = v.normal;\no.vLocalP = v.position;',
      output: `${bake}\nr.color = ${result};`,
    });
    material.lightingHooks = false;
    return material;
  };
  // WGSL's select() takes its second value where the condition holds, so bark writes 0 and leaves
  // 1, and bark gets a fixed exposure of 0.6. Normals run from -1 to 1 but the target stores 0 to
  // 1, so a component of 0 becomes 0.5.
  return {
    albedo: create('albedo', 'vec4f(bright, select(1.0, 0.0, isBark), in.vs.vMat.z, 1.0)'),
    normal: create(
      'normal',
      'vec4f(normalize(in.vs.vLocalN) * 0.5 + 0.5, select(in.vs.vMat.y, 0.6, isBark))',
    ),
  };
}
