/*
 * Composes the material for plants from WGSL text and shared modules. Palette colours and part
 * numbers become constants in front of the bark, broadleaf and plant code, and the module formed
 * this way depends on the one that holds wind and levels of detail. The vertex and surface stages
 * then use both, while the shadow stage runs just the leaf mask.
 */
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslNumbers } from '../../gpu/wgslText.ts';
import { Material } from '../../render/materials/Material.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { PlantPart } from '../plants/PlantMeshBuilder.ts';
import surface from './plantLeafSurface.wgsl?raw';
import vertex from './plantLeafVertex.wgsl?raw';
import { broadleafPalette, palmBarkPalette, plantPalette, stalkPalette } from './plantPalettes.ts';
import broadleaf from './vegBroadleaf.wgsl?raw';
import { vegModule } from './vegModule.ts';
import palmBark from './vegPalmBark.wgsl?raw';
import plant from './vegPlant.wgsl?raw';

/** Of each instance, and of each vertex of a plant's mesh. */
export const PLANT_ATTRIBUTES = {
  iPos: 'vec4f',
  iDat: 'vec4f',
  aVeg: 'vec4f',
  aMat: 'vec4f',
  aLobe: 'vec4f',
} as const;

/** Draws everything that grows but trees, shrubs and grass; leaves are cut out and coloured without textures. */
export function createPlantMaterial(): Material {
  // This is the cached module, so the material reads the same `VegParams` that `stepVegParams`
  // writes.
  const veg = vegModule();
  // The prefixes keep entries of four palettes apart, since all of them land in one WGSL scope,
  // where a name may be declared once.
  const vegPlant = new ShaderModule({
    name: 'vegPlant',
    deps: [veg],
    code: [
      wgslConstBlock('BARK_', palmBarkPalette),
      wgslConstBlock('PLANT_', plantPalette),
      wgslConstBlock('BROAD_', broadleafPalette),
      wgslConstBlock('STALK_', stalkPalette),
      wgslNumbers(PlantPart, 'PART_'),
      palmBark,
      broadleaf,
      plant,
    ].join('\n'),
  });
  return new Material({
    name: 'veg-plant-leaf',
    side: 'double',
    underwaterLighting: 'none',
    localLightsCheap: true,
    modules: [veg, vegPlant],
    attributes: PLANT_ATTRIBUTES,
    varyings: { vTrunkY: 'f32', vTrunkT: 'vec3f', vMat: 'vec4f', vIDat: 'vec4f', vIPos: 'vec3f' },
    vertex,
    surface,
    shadow: 'return vegPlantMask(in);',
  });
}
