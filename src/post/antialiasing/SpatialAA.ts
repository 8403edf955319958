import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import aaLumaCode from './aaLuma.wgsl?raw';
import fxaaCode from './fxaa.wgsl?raw';
import { loadSmaaTables, SMAA } from './SMAA.ts';

export interface SpatialAAOptions {
  src: GpuTexture;
  exposure: StorageBuffer;
}

const COPY = `
fn fragment(in: FSIn) -> vec4f {
  return textureSampleLevel(aaSrc, smpLinearClamp, in.uv, 0.0);
}`;

/** Brings a frame to the size of its target, and smooths its edges without a look at other frames. */
export class SpatialAA {
  private readonly _options: SpatialAAOptions;
  private _passes: Readonly<Record<'none' | 'fxaa', FullscreenPass>> | undefined;
  private _smaa: SMAA | undefined;
  private _isSmaaAsked = false;

  constructor(options: SpatialAAOptions) {
    this._options = options;
  }

  build() {
    const { src, exposure } = this._options;
    const aaSrc = { texture: src };
    this._passes ??= {
      none: new FullscreenPass({ label: 'AA none', bindings: { aaSrc }, code: COPY }),
      fxaa: new FullscreenPass({
        label: 'FXAA',
        bindings: { aaSrc, aaExposure: { storage: exposure } },
        code: aaLumaCode + fxaaCode,
      }),
    };
  }

  /** "fxaa", or "smaa", which begins as "fxaa" until its tables have arrived; any other mode only scales. */
  render(mode: string, target: GpuTexture) {
    if (mode === 'smaa' && !this._isSmaaAsked) void this._loadSmaa();
    if (mode === 'smaa' && this._smaa) this._smaa.render(target);
    else
      this._passes?.[mode === 'fxaa' || mode === 'smaa' ? 'fxaa' : 'none'].render({ colorViews: [target] });
  }

  /** Few ever choose that mode, so its tables and passes wait for them. */
  private async _loadSmaa() {
    this._isSmaaAsked = true;
    try {
      const smaa = new SMAA(this._options, await loadSmaaTables());
      // No frame is to wait for its pipelines.
      await GPU.pipelinesReady();
      this._smaa = smaa;
    } catch (error) {
      console.warn('SMAA textures failed to load', error);
    }
  }
}
