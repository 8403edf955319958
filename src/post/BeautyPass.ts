import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';
import type { ShaderModule } from '../gpu/ShaderModule.ts';
import code from './beauty.wgsl?raw';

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

const MEDIUM = `
fn fragment(in: FSIn) -> vec4f {
  return vec4f(underwaterMedium(in.uv), 0.0, 0.0, 1.0);
}`;

/** Composes the scene with what lies between it and the eye, at the resolution of the scene. */
export class BeautyPass {
  readonly target = new RenderTarget(1, 1, { label: 'beauty' });
  /** 1 where the lens is in water, 0 in air. */
  readonly medium = new RenderTarget(1, 1, { label: 'medium', colors: ['r8unorm'] });
  private readonly _scene: GpuTexture;
  private readonly _underwater: UnderwaterPartner | undefined;
  private _mediumPass: FullscreenPass | undefined;
  private _pass: FullscreenPass | undefined;

  constructor({ scene, underwater }: { scene: GpuTexture; underwater?: UnderwaterPartner }) {
    this._scene = scene;
    this._underwater = underwater;
    if (underwater) underwater.mediumTexture = this.medium.texture;
  }

  build() {
    const underwater = this._underwater;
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
    this._pass = new FullscreenPass({
      label: 'beauty (AO + haze + underwater)',
      modules: [underwater?.compositeModule],
      bindings: { postScene: { texture: this._scene } },
      defines: { UNDERWATER: !!underwater },
      code,
    });
  }

  setSize(width: number, height: number) {
    this.target.setSize(width, height);
    if (!this._underwater) return;
    this.medium.setSize(width, height);
    this._underwater.setSize(width, height);
  }

  /** Light shafts in the water are drawn only where they may be seen. */
  render(nearWater: boolean) {
    this._mediumPass?.render({ colorViews: this.medium.textures });
    this._underwater?.renderShafts(nearWater);
    this._pass?.render({ colorViews: this.target.textures });
  }
}
