import type { Vector2, Vector3 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformBlock, UniformHandle } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { Caustics } from '../caustics/Caustics.ts';
import code from './underwaterMapBake.wgsl?raw';

/** Texels per side. */
export const UW_MAP_SIZE = 512;

export interface UnderwaterLightMapOptions {
  index: number;
  /** Metres per side. */
  extent: number;
  params: UniformBlock;
  origin: UniformHandle<Vector2>;
  /** Defines `underwaterLongWaves` and `underwaterMeanLevel`. */
  waves: ShaderModule;
  caustics?: Pick<Caustics, 'module'>;
}

/** The water around the camera from above, so that a shaded pixel need not work the waves out. */
export class UnderwaterLightMap {
  /** Metres. */
  readonly texel: number;
  /** Height, slope and foam of the waves. */
  readonly waves: GpuTexture;
  /** Mean level, and how strongly light is focused. */
  readonly level: GpuTexture;
  readonly kernel: ComputeKernel;

  constructor(private readonly _options: UnderwaterLightMapOptions) {
    const { index, extent, params, waves, caustics } = _options;
    this.texel = extent / UW_MAP_SIZE;
    this.waves = createTexture(`uwWaves${index}`);
    this.level = createTexture(`uwLevel${index}`);
    this.kernel = new ComputeKernel({
      label: `Underwater Light Map ${index}`,
      modules: [waves, caustics?.module],
      bindings: {
        uwMapParams: { uniform: params },
        uwOutA: { storageTexture: this.waves },
        uwOutB: { storageTexture: this.level },
      },
      workgroupSize: [8, 8],
      code: `const TEXEL = ${wgslFloat(this.texel)};
fn mapOrigin() -> vec2f { return uwMapParams.origin${index}; }
fn focusAt(xz: vec2f) -> f32 { return ${caustics ? 'causticsDetailK(xz)' : '1.0'}; }
${code}`,
    });
  }

  /** Draws the map anew around a place; it moves by whole texels, or the waves would swim in it. */
  bake({ x, z }: Vector3) {
    const { texel, kernel } = this;
    const { origin, extent } = this._options;
    const snap = (at: number) => Math.floor(at / texel) * texel - extent / 2;
    origin.value.set(snap(x), snap(z));
    kernel.dispatch(kernel.groups(UW_MAP_SIZE, UW_MAP_SIZE));
  }
}

function createTexture(label: string): GpuTexture {
  return new GpuTexture({
    label,
    width: UW_MAP_SIZE,
    height: UW_MAP_SIZE,
    format: 'rgba16float',
    usage: ['sample', 'storage'],
  });
}
