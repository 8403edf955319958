import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import type { Defines } from '../gpu/preprocess.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';
import type { ShaderModule } from '../gpu/ShaderModule.ts';
import code from './beauty.wgsl?raw';
import type { AmbientOcclusion } from './occlusion/AmbientOcclusion.ts';
import type { PostParams } from './postParams.ts';

/** The view through water, which bends, fogs and lights what the scene passes have drawn. */
export interface UnderwaterPartner {
  /** Offers `underwaterMedium(uv)`: 1 where the lens is in water, 0 in air. */
  readonly module: ShaderModule;
  /** Offers `underwaterComposite(uv, pixel)`, which looks up the scene with `postSceneSample(uv)`. */
  readonly compositeModule: ShaderModule;
  /** Created at first use. */
  readonly shaftPass: FullscreenPass;
  mediumTexture: GpuTexture | null;
  setSize(width: number, height: number): void;
  renderShafts(on: boolean): void;
}

/** The air between the eye and the scene. */
export interface HazePartner {
  /** Offers `hazeApply(uv, color)`: what is left of a colour of the scene, and the light of the air before it. */
  readonly compositeModule: ShaderModule;
  /** What shaders with its modules are built with. */
  readonly defines: Defines;
  mediumTexture: GpuTexture | null;
  /** Of the render scale. */
  setScale(scale: number): void;
  /** Of the output; its own targets follow from the render scale. */
  setSize(width: number, height: number): void;
  /** Creates the passes, so that their first use doesn't stall a frame. */
  build(): void;
  update(): void;
  render(): void;
}

export interface BeautyPassOptions {
  scene: GpuTexture;
  /** Before water and transparent things. */
  opaqueDepth: GpuTexture;
  finalDepth: GpuTexture;
  ao: AmbientOcclusion;
  params: PostParams;
  underwater?: UnderwaterPartner;
  haze?: HazePartner;
}

const MEDIUM = `
fn fragment(in: FSIn) -> vec4f {
  return vec4f(underwaterMedium(in.uv), 0.0, 0.0, 1.0);
}`;

/** Composes the scene with what lies between it and the eye, at the resolution of the scene. */
export class BeautyPass {
  readonly target = new RenderTarget(1, 1, { label: 'beauty' });
  /** 1 where the lens is in water, 0 in air. */
  readonly medium = new RenderTarget(1, 1, { label: 'medium', colors: ['r8unorm'] });
  private readonly _options: BeautyPassOptions;
  private _mediumPass: FullscreenPass | undefined;
  private _pass: FullscreenPass | undefined;

  constructor(options: BeautyPassOptions) {
    this._options = options;
    const { underwater, haze } = options;
    if (underwater) underwater.mediumTexture = this.medium.texture;
    // Without water there is nothing to tell apart.
    if (underwater && haze) haze.mediumTexture = this.medium.texture;
  }

  build() {
    const { scene, opaqueDepth, finalDepth, ao, params, underwater, haze } = this._options;
    if (underwater) {
      this._mediumPass = new FullscreenPass({
        label: 'medium',
        modules: [underwater.module],
        code: MEDIUM,
        colorFormats: this.medium.formats,
      });
      // Its first use must not stall a frame.
      void underwater.shaftPass;
    }
    haze?.build();
    this._pass = new FullscreenPass({
      label: 'beauty (AO + haze + underwater)',
      modules: [underwater?.compositeModule, haze?.compositeModule],
      bindings: {
        post: { uniform: params },
        postScene: { texture: scene },
        postOpaqueDepth: { texture: opaqueDepth },
        postFinalDepth: { texture: finalDepth },
        postAO: { texture: ao.texture },
        postAODepth: { texture: ao.depth.texture },
      },
      defines: { ...haze?.defines, UNDERWATER: !!underwater, HAZE: !!haze },
      code,
    });
  }

  setSize(width: number, height: number) {
    this.target.setSize(width, height);
    const { underwater } = this._options;
    if (!underwater) return;
    this.medium.setSize(width, height);
    underwater.setSize(width, height);
  }

  /** Light shafts in the water are drawn only where they may be seen. */
  render(nearWater: boolean) {
    const { underwater, haze } = this._options;
    this._mediumPass?.render({ colorViews: this.medium.textures });
    underwater?.renderShafts(nearWater);
    haze?.update();
    haze?.render();
    this._pass?.render({ colorViews: this.target.textures });
  }
}
