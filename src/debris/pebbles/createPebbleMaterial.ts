/*
 * Builds the scene material for pebbles from three WGSL sources, the terrain's own modules and the
 * painted pebble mask, which the shader gets as a texture. Numbers that both sides need stay in
 * TypeScript: pebbleModule writes the fade ranges, the patch constants, the pebble types and the
 * grit colours as constants ahead of the library text. A change to one of them thus reaches the
 * shader without an edit to the WGSL.
 */
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslNumbers } from '../../gpu/wgslText.ts';
import { type SceneMaterial, sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { terrainShadingModule } from '../../terrain/terrainShadingModule.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { gritPalette } from '../materials/debrisPalette.ts';
import { debrisStoneModule } from '../materials/debrisStoneModule.ts';
import { PEBBLE_CELL, PEBBLE_DRIFT, PebbleType } from './buildPebblePatch.ts';
import library from './pebbleDrift.wgsl?raw';
import surface from './pebbleSurface.wgsl?raw';
import vertex from './pebbleVertex.wgsl?raw';

/** Metres from the camera over which small ones and cobbles shrink to nothing. */
const PEBBLE_FADE = [8, 15] as const;
/**
 * Begins at 15 m, where PEBBLE_FADE ends, so the small ones are gone before the first cobble
 * starts to shrink.
 */
const COBBLE_FADE = [15, 24] as const;
/** And those that only fill up the ground at one's feet. */
export const FILLING_FADE = [3.5, 8] as const;

/** Places, sizes and colours every pebble by where it lies, so that none ever changes. */
export function createPebbleMaterial(
  terrain: Pick<TerrainGPU, 'module' | 'sunModulationModule'>,
  mask: GpuTexture,
): SceneMaterial {
  const material = sceneMaterial({
    name: 'DebrisPebbles',
    roughness: 0.8,
    underwaterLighting: 'lite',
    modules: [terrain.module, terrainShadingModule(), terrain.sunModulationModule, pebbleModule()],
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

/**
 * The type names go in with the prefix PEBBLE_, which the drift, cell and fade constants bear too.
 * A type whose name gave one of those again would declare it twice, which WGSL rejects.
 */
function pebbleModule() {
  return new ShaderModule({
    name: 'debrisPebble',
    deps: [debrisStoneModule, terrainShadingModule()],
    code: [
      wgslNumbers({
        PEBBLE_FADE_START: PEBBLE_FADE[0],
        PEBBLE_FADE_END: PEBBLE_FADE[1],
        COBBLE_FADE_START: COBBLE_FADE[0],
        COBBLE_FADE_END: COBBLE_FADE[1],
        PEBBLE_DRIFT,
        PEBBLE_CELL,
        FILLING_FADE_START: FILLING_FADE[0],
        FILLING_FADE_END: FILLING_FADE[1],
      }),
      wgslNumbers(PebbleType, 'PEBBLE_'),
      wgslConstBlock('GRIT_', gritPalette),
      library,
    ].join('\n'),
  });
}
