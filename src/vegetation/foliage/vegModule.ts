import { type Camera, Vector2, Vector3 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslNumbers } from '../../gpu/wgslText.ts';
import { lodFadeModule } from '../../render/batch/lodFadeModule.ts';
import { terrainDetailBinding } from '../../terrain/terrainDetailTexture.ts';
import { lobeVariantTable } from '../plants/lobeVariants.ts';
import { UnderstoryKind } from '../plants/mergedPlants.ts';
import { FERN_FADE, SHRUB_NEAR_RANGE, TREE_NEAR_RANGE, VEG_LOD_BAND } from '../vegetationRanges.ts';
import veg from './veg.wgsl?raw';
import deform from './vegDeform.wgsl?raw';

/** Crowns that trees and shrubs come in; the rows of `lobeVariantTable`, trees first. */
export const TREE_VARIANTS = 3;
export const SHRUB_VARIANTS = 2;

/** What all plants read; the vegetation writes the first two every frame. */
export const VegParams = new UniformBlock(
  'VegParams',
  {
    camPos: ['vec3f', new Vector3(0, 10, 0)],
    pad0: ['f32', 0],
    /** Way of the wind's gusts so far. */
    gustOffset: ['vec2f', new Vector2()],
    /** Where trees and shrubs hand over to their crown pictures. */
    canopyNear: ['vec2f', new Vector2(TREE_NEAR_RANGE, SHRUB_NEAR_RANGE)],
    lobeTable: [`vec4f[${Math.ceil(lobeVariantTable.length / 4)}]`, lobeVariantTable],
  },
  { label: 'vegParams' },
);

/** Once a frame, with the main camera: where it is, and how far the gusts have come. */
export function stepVegParams(dt: number, camera: Camera) {
  const { camPos, gustOffset } = VegParams.fields;
  const { windDir, windSpeed } = sharedUniforms;
  camera.updateMatrixWorld();
  camPos.value.setFromMatrixPosition(camera.matrixWorld);
  // The ground's meadow keeps the same pace.
  gustOffset.value.addScaledVector(windDir.value, (0.7 * windSpeed.value + 1.5) * dt);
}

const constants = wgslNumbers({
  VEG_LOD_BAND,
  TREE_VARIANTS,
  SHRUB_VARIANTS,
  FERN_KIND: UnderstoryKind.FERN,
  FERN_FADE_START: FERN_FADE[0],
  FERN_FADE_END: FERN_FADE[1],
});

let module: ShaderModule | undefined;

/** Wind, levels of detail and leaf light, shared by everything that grows. */
export function vegModule(): ShaderModule {
  module ??= new ShaderModule({
    name: 'veg',
    deps: [commonModule, lodFadeModule],
    uniforms: VegParams,
    bindings: { vegDetail: terrainDetailBinding() },
    code: [constants, veg, deform].join('\n'),
  });
  return module;
}
