/*
 * Creates the foam texture, fills its top level with a compute shader and derives the smaller
 * levels from that.
 */
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import foamPatternCode from './foamPattern.wgsl?raw';

/** The tileable foam of the open sea, drawn once: x is the mat's density, y fine bubbles. */
export function createFoamPatternTexture(size = 1024): GpuTexture {
  const texture = new GpuTexture({
    label: 'foamPattern',
    width: size,
    height: size,
    format: 'rgba16float',
    mips: true,
    usage: ['sample', 'storage', 'copyDst', 'copySrc'],
    sampler: 'anisoRepeat',
  });
  const kernel = new ComputeKernel({
    label: 'Foam Pattern',
    modules: [commonModule],
    bindings: { foamOut: { storageTexture: texture } },
    code: foamPatternCode,
    workgroupSize: [8, 8],
  });
  // Each workgroup covers 8 × 8 texels, so 1024 takes 128 groups a side. `size` must be a multiple
  // of 8 for a whole number of groups.
  kernel.dispatch([size / 8, size / 8]);
  generateMipmaps(texture);
  return texture;
}
