import { Matrix4, Vector2 } from 'three';
import { UniformBlock } from '../../gpu/UniformBlock.ts';

/** What the resolve goes by. Depths are 0 at the near plane and 1 at the far one. */
export function createTaauParams(hasWaterMask: boolean) {
  return new UniformBlock(
    'TAAUParams',
    {
      /** With last frame's jitter. */
      prevInvViewProj: ['mat4x4f', new Matrix4()],
      /** In drawn pixels, y down. */
      jitterOffset: ['vec2f', new Vector2()],
      cameraNearFar: ['vec2f', new Vector2(0.1, 1000)],
      /** What lies so much deeper than what covered it a frame ago has just appeared. */
      depthThreshold: ['f32', 0.0005],
      /** A neighbourhood that spans so much depth is an edge. */
      edgeDepthDiff: ['f32', 0.001],
      hasWaterMask: ['f32', hasWaterMask ? 1 : 0],
      /** Points of the jitter's pattern. */
      jitterPhases: ['f32', 8],
      /** 1 forgets all earlier frames. */
      reset: ['f32', 1],
      debugView: ['f32', 0],
      /** How far, in standard deviations, a still pixel's past may lie from its neighbourhood. */
      boxStill: ['f32', 3],
      /** The same in motion, on the open sea, and for what has just appeared. */
      boxMotion: ['f32', 1.6],
      /** Weight that the past can gather. */
      maxAccumulation: ['f32', 2],
      /** The same in motion, in frames. */
      motionAccumulation: ['f32', 10],
      /** How soon a past that was resampled over and over gives way. */
      blurComp: ['f32', 0.5],
      /** Keeps thin lines whole. */
      locks: ['f32', 1],
      /** Calms pixels that swing to and fro. */
      instability: ['f32', 1],
      /** Ratio of lumas up to which two pixels count as alike. */
      lockThreshold: ['f32', 1.05],
      /** Keeps still pixels that only the jitter changes. */
      staticKeep: ['f32', 1],
    },
    { label: 'taau' },
  );
}
