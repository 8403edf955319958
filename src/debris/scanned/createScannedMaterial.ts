/*
 * Makes the one material that draws the merged levels of the scanned debris. The vertex step drops
 * the models that an instance is not, and hands the instance's data on to the surface and shadow
 * code, which come from the WGSL file and the fade module.
 */
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { lodFadeModule } from '../../render/batch/lodFadeModule.ts';
import { type SceneMaterial, sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import type { ScanMap } from './loadAtlas.ts';
import surface from './scannedSurface.wgsl?raw';

const sandModule = new ShaderModule({
  name: 'scanSand',
  code: wgslConstBlock('SCAN_', { sand: [0.8, 0.72, 0.58] }),
});

/** Shared by all models: every instance draws the whole level, and folds away all but its own piece. */
export function createScannedMaterial(
  terrain: Pick<TerrainGPU, 'module' | 'sunModulationModule'>,
  { albedo, normal, arm }: Readonly<Record<ScanMap, GpuTexture>>,
): SceneMaterial {
  // Here aAsset is the model of the vertex and iData.x that of the instance. Where they differ the
  // vertex goes to the origin, so the triangles of the other models shrink to a point and draw
  // nothing. Half a unit of tolerance separates whole numbers kept as floats. The shadow takes the
  // fade from z and the outgoing mark from w, in the order in which ScannedDebris writes them.
  const material = sceneMaterial({
    name: 'DebrisScanned',
    roughness: 0.85,
    metalness: 0,
    underwaterLighting: 'lite',
    modules: [terrain.module, terrain.sunModulationModule, lodFadeModule, sandModule],
    defines: { MATERIAL_SUN_MODULATION: 1 },
    textures: { scanAlbedo: albedo, scanNormal: normal, scanArm: arm },
    attributes: { aAsset: 'f32', iData: 'vec4f' },
    varyings: { vIData: 'vec4f' },
    vertex: 'if (abs(v.aAsset - v.iData.x) >= 0.5) { v.position = vec3f(0.0); }\no.vIData = v.iData;',
    surface,
    shadow: 'return lodFadeVisible(in.pixel, in.vs.vIData.z, in.vs.vIData.w > 0.5);',
  });
  material.appliesHillShadow = true;
  material.localLightsCheap = true;
  return material;
}
