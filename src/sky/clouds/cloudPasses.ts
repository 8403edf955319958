/*
 * Shared helpers that create the clouds' textures and kernels and run a kernel over a whole
 * texture. The kernels use groups of 8 × 8, and the dispatch takes its extent from the texture, so
 * neither size is repeated by callers.
 */
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { GPU } from '../../gpu/GPU.ts';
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

/** A map as it is under a clear sky, until its kernel draws it. */
export function createClearMap(
  name: string,
  clear: GPUColor,
  width: number,
  format?: GPUTextureFormat,
  height?: number,
): GpuTexture {
  // These replace the default usages instead of adding to them, so the list repeats those and adds
  // `render`, which the clearing pass needs.
  const usage = ['sample', 'storage', 'render', 'copySrc'] as const;
  const texture = createCloudTexture(name, width, format, height, { usage });
  // Nothing is drawn: `loadOp: 'clear'` with `storeOp: 'store'` is enough to write the colour.
  GPU.beginRenderPass({
    label: texture.label,
    colorAttachments: [{ view: texture.targetView, clearValue: clear, loadOp: 'clear', storeOp: 'store' }],
  }).end();
  return texture;
}

/** One invocation for each texel. */
export function fillTexture(kernel: ComputeKernel, { width, height, depth }: GpuTexture) {
  kernel.dispatch(kernel.groups(width, height, depth));
}
