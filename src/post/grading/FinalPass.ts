import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { Source } from '../../gpu/ShaderModule.ts';
import type { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { LensDroplets } from '../lens/LensDroplets.ts';
import type { LensFlare } from '../lens/LensFlare.ts';
import type { MotionBlur } from '../motionBlur/MotionBlur.ts';
import type { PostParams } from '../postParams.ts';
import acesFilmicWgsl from './acesFilmic.wgsl?raw';
import code from './final.wgsl?raw';

/** The film curve, `acesFilmicToneMapping(color, exposure)`, for every shader that shows the game's light. */
export { acesFilmicWgsl };

export interface FinalPassOptions {
  /** Of the screen, or of whatever takes its place. */
  format: GPUTextureFormat;
  params: PostParams;
  /** The anti-aliased light of the scene, at the size of the output. */
  resolved: Source<GpuTexture>;
  bloom: GpuTexture;
  /** The resolved light at half size, as a wet lens shows it. */
  half: GpuTexture;
  /** The scene's depth, to tell the sky. */
  depth: GpuTexture;
  exposure: StorageBuffer;
  motionBlur: MotionBlur;
  lens: LensDroplets;
  flare?: LensFlare;
}

/** The last draw of a frame: sharpening, glow, exposure, grade and film curve. */
export class FinalPass {
  private readonly _pass: FullscreenPass;

  constructor(options: FinalPassOptions) {
    const { format, params, resolved, bloom, half, depth, exposure, motionBlur, flare, lens } = options;
    this._pass = new FullscreenPass({
      label: 'final (grade + tonemap)',
      modules: [motionBlur.module, lens.module, flare?.module],
      bindings: {
        post: { uniform: params },
        postResolved: { texture: resolved },
        postBloom: { texture: bloom },
        postHalf: { texture: half },
        postDepth: { texture: depth },
        postExposure: { storage: exposure },
      },
      defines: { FLARE: !!flare },
      code: acesFilmicWgsl + code,
      colorFormats: [format],
    });
  }

  render(output: GpuTexture | GPUTextureView) {
    // Cleared: the browser hands out a new canvas texture each frame, and would first fill one that is loaded.
    this._pass.render({ colorViews: [output], clear: [0, 0, 0, 1] });
  }
}
