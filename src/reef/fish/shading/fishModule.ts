/*
 * Builds the shader module that the fish shaders depend on, on the first call, and returns the
 * same instance on every later one. Its source starts with constants generated from the two
 * tables, so that the WGSL files joined after them can name parts and models instead of repeating
 * their numbers.
 */
import { commonModule } from '../../../gpu/commonModule.ts';
import { ShaderModule } from '../../../gpu/ShaderModule.ts';
import { lodFadeModule } from '../../../render/batch/lodFadeModule.ts';
import { FishModelId } from '../FishModelId.ts';
import { FishPart } from '../FishPart.ts';
import { createFishSkin } from './createFishSkin.ts';
import fish from './fish.wgsl?raw';
import markings from './fishMarkings.wgsl?raw';
import otherParts from './fishOtherParts.wgsl?raw';
import paint from './fishPaint.wgsl?raw';
import pose from './fishPose.wgsl?raw';
import spot from './fishSpot.wgsl?raw';

let shared: ShaderModule | undefined;

/** What all that swims or lies on display shares: its motion, its poses and its skin. */
export function fishModule(): ShaderModule {
  shared ??= new ShaderModule({
    name: 'fish',
    deps: [commonModule, lodFadeModule],
    uniforms: createFishSkin(),
    code: [
      // FISH_BODY is a part, FISH_tuna a model.
      constants(FishPart),
      constants(FishModelId),
      fish,
      pose,
      spot,
      paint,
      markings,
      otherParts,
    ].join('\n'),
  });
  return shared;
}

/**
 * Turns an entry such as `{ tuna: 3 }` into `const FISH_tuna: i32 = 3;`. Both tables share the
 * prefix, so a name may occur in just one of them.
 */
function constants(values: Readonly<Record<string, number>>): string {
  return Object.entries(values)
    .map(([name, value]) => `const FISH_${name}: i32 = ${value};`)
    .join('\n');
}
