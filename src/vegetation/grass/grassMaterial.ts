/*
 * Builds the material for grass patches from two shader modules and two WGSL stage texts. The
 * terrain's origin, size and resolution, the fade range, the blade kinds and the palette become
 * WGSL constants placed before the library text, while heights and mask are bound as textures. The
 * numbers are taken when the function runs, so a terrain with another origin, size or resolution
 * needs a new material.
 */
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslNumbers } from '../../gpu/wgslText.ts';
import { Material } from '../../render/materials/Material.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { groundTurns } from '../../terrain/terrainMaterialCode.ts';
import { terrainShadingModule } from '../../terrain/terrainShadingModule.ts';
import { GRASS_FIELD_FADE } from '../../terrain/turf.ts';
import { wgslConstBlock, wgslRotate2 } from '../../terrain/wgslPalette.ts';
import { vegModule } from '../foliage/vegModule.ts';
import { GrassBladeKind } from './GrassMeshBuilder.ts';
import { grassPalette } from './grassPalette.ts';
import surface from './grassSurface.wgsl?raw';
import vertex from './grassVertex.wgsl?raw';
import library from './vegGrass.wgsl?raw';

/** What the material reads of a grass field. */
export interface GrassGround {
  readonly terrain: Pick<TerrainData, 'origin' | 'size' | 'res'>;
  readonly heightTex: GpuTexture;
  readonly maskTex: GpuTexture;
}

/** Draws patches of grass: places each clump on the ground, bends it with the wind and gives it the meadow's colours. */
export function createGrassMaterial({ terrain, heightTex, maskTex }: GrassGround): Material {
  // One instance is both a dependency of vegGrass and a module of the material.
  const veg = vegModule();
  const constants = wgslNumbers({
    GRASS_ORIGIN: terrain.origin,
    GRASS_SIZE: terrain.size,
    GRASS_RES: terrain.res,
    GRASS_FADE_START: GRASS_FIELD_FADE[0],
    GRASS_FADE_END: GRASS_FIELD_FADE[1],
  });
  // WebGPU allows no filtering sampler on an 'unfilterable-float' texture, so blending between
  // heights has to be done in shader code. The two macro functions turn xz by the terrain's own
  // groundTurns, then scale it: 86.5 along A's turned axis becomes 0.5.
  const vegGrass = new ShaderModule({
    name: 'vegGrass',
    deps: [veg, terrainShadingModule()],
    bindings: {
      grassHeights: { texture: heightTex, sampleType: 'unfilterable-float' },
      grassMask: { texture: maskTex },
    },
    code: [
      constants,
      wgslNumbers(GrassBladeKind, 'KIND_'),
      wgslConstBlock('GRASS_', grassPalette),
      `fn grassMacroA(xz: vec2f) -> vec2f { return ${wgslRotate2('xz', groundTurns.MacroA)} / 173.0; }`,
      `fn grassMacroB(xz: vec2f) -> vec2f { return ${wgslRotate2('xz', groundTurns.MacroB)} / 47.0; }`,
      library,
    ].join('\n'),
  });
  // Both faces are drawn, so a blade doesn't vanish when seen from behind.
  return new Material({
    name: 'veg-grass',
    side: 'double',
    roughness: 0.8,
    underwaterLighting: 'none',
    localLightsCheap: true,
    modules: [veg, vegGrass],
    attributes: { iCell: 'vec4f', aSlot: 'vec4f', aBlade: 'vec4f', aSide: 'vec4f' },
    varyings: { vVegGrass: 'vec4f', vVegGrassTone: 'vec4f', vVegGrass2: 'vec4f', vVegGust: 'f32' },
    vertex,
    surface,
  });
}
