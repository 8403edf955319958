import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import code from './autoExposure.wgsl?raw';

/** Adapts the picture to its brightness, the way an eye does: only partly, and not at once. */
export class AutoExposure {
  readonly uniforms = new UniformBlock(
    'AutoExposureParams',
    {
      /** 0 holds the exposure at 1. */
      enabled: ['f32', 1],
      /** The mean luminance for which an exposure of 1 is right. */
      refLum: ['f32', 0.25],
      min: ['f32', 0.6],
      /** By day; a night is brightened by one stop at most. */
      max: ['f32', 18],
      /** The same under water, where dusk comes early. */
      maxInWater: ['f32', 24],
      /** Rates per second at which the exposure rises and falls. */
      up: ['f32', 1.6],
      down: ['f32', 1.1],
    },
    { label: 'autoExposure' },
  );
  /** The factor itself. It never leaves the GPU. */
  readonly exposure = new StorageBuffer({
    label: 'autoExposure',
    count: 1,
    type: 'f32',
    data: new Float32Array([1]),
  });
  private readonly _source: GpuTexture;
  private _kernel: ComputeKernel | undefined;

  /** The source is a small copy of the picture, before any exposure. */
  constructor(source: GpuTexture) {
    this._source = source;
  }

  build() {
    this._kernel = new ComputeKernel({
      label: 'Auto Exposure',
      modules: [commonModule],
      bindings: {
        ae: { uniform: this.uniforms },
        aeTex: { texture: this._source },
        aeExposure: { storage: this.exposure, access: 'read_write' },
      },
      workgroupSize: [256],
      code,
    });
  }

  measure() {
    this._kernel?.dispatch(1);
  }
}
