/*
 * Puts together the material of near crowns from the shared plant and canopy modules and its own
 * vertex and surface code. The leaf texture arrives through the atlas's module, which binds it, so
 * no texture is listed here.
 */
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { Material } from '../../render/materials/Material.ts';
import { PLANT_ATTRIBUTES } from '../foliage/plantMaterial.ts';
import { vegModule } from '../foliage/vegModule.ts';
import { canopyModule } from './canopyModule.ts';
import surface from './canopySurface.wgsl?raw';
import vertex from './canopyVertex.wgsl?raw';
import type { LeafClusterAtlas } from './LeafClusterAtlas.ts';
import albedo from './vegCanopyAlbedo.wgsl?raw';
import mask from './vegCanopyMask.wgsl?raw';

/** Draws the trees and shrubs around the camera. */
export function createCanopyMaterial(leafAtlas: LeafClusterAtlas): Material {
  const canopy = canopyModule();
  // The shadow code below calls vegCanopyMask and vegCanopyLeaf by name, so both must remain
  // defined in the shader that these modules make up.
  const vegCanopyMask = new ShaderModule({
    name: 'vegCanopyMask',
    deps: [canopy, leafAtlas.module],
    code: [mask, albedo].join('\n'),
  });
  return new Material({
    name: 'veg-canopy',
    side: 'double',
    underwaterLighting: 'none',
    localLightsCheap: true,
    modules: [vegModule(), canopy, leafAtlas.module, vegCanopyMask],
    attributes: PLANT_ATTRIBUTES,
    varyings: { vMat: 'vec4f', vIDat: 'vec4f', vIPos: 'vec3f', vHf: 'f32' },
    vertex,
    surface,
    shadow: 'return vegCanopyMask(in, vegCanopyLeaf(in));',
  });
}
