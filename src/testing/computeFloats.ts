import { buildShader, compileShader, type ShaderOptions } from '../gpu/buildShader.ts';
import { GPU } from '../gpu/GPU.ts';
import { StorageBuffer } from '../gpu/StorageBuffer.ts';

/** Runs WGSL statements on the device that fill `result`, an array of `count` numbers. */
export async function computeFloats(
  statements: string,
  count: number,
  { code = '', bindings, ...options }: ShaderOptions = {},
): Promise<Float32Array> {
  const result = new StorageBuffer({ label: 'result', count, type: 'f32' });
  const shader = buildShader({
    label: 'computeFloats',
    ...options,
    stage: 'compute',
    bindings: { ...bindings, result: { storage: result, access: 'read_write' } },
    code: `${code}\n@compute @workgroup_size(1) fn main() {\n${statements}\n}`,
  });
  const device = GPU.requireDevice();
  const pipeline = await device.createComputePipelineAsync({
    layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout]),
    compute: { module: compileShader(shader.code, 'computeFloats') },
  });
  const encoder = device.createCommandEncoder();
  const pass = encoder.beginComputePass();
  pass.setPipeline(pipeline);
  pass.setBindGroup(0, shader.group0.getBindGroup());
  pass.setBindGroup(1, shader.bindings.getBindGroup());
  pass.dispatchWorkgroups(1);
  pass.end();
  const size = result.getGPU().size;
  const copy = device.createBuffer({ size, usage: GPUBufferUsage.COPY_DST | GPUBufferUsage.MAP_READ });
  encoder.copyBufferToBuffer(result.getGPU(), 0, copy, 0, size);
  device.queue.submit([encoder.finish()]);
  await copy.mapAsync(GPUMapMode.READ);
  const floats = new Float32Array(copy.getMappedRange().slice(0)).subarray(0, count);
  copy.destroy();
  result.destroy();
  return floats;
}
