import { buildShader, compileShader, type ShaderOptions } from '../gpu/buildShader.ts';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';

const VERTEX = `
fn _corner(i: u32) -> vec2f {
  return vec2f(f32(i & 1u), f32(i >> 1u)) * 4.0 - 1.0;
}
@vertex fn vs(@builtin(vertex_index) i: u32) -> @builtin(position) vec4f {
  return vec4f(_corner(i), 0.5, 1.0);
}`;

/**
 * Draws one pixel on the device and returns its four numbers. The code has the function `fs`,
 * and may bring a vertex stage `vs` of its own.
 */
export async function drawPixel({ code = '', ...options }: ShaderOptions): Promise<number[]> {
  const shader = buildShader({
    label: 'drawPixel',
    ...options,
    code: code.includes('@vertex') ? code : VERTEX + code,
  });
  const device = GPU.requireDevice();
  const module = compileShader(shader.code, 'drawPixel');
  const pipeline = await device.createRenderPipelineAsync({
    layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout]),
    vertex: { module },
    fragment: { module, targets: [{ format: 'rgba32float' }] },
  });
  const pixel = new GpuTexture({ format: 'rgba32float', usage: ['render', 'copySrc'] });
  const encoder = device.createCommandEncoder();
  const pass = encoder.beginRenderPass({
    colorAttachments: [{ view: pixel.view(), loadOp: 'clear', storeOp: 'store' }],
  });
  pass.setPipeline(pipeline);
  pass.setBindGroup(0, shader.group0.getBindGroup());
  pass.setBindGroup(1, shader.bindings.getBindGroup());
  pass.draw(3);
  pass.end();
  const copy = device.createBuffer({ size: 256, usage: GPUBufferUsage.COPY_DST | GPUBufferUsage.MAP_READ });
  encoder.copyTextureToBuffer({ texture: pixel.getGPU() }, { buffer: copy, bytesPerRow: 256 }, [1, 1]);
  device.queue.submit([encoder.finish()]);
  await copy.mapAsync(GPUMapMode.READ);
  const values = [...new Float32Array(copy.getMappedRange(), 0, 4)];
  copy.destroy();
  pixel.destroy();
  return values;
}
