import type { Camera } from 'three';
import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import type { ViewCamera } from '../gpu/frameBlock.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import type { ShaderModule, Source } from '../gpu/ShaderModule.ts';
import type { StorageBuffer } from '../gpu/StorageBuffer.ts';
import type { UniformHandle } from '../gpu/UniformBlock.ts';
import acesFilmicWgsl from './acesFilmic.wgsl?raw';
import code from './final.wgsl?raw';
import type { PostParams } from './postParams.ts';

/** The film curve, `acesFilmicToneMapping(color, exposure)`, for every shader that shows the game's light. */
export { acesFilmicWgsl };

/** Streaks along the way that each pixel moved while the shutter was open. */
export interface MotionBlurPartner {
  /** Offers `mbApply(sharpColor, uv)`. */
  readonly module: ShaderModule;
  /** Share of the frame's time; 0 turns the blur off. */
  readonly shutter: UniformHandle<number>;
  updateCamera(camera: ViewCamera): void;
  /** Measures the motion for an output of this size. */
  compute(width: number, height: number): void;
}

/** The sun's light that the lens scatters. */
export interface FlarePartner {
  /** Offers `flareLight(uv)`. */
  readonly module: ShaderModule;
  readonly strength: UniformHandle<number>;
  /** Measures how much of the sun is seen, once the scene is drawn. */
  readonly kernel: { dispatch(x: number): void };
  setDepthHeight(pixels: number): void;
  update(camera: Camera, dt: number, options: { aboveWater: boolean }): void;
}

/** Drops that cling to the lens after a dive. */
export interface LensPartner {
  /** Offers `lensDroplets(uv)`, which looks with `lensSharp(uv)` and `lensBlurred(uv)`. */
  readonly module: ShaderModule;
  readonly aspect: UniformHandle<number>;
  update(dt: number, underwater: boolean): void;
}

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
  motionBlur?: MotionBlurPartner;
  flare?: FlarePartner;
  lens?: LensPartner;
}

/** The last draw of a frame: sharpening, glow, exposure, grade and film curve. */
export class FinalPass {
  private readonly _pass: FullscreenPass;

  constructor(options: FinalPassOptions) {
    const { format, params, resolved, bloom, half, depth, exposure, motionBlur, flare, lens } = options;
    this._pass = new FullscreenPass({
      label: 'final (grade + tonemap)',
      modules: [motionBlur?.module, flare?.module, lens?.module],
      bindings: {
        post: { uniform: params },
        postResolved: { texture: resolved },
        postBloom: { texture: bloom },
        postHalf: { texture: half },
        postDepth: { texture: depth },
        postExposure: { storage: exposure },
      },
      defines: { MOTION_BLUR: !!motionBlur, FLARE: !!flare, LENS: !!lens },
      code: acesFilmicWgsl + code,
      colorFormats: [format],
    });
  }

  render(output: GpuTexture | GPUTextureView) {
    // Cleared: the browser hands out a new canvas texture each frame, and would first fill one that is loaded.
    this._pass.render({ colorViews: [output], clear: [0, 0, 0, 1] });
  }
}
