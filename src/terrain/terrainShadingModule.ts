/*
 * Puts the rock and meadow palettes, as WGSL constants, before the shading library and wraps the
 * text in a shader module that binds the detail texture.
 */
import { commonModule } from '../gpu/commonModule.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { meadowPalette, rockPalette } from './groundPalettes.ts';
import { terrainDetailBinding } from './terrainDetailTexture.ts';
import library from './terrainShading.wgsl?raw';
import { wgslConstBlock } from './wgslPalette.ts';

export const TERRAIN_SHADING_WGSL = [
  wgslConstBlock('PAL_', rockPalette),
  wgslConstBlock('MEADOW_', meadowPalette),
  library,
].join('\n');

let shading: ShaderModule | undefined;

/** Rock and meadow looks, shared by ground, boulders and debris. */
export function terrainShadingModule(): ShaderModule {
  // Made at the first call, since the binding draws the detail texture; later callers get the same
  // module.
  shading ??= new ShaderModule({
    name: 'terrainShading',
    deps: [commonModule],
    bindings: { terrainDetailTex: terrainDetailBinding() },
    code: TERRAIN_SHADING_WGSL,
  });
  return shading;
}
