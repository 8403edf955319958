/*
 * Builds the material of distant crowns around one impostor atlas. The atlas's layout, the bounds
 * of its groups and the viewing ranges become constants in the shader text, while its colours and
 * normals are bound as textures. An atlas with other groups or variants therefore needs a new
 * material.
 */
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat, wgslNumbers } from '../../gpu/wgslText.ts';
import { Material } from '../../render/materials/Material.ts';
import { vegModule } from '../foliage/vegModule.ts';
import {
  IMPOSTOR_BLEND_DISTANCE,
  IMPOSTOR_THIN_FRACTION,
  IMPOSTOR_THIN_RANGE,
  SHRUB_IMPOSTOR_END,
} from '../vegetationRanges.ts';
import { canopyModule } from './canopyModule.ts';
import { type AtlasGroup, IMPOSTOR_CELL_SIZE, type ImpostorAtlas } from './ImpostorAtlas.ts';
import surface from './impostorSurface.wgsl?raw';
import vertex from './impostorVertex.wgsl?raw';
import impostor from './vegImpostor.wgsl?raw';
import oct from './vegOct.wgsl?raw';

/** Draws trees and shrubs from afar: one quad each, which shows the atlas's pictures of its crown. */
export function createImpostorMaterial(atlas: ImpostorAtlas): Material {
  // Taken by position: the groups must come as buildCrownGroups() lists them, trees before shrubs,
  // or the two would swap bounds and pictures.
  const [tree, shrub] = atlas.groups;
  const numbers = wgslNumbers({
    VARIANT_COUNT: atlas.variantCount,
    CELL_SIZE: IMPOSTOR_CELL_SIZE,
    BLEND_DISTANCE: IMPOSTOR_BLEND_DISTANCE,
    THIN_START: IMPOSTOR_THIN_RANGE[0],
    THIN_END: IMPOSTOR_THIN_RANGE[1],
    THIN_FRACTION: IMPOSTOR_THIN_FRACTION,
    SHRUB_END: SHRUB_IMPOSTOR_END,
  });
  const vegImpostorSample = new ShaderModule({
    name: 'vegImpostorSample',
    deps: [canopyModule()],
    code: [
      numbers,
      `const TREE_GROUP = ${wgslGroup(tree)};`,
      `const SHRUB_GROUP = ${wgslGroup(shrub)};`,
      oct,
      impostor,
    ].join('\n'),
  });
  return new Material({
    name: 'veg-impostor',
    side: 'double',
    underwaterLighting: 'none',
    localLightsCheap: true,
    modules: [vegModule(), canopyModule(), vegImpostorSample],
    textures: { vegImpA: atlas.colors, vegImpB: atlas.normals },
    attributes: { iPos: 'vec4f', iDat: 'vec4f' },
    varyings: { vImp: 'vec4f', vIPos4: 'vec4f', vIDat: 'vec4f' },
    vertex,
    surface,
  });
}

/**
 * The values fill the shader's CrownGroup by position, so their order must match its fields. The
 * height of the centre is enough, as crownBounds() leaves x and z at 0. With trees first, their
 * variantBase is 0 and the shrubs' is the number of tree variants.
 */
function wgslGroup({ radius, rh, hv, center, variantBase }: AtlasGroup): string {
  return `CrownGroup(${[radius, rh, hv, center.y, variantBase].map(wgslFloat).join(', ')})`;
}
