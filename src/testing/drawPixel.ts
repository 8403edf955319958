import { buildShader, compileShader, type ShaderOptions } from '../gpu/buildShader.ts';
import fullscreenTriangle from '../gpu/fullscreenTriangle.wgsl?raw';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { readTexture } from '../gpu/readTexture.ts';

/**
 * Draws one pixel on the device and returns its four numbers. The code has the fragment stage `fs`,
 * and may bring a vertex stage `vs` of its own.
 */
export async function drawPixel({ code = '', ...options }: ShaderOptions): Promise<number[]> {
  const vertex = code.includes('@vertex') ? '' : fullscreenTriangle.replace('FS_DEPTH', '0.5');
  const shader = buildShader({ label: 'drawPixel', ...options, code: vertex + code });
  const module = compileShader(shader.code, 'drawPixel');
  const pipeline = await GPU.requireDevice().createRenderPipelineAsync({
    layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout]),
    vertex: { module },
    fragment: { module, targets: [{ format: 'rgba32float' }] },
  });
  const pixel = new GpuTexture({ format: 'rgba32float', usage: ['render', 'copySrc'] });
  const pass = GPU.beginRenderPass({
    colorAttachments: [{ view: pixel.view(), loadOp: 'clear', storeOp: 'store' }],
  });
  pass.setPipeline(pipeline);
  pass.setBindGroup(0, shader.group0.getBindGroup());
  pass.setBindGroup(1, shader.bindings.getBindGroup());
  pass.draw(3);
  pass.end();
  const { data } = await readTexture(pixel);
  pixel.destroy();
  return [...new Float32Array(data.buffer)];
}
