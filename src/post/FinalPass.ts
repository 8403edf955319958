import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import type { StorageBuffer } from '../gpu/StorageBuffer.ts';
import acesFilmicWgsl from './acesFilmic.wgsl?raw';
import code from './final.wgsl?raw';
import type { PostParams } from './postParams.ts';

/** The film curve, `acesFilmicToneMapping(color, exposure)`, for every shader that shows the game's light. */
export { acesFilmicWgsl };

export interface FinalPassOptions {
  /** Of the screen, or of whatever takes its place. */
  format: GPUTextureFormat;
  params: PostParams;
  /** The anti-aliased light of the scene, at the size of the output. */
  resolved: GpuTexture;
  bloom: GpuTexture;
  /** The scene's depth, to tell the sky. */
  depth: GpuTexture;
  exposure: StorageBuffer;
}

/** The last draw of a frame: sharpening, glow, exposure, grade and film curve. */
export class FinalPass {
  private readonly _pass: FullscreenPass;

  constructor({ format, params, resolved, bloom, depth, exposure }: FinalPassOptions) {
    this._pass = new FullscreenPass({
      label: 'final (grade + tonemap)',
      bindings: {
        post: { uniform: params },
        postResolved: { texture: resolved },
        postBloom: { texture: bloom },
        postDepth: { texture: depth },
        postExposure: { storage: exposure },
      },
      code: acesFilmicWgsl + code,
      colorFormats: [format],
    });
  }

  render(output: GpuTexture | GPUTextureView) {
    // Cleared: the browser hands out a new canvas texture each frame, and would first fill one that is loaded.
    this._pass.render({ colorViews: [output], clear: [0, 0, 0, 1] });
  }
}
