import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { GpuTexture, type GpuTextureOptions } from '../../gpu/GpuTexture.ts';
import type { BindingSpecs, ShaderModule } from '../../gpu/ShaderModule.ts';

/** A texture that kernels write and others read. */
export function createCloudTexture(
  name: string,
  width: number,
  format: GPUTextureFormat = 'rgba16float',
  height = width,
  options: GpuTextureOptions = {},
) {
  return new GpuTexture({
    label: `cloud ${name}`,
    width,
    height,
    format,
    usage: ['sample', 'storage', 'copySrc'],
    ...options,
  });
}

export function createCloudKernel(label: string, module: ShaderModule, code: string, bindings: BindingSpecs) {
  return new ComputeKernel({ label, modules: [module], code, bindings, workgroupSize: [8, 8] });
}

/** One invocation for each texel. */
export function fillTexture(kernel: ComputeKernel, { width, height, depth }: GpuTexture) {
  kernel.dispatch(kernel.groups(width, height, depth));
}
