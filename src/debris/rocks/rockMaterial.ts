/*
 * Puts together the material that both levels of detail of the rocks share. With the terrain's GPU
 * data it joins shader modules, constants and the surface code; without them it is a plain one.
 * The geometry must supply `ao` and the instances `iLod`, which the vertex code passes on to the
 * later stages.
 */
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { lodFadeModule } from '../../render/batch/lodFadeModule.ts';
import { type SceneMaterial, sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { terrainShadingModule } from '../../terrain/terrainShadingModule.ts';
import { wgslConstBlock, wgslRotate2 } from '../../terrain/wgslPalette.ts';
import surface from './rockSurface.wgsl?raw';

/** What gathers at the foot of a rock. */
const driftPalette = { soil: [0.24, 0.19, 0.12], sand: [0.8, 0.72, 0.56] } as const;

const constantsModule = new ShaderModule({
  name: 'rockDrift',
  code: [
    wgslConstBlock('DRIFT_', driftPalette),
    `fn rockTurnA(v: vec2f) -> vec2f { return ${wgslRotate2('v', 0.9)}; }`,
    `fn rockTurnB(v: vec2f) -> vec2f { return ${wgslRotate2('v', 2.3)}; }`,
  ].join('\n'),
});

/** The weathered rock of the cliffs, with sand or soil drifted against its foot. */
export function createRockMaterial(terrain: TerrainGPU | undefined, sunShadow: boolean): SceneMaterial {
  const look = { name: 'Rocks', roughness: 0.8 };
  // Neither drift nor the dissolve between levels is passed on here.
  if (!terrain) return sceneMaterial(look);
  const modules = [terrain.module, terrainShadingModule(), lodFadeModule, constantsModule];
  // The module and the define `MATERIAL_SUN_MODULATION` both hang on `sunShadow` and have to
  // change together.
  if (sunShadow) modules.push(terrain.sunModulationModule);
  return sceneMaterial({
    ...look,
    modules,
    defines: { MATERIAL_SUN_MODULATION: sunShadow ? 1 : 0, SEABED: 1 },
    attributes: { iLod: 'vec2f', ao: 'f32' },
    varyings: { vLod: 'vec2f', vCav: 'f32' },
    vertex: 'o.vLod = v.iLod;\no.vCav = v.ao;',
    surface,
    shadow: 'return lodFadeVisible(in.pixel, in.vs.vLod.x, in.vs.vLod.y > 0.5);',
  });
}
