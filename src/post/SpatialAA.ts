import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import type { StorageBuffer } from '../gpu/StorageBuffer.ts';
import fxaaCode from './fxaa.wgsl?raw';

const COPY = `
fn fragment(in: FSIn) -> vec4f {
  return textureSampleLevel(aaSrc, smpLinearClamp, in.uv, 0.0);
}`;

/** Brings a frame to the size of its target, and smooths its edges without a look at other frames. */
export class SpatialAA {
  private readonly _src: GpuTexture;
  private readonly _exposure: StorageBuffer;
  private _passes: Readonly<Record<'none' | 'fxaa', FullscreenPass>> | undefined;

  constructor({ src, exposure }: { src: GpuTexture; exposure: StorageBuffer }) {
    this._src = src;
    this._exposure = exposure;
  }

  build() {
    const aaSrc = { texture: this._src };
    this._passes ??= {
      none: new FullscreenPass({ label: 'AA none', bindings: { aaSrc }, code: COPY }),
      fxaa: new FullscreenPass({
        label: 'FXAA',
        bindings: { aaSrc, aaExposure: { storage: this._exposure } },
        code: fxaaCode,
      }),
    };
  }

  /** "fxaa" or "smaa"; any other mode only scales. */
  render(mode: string, target: GpuTexture) {
    this._passes?.[mode === 'fxaa' || mode === 'smaa' ? 'fxaa' : 'none'].render({ colorViews: [target] });
  }
}
