import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import {
  type SceneMaterial,
  type SceneMaterialOptions,
  sceneMaterial,
} from '../../render/materials/SceneMaterial.ts';
import type { VillageTextureName } from '../bake/villageBakeSets.ts';
import type { VillageTextures } from '../VillageTextureBaker.ts';
import cutVertex from './cutVertex.wgsl?raw';
import partSurface from './partSurface.wgsl?raw';
import partVertex from './partVertex.wgsl?raw';
import { villageMaterialsModule } from './villageModules.ts';

export interface VillageSurface extends SceneMaterialOptions {
  name: string;
  /** Baked textures, bound as `vlgWoodA` and so on. */
  maps: readonly VillageTextureName[];
  modules?: ShaderModule[];
  /** The geometry marks faces that are cut across the grain. */
  hasCuts?: boolean;
  /** Finds `seed`, `data` and `tint` of the part. */
  surface: string;
}

/** A material for parts of the mesh kit: `tint` and `vdata` say how each part looks. */
export function villageMaterial(look: VillageSurface, textures: VillageTextures): SceneMaterial {
  const { maps, hasCuts = false, modules = [], vertex = '', surface, ...options } = look;
  const bound: Record<string, GpuTexture> = {};
  for (const map of maps) bound[`vlg${map[0].toUpperCase()}${map.slice(1)}`] = textures[map];
  return sceneMaterial({
    ...options,
    modules: [villageMaterialsModule, ...modules],
    textures: bound,
    attributes: { tint: 'vec3f', vdata: 'vec4f' },
    varyings: { vTint: 'vec3f', vData: 'vec4f', vSeed: 'u32', ...(hasCuts && { vCut: 'u32' }) },
    vertex: partVertex + (hasCuts ? cutVertex : '') + vertex,
    surface: partSurface + surface,
  });
}
