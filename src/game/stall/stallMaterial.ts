import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { Material } from '../../render/materials/Material.ts';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { gamePropsModule } from '../props/gamePropMaterial.ts';
import looks from './stallLooks.wgsl?raw';
import surface from './stallSurface.wgsl?raw';
import { LANTERN_GLASS_LAYER, STALL_LAYERS } from './stallTables.ts';

/** Albedo, normals, and occlusion with roughness and metalness: one layer for each set of textures. */
export interface StallTextureSet {
  a: GpuTexture;
  n: GpuTexture;
  r: GpuTexture;
}

export interface StallTextures {
  surf: StallTextureSet;
  prop: StallTextureSet;
  signs: GpuTexture;
}

const constants = Object.entries({ ...STALL_LAYERS, LANTERN_GLASS: LANTERN_GLASS_LAYER }).map(
  ([name, value]) => `const STALL_${name} = ${value};`,
);
const stallKitModule = new ShaderModule({
  name: 'stallKit',
  deps: [gamePropsModule],
  code: `${constants.join('\n')}\n${looks}`,
});

/** Covers a whole stall, which so takes one draw: each vertex says by its layer what it is made of. */
export function createStallMaterial({ surf, prop, signs }: StallTextures): Material {
  return sceneMaterial({
    name: 'stall',
    vertexColors: true,
    modules: [stallKitModule],
    attributes: { aLayer: 'f32', aUV2: 'vec2f', aRoofed: 'f32' },
    varyings: { vLayer: 'f32', vUV2: 'vec2f', vRoofed: 'f32' },
    textures: {
      skSurfA: surf.a,
      skSurfN: surf.n,
      skSurfR: surf.r,
      skPropA: prop.a,
      skPropN: prop.n,
      skPropR: prop.r,
      skSigns: signs,
    },
    defines: { CLEARCOAT: 1, MATERIAL_SUN_MODULATION: 1 },
    vertex: 'o.vLayer = v.aLayer;\no.vUV2 = v.aUV2;\no.vRoofed = v.aRoofed;',
    surface,
  });
}
