/*
 * Draws ambient occlusion as a chain in which each step reads what an earlier one wrote: a
 * combined depth, the raw visibility from `GTAO`, then a blur along x and one along y. `build`
 * makes the passes, `setSize` keeps the targets alike and `render` runs the chain. Until `build`
 * has run, `render` draws nothing.
 */
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import blurCode from './aoBlur.wgsl?raw';
import depthCode from './aoDepth.wgsl?raw';
import { GTAO } from './GTAO.ts';

export interface AmbientOcclusionOptions {
  /** Before water and transparent things. */
  opaqueDepth: GpuTexture;
  finalDepth: GpuTexture;
}

/** The soft shade where things touch, at half the size in which the world is drawn. */
export class AmbientOcclusion {
  /** Reversed depth of the solid scene; negative where water or glass covers it. */
  readonly depth = new RenderTarget(1, 1, { label: 'aoDepth', colors: ['r16float'] });
  /**
   * Needs `depth` to exist already: fields are set up in the order in which they stand here.
   */
  readonly gtao = new GTAO(this.depth.texture);
  private readonly _blurX = new RenderTarget(1, 1, { label: 'aoBlurX', colors: ['r16float'] });
  private readonly _blurY = new RenderTarget(1, 1, { label: 'aoBlurY', colors: ['r16float'] });
  private readonly _options: AmbientOcclusionOptions;
  private _passes: { depth: FullscreenPass; blurX: FullscreenPass; blurY: FullscreenPass } | undefined;

  constructor(options: AmbientOcclusionOptions) {
    this._options = options;
  }

  /** 1 sees the whole sky. */
  get texture(): GpuTexture {
    return this._blurY.texture;
  }

  build() {
    this.gtao.build();
    // Made once; a further call keeps these passes. The x blur is bound to the raw visibility and
    // the y blur to the x blur's result, so `render` must run them in that order.
    this._passes ??= {
      depth: new FullscreenPass({
        label: 'AO depth',
        bindings: {
          aoFullDepth: { texture: this._options.opaqueDepth },
          aoFinalDepth: { texture: this._options.finalDepth },
        },
        code: depthCode,
        colorFormats: this.depth.formats,
      }),
      blurX: this._createBlur('x', this.gtao.target.texture),
      blurY: this._createBlur('y', this._blurX.texture),
    };
  }

  setSize(width: number, height: number) {
    // All four start as a single pixel. They share one size, as each blur reads the depth along
    // with the picture it smooths.
    for (const target of [this.depth, this.gtao.target, this._blurX, this._blurY])
      target.setSize(width, height);
  }

  render() {
    this._passes?.depth.render({ colorViews: this.depth.textures });
    this.gtao.render();
    this._passes?.blurX.render({ colorViews: this._blurX.textures });
    this._passes?.blurY.render({ colorViews: this._blurY.textures });
  }

  private _createBlur(axis: 'x' | 'y', source: GpuTexture): FullscreenPass {
    return new FullscreenPass({
      label: `AO blur ${axis}`,
      bindings: { aoSrc: { texture: source }, postAODepth: { texture: this.depth.texture } },
      defines: { ALONG_X: axis === 'x' },
      code: blurCode,
      colorFormats: this._blurX.formats,
    });
  }
}
