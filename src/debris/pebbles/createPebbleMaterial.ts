import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslNumbers } from '../../gpu/wgslText.ts';
import { type SceneMaterial, sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { terrainShadingModule } from '../../terrain/terrainShadingModule.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { gritPalette } from '../materials/debrisPalette.ts';
import { debrisStoneModule } from '../materials/debrisStoneModule.ts';
import { PebbleType } from './buildPebblePatch.ts';
import surface from './pebbleSurface.wgsl?raw';
import vertex from './pebbleVertex.wgsl?raw';

/** Metres from the camera over which small ones and cobbles shrink to nothing. */
const PEBBLE_FADE = [8, 15] as const;
const COBBLE_FADE = [15, 24] as const;

const pebbleModule = new ShaderModule({
  name: 'debrisPebble',
  deps: [debrisStoneModule],
  code: [
    wgslNumbers({
      PEBBLE_FADE_START: PEBBLE_FADE[0],
      PEBBLE_FADE_END: PEBBLE_FADE[1],
      COBBLE_FADE_START: COBBLE_FADE[0],
      COBBLE_FADE_END: COBBLE_FADE[1],
    }),
    wgslNumbers(PebbleType, 'PEBBLE_'),
    wgslConstBlock('GRIT_', gritPalette),
    'fn pebHash12(p: vec2f) -> f32 { return fract(sin(dot(p, vec2f(127.1, 311.7))) * 43758.5453); }',
  ].join('\n'),
});

/** Places, sizes and colours every pebble by where it lies, so that none ever changes. */
export function createPebbleMaterial(
  terrain: Pick<TerrainGPU, 'module' | 'sunModulationModule'>,
  mask: GpuTexture,
): SceneMaterial {
  const material = sceneMaterial({
    name: 'DebrisPebbles',
    roughness: 0.8,
    underwaterLighting: 'lite',
    modules: [terrain.module, terrainShadingModule(), terrain.sunModulationModule, pebbleModule],
    defines: { MATERIAL_SUN_MODULATION: 1 },
    textures: { debrisPebbleMask: mask },
    attributes: { iCell: 'vec4f', aSlot: 'vec4f' },
    varyings: { vPebble: 'vec4f' },
    vertex,
    surface,
  });
  material.appliesHillShadow = true;
  return material;
}
