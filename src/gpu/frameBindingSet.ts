/*
 * Supplies the bind group that programs share, with a frame block and a fixed list of samplers. A
 * set is built on the first request for a block and stage and handed out again afterwards, so
 * callers with the same pair get the same object.
 */
import { BindingSet } from './BindingSet.ts';
import type { ShaderStage } from './bindingKinds.ts';
import { frameBlock } from './frameBlock.ts';
import type { SamplerName } from './GPU.ts';
import type { UniformBlock } from './UniformBlock.ts';

/** The samplers that every program finds beside `frame`, by their names in WGSL. */
const FRAME_SAMPLERS = {
  smpLinearRepeat: { sampler: 'linearRepeat' },
  smpLinearClamp: { sampler: 'linearClamp' },
  smpLinearMirror: { sampler: 'linearMirror' },
  smpAnisoRepeat: { sampler: 'anisoRepeat' },
  smpAnisoClamp: { sampler: 'anisoClamp' },
  smpAniso4Repeat: { sampler: 'aniso4Repeat' },
  smpNearestClamp: { sampler: 'nearestClamp', samplerType: 'non-filtering' },
  smpNearestRepeat: { sampler: 'nearestRepeat', samplerType: 'non-filtering' },
  smpShadow: { sampler: 'shadow', samplerType: 'comparison' },
} satisfies Record<string, { sampler: SamplerName; samplerType?: GPUSamplerBindingType }>;

/**
 * Kept apart by stage, because the visibility in a layout differs between render and compute. The
 * maps are weak, so an entry doesn't keep alive a block that nothing else holds.
 */
const frameSets = {
  render: new WeakMap<UniformBlock, BindingSet>(),
  compute: new WeakMap<UniformBlock, BindingSet>(),
};

/** Group 0 of every program: a view's frame block and the shared samplers. */
export function frameBindingSet(block: UniformBlock = frameBlock, stage: ShaderStage = 'render'): BindingSet {
  let set = frameSets[stage].get(block);
  if (!set) {
    // The shared block is labelled by its stage, another block by its own label.
    const label = `group0-${block === frameBlock ? stage : block.label}`;
    set = new BindingSet({ frame: { uniform: block }, ...FRAME_SAMPLERS }, stage, label);
    frameSets[stage].set(block, set);
  }
  return set;
}
