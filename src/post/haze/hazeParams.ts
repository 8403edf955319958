import { Vector2 } from 'three';
import { UniformBlock } from '../../gpu/UniformBlock.ts';

export function createHazeParams() {
  return new UniformBlock(
    'HazeParams',
    {
      /** Of both layers of air; 1 lets one see some 20 km far at sea level. */
      density: ['f32', 1.6],
      /** Strength of the sun's shafts and rays. */
      shafts: ['f32', 1],
      enabled: ['f32', 1],
      /** Moves the noise. */
      frame: ['f32', 0],
      /** Where the key light stands in the picture, with y down. */
      sunUV: ['vec2f', new Vector2(0.5, 0.5)],
      /** How much of the rays around the sun shows. */
      ssFade: ['f32', 0],
      hasMedium: ['f32', 0],
      histValid: ['f32', 0],
    },
    { label: 'haze' },
  );
}

export type HazeParams = ReturnType<typeof createHazeParams>;
