import type { ShaderOptions } from '../gpu/buildShader.ts';
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { GPU } from '../gpu/GPU.ts';
import { StorageBuffer } from '../gpu/StorageBuffer.ts';

/** Runs WGSL statements on the device that fill `result`, an array of `count` numbers. */
export async function computeFloats(
  statements: string,
  count: number,
  { code = '', bindings, ...options }: Omit<ShaderOptions, 'stage' | 'header'> = {},
): Promise<Float32Array> {
  const result = new StorageBuffer({ label: 'result', count, type: 'f32' });
  const kernel = new ComputeKernel({
    label: 'computeFloats',
    ...options,
    workgroupSize: [1],
    bindings: { ...bindings, result: { storage: result, access: 'read_write' } },
    code: `${code}\n@compute @workgroup_size(1) fn main() {\n${statements}\n}`,
  });
  kernel.dispatch(1);
  const { size } = result.getGPU();
  const usage = GPUBufferUsage.COPY_DST | GPUBufferUsage.MAP_READ;
  const copy = GPU.requireDevice().createBuffer({ size, usage });
  GPU.getEncoder().copyBufferToBuffer(result.getGPU(), 0, copy, 0, size);
  GPU.submit();
  await copy.mapAsync(GPUMapMode.READ);
  const floats = new Float32Array(copy.getMappedRange().slice(0)).subarray(0, count);
  copy.destroy();
  result.destroy();
  return floats;
}
