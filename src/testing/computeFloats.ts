/*
 * Wraps the given statements in a one-invocation compute shader, runs it once and reads the
 * `result` buffer back through `readFloats`.
 */
import type { ShaderOptions } from '../gpu/buildShader.ts';
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { StorageBuffer } from '../gpu/StorageBuffer.ts';
import { readFloats } from './readFloats.ts';

/** Runs WGSL statements on the device that fill `result`, an array of `count` numbers. */
export async function computeFloats(
  statements: string,
  count: number,
  { code = '', bindings, ...options }: Omit<ShaderOptions, 'stage' | 'header'> = {},
): Promise<Float32Array> {
  const result = new StorageBuffer({ label: 'result', count, type: 'f32' });
  // The caller's options and bindings are spread first, so they can't replace the workgroup size
  // or `result`.
  const kernel = new ComputeKernel({
    label: 'computeFloats',
    ...options,
    workgroupSize: [1],
    bindings: { ...bindings, result: { storage: result, access: 'read_write' } },
    code: `${code}\n@compute @workgroup_size(1) fn main() {\n${statements}\n}`,
  });
  kernel.dispatch(1);
  const floats = (await readFloats(result)).subarray(0, count);
  // Only now, after the awaited read, is the buffer no longer needed.
  result.destroy();
  return floats;
}
