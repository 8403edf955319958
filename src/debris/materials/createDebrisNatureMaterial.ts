/*
 * Puts together the material for natural debris from WGSL text and shared modules. A module built
 * once holds the generated constants and the library code; the factory joins it with the terrain's
 * modules and hands each vertex's tint and data on to the surface code. The sunShadow switch
 * governs three things that must agree: the linked module, the define and the material's
 * appliesHillShadow flag.
 */
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { lodFadeModule } from '../../render/batch/lodFadeModule.ts';
import { type SceneMaterial, sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { terrainShadingModule } from '../../terrain/terrainShadingModule.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { DebrisKind, NATURE_REACH } from '../builders/debrisData.ts';
import library from './debrisNature.wgsl?raw';
import surface from './debrisNatureSurface.wgsl?raw';
import { naturePalette } from './debrisPalette.ts';
import { debrisStoneModule } from './debrisStoneModule.ts';

/**
 * Kinds and reach are written out from the same objects that the builders' side exports, so both
 * sides share one set of numbers. The vec3f needs NATURE_REACH to hold three values, in the order
 * of its keys.
 */
const natureModule = new ShaderModule({
  name: 'debrisNature',
  deps: [debrisStoneModule],
  code: [
    ...Object.entries(DebrisKind).map(([name, kind]) => `const KIND_${name} = ${kind};`),
    `const NATURE_REACH = vec3f(${Object.values(NATURE_REACH).map(wgslFloat).join(', ')});`,
    wgslConstBlock('NATURE_', naturePalette),
    library,
  ].join('\n'),
});

/** Draws everything natural that lies about: each vertex tells what it belongs to (see `debrisData`). */
export function createDebrisNatureMaterial(
  terrain: Pick<TerrainGPU, 'module' | 'sunModulationModule'>,
  { sunShadow = true } = {},
): SceneMaterial {
  // A new array for each call, so the push below cannot affect another material.
  const modules = [terrain.module, terrainShadingModule(), lodFadeModule, natureModule];
  if (sunShadow) modules.push(terrain.sunModulationModule);
  const material = sceneMaterial({
    name: 'DebrisNature',
    roughness: 0.8,
    underwaterLighting: 'lite',
    modules,
    defines: { MATERIAL_SUN_MODULATION: sunShadow ? 1 : 0 },
    attributes: { tint: 'vec3f', vdata: 'vec4f' },
    varyings: { vTint: 'vec3f', vData: 'vec4f' },
    vertex: 'o.vTint = v.tint;\no.vData = v.vdata;',
    surface,
  });
  material.appliesHillShadow = sunShadow;
  return material;
}
