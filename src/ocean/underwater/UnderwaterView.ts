import { commonModule } from '../../gpu/commonModule.ts';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { UW_STRADDLE } from '../../gpu/frameBlock.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { localLightsModule } from '../../light/localLightsModule.ts';
import type { UnderwaterPartner } from '../../post/BeautyPass.ts';
import type { Caustics } from '../caustics/Caustics.ts';
import type { WaterQuery } from '../query/WaterQuery.ts';
import { waterFresnelModule } from '../water/waterOptics.ts';
import compositeCode from './underwaterComposite.wgsl?raw';
import mediumCode from './underwaterMedium.wgsl?raw';
import shaftsCode from './underwaterShafts.wgsl?raw';
import viewCode from './underwaterView.wgsl?raw';

export interface UnderwaterViewOptions {
  /** The scene's final depth. */
  depthTexture: GpuTexture;
  /** Red: the water's surface is seen from below; green: it is seen at all. */
  maskTexture: GpuTexture;
  query: Pick<WaterQuery, 'resultsModule' | 'heightModule'>;
  caustics?: Pick<Caustics, 'module'>;
}

/** The world through water: which part of the lens is under it, and how it colours, lights and bends the view. */
export class UnderwaterView implements UnderwaterPartner {
  readonly uniforms = new UniformBlock(
    'UnderwaterParams',
    {
      /** Strength of the light shafts below the waves. */
      shafts: ['f32', 1],
      /** Strength of the flashlight's beam in the water. */
      torchBeam: ['f32', 3],
      /** Pixels beside the waterline in which the meniscus bends the view. */
      band: ['f32', 9],
      /** 0 makes the water clear. */
      enabled: ['f32', 1],
      /** How far an eye gets used to the blue light, from 0 to 1. */
      whiteBalance: ['f32', 1],
      /** 1 in frames in which the shafts were drawn. */
      hasShafts: ['f32', 0],
    },
    { label: 'underwater' },
  );
  mediumTexture: GpuTexture | null = null;
  readonly module: ShaderModule;
  readonly compositeModule: ShaderModule;
  private readonly _viewModule: ShaderModule;
  private readonly _shafts = new RenderTarget(1, 1, { label: 'uwShafts' });
  private _shaftPass: FullscreenPass | undefined;

  constructor(private readonly _options: UnderwaterViewOptions) {
    const { depthTexture, maskTexture, query } = _options;
    this._viewModule = new ShaderModule({
      name: 'underwaterView',
      deps: [commonModule, waterFresnelModule, query.resultsModule],
      uniforms: this.uniforms,
      uniformName: 'underwaterParams',
      bindings: { underwaterDepth: { texture: depthTexture } },
      code: `const UW_STRADDLE = ${UW_STRADDLE};\n${viewCode}`,
    });
    this.module = new ShaderModule({
      name: 'underwater',
      deps: [this._viewModule, query.heightModule],
      bindings: { underwaterMask: { texture: maskTexture } },
      code: mediumCode,
    });
    const noMedium = new GpuTexture({ label: 'noMedium', format: 'r8unorm' });
    this.compositeModule = new ShaderModule({
      name: 'underwater-composite',
      deps: [this._viewModule, localLightsModule],
      bindings: {
        underwaterMediumTex: { texture: () => this.mediumTexture ?? noMedium },
        underwaterShaftTex: { texture: this._shafts.texture },
      },
      code: compositeCode,
    });
  }

  get shaftPass(): FullscreenPass {
    const { caustics } = this._options;
    return (this._shaftPass ??= new FullscreenPass({
      label: 'underwater shafts',
      modules: [this._viewModule, caustics?.module, localLightsModule],
      defines: { CAUSTICS: !!caustics },
      code: shaftsCode,
    }));
  }

  /** Of the scene; the shafts are drawn at half of it. */
  setSize(width: number, height: number) {
    this._shafts.setSize(Math.ceil(width / 2), Math.ceil(height / 2));
  }

  renderShafts(on: boolean) {
    this.uniforms.fields.hasShafts.value = on ? 1 : 0;
    if (on) this.shaftPass.render({ colorViews: this._shafts.textures });
  }
}
