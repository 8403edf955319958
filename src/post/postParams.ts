import { UniformBlock } from '../gpu/UniformBlock.ts';

/** The look of the final picture; the settings panel moves most of these. */
export function createPostParams() {
  return new UniformBlock(
    'PostParams',
    {
      aoStrength: ['f32', 1],
      bloom: ['f32', 0.05],
      vignette: ['f32', 0.28],
      saturation: ['f32', 1.06],
      contrast: ['f32', 1.04],
      /** How much brighter the darkest places are shown by day: 1 is twice as bright. Daylight itself stays as it is. */
      shadows: ['f32', 0.7],
      /** Above 0 toward amber, below toward blue. */
      warmth: ['f32', 0.02],
      grain: ['f32', 0.012],
      sharpen: ['f32', 0.45],
    },
    { label: 'post' },
  );
}

export type PostParams = ReturnType<typeof createPostParams>;
