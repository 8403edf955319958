/*
 * Fills a texture's smaller mip levels by drawing, for each level and layer, a triangle that
 * samples the level above. The pipeline comes first, one per format, and the prepared steps of the
 * texture are then recorded in order on the given encoder. Pipelines and the shader module are
 * shared through module state, while the steps are kept per texture for as long as its GPU texture
 * stays the same.
 */
import fullscreenTriangle from './fullscreenTriangle.wgsl?raw';
import { GPU, type RenderPipelineHandle } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';
import blitCode from './generateMipmaps.wgsl?raw';

interface BlitStep {
  bindGroup: GPUBindGroup;
  pass: GPURenderPassDescriptor;
}

interface BlitChain {
  /** The steps hold views of this texture and end with it. */
  gpu: GPUTexture;
  steps: readonly BlitStep[];
}

let blitModule: GPUShaderModule | undefined;
const pipelines = new Map<GPUTextureFormat, RenderPipelineHandle>();
const chains = new WeakMap<GpuTexture, BlitChain>();

/** Fills every level of each layer from the one above it, starting from level 0. */
export function generateMipmaps(texture: GpuTexture, encoder = GPU.getEncoder()) {
  if (texture.mipLevelCount < 2) return;
  const pipeline = GPU.ready(blitPipeline(texture.format));
  // Until the pipeline is ready nothing is recorded and nothing is queued for later, so the caller
  // has to call again to get the levels filled.
  if (!pipeline) return;
  for (const step of blitSteps(texture, pipeline)) {
    const pass = GPU.beginRenderPass(step.pass, encoder);
    pass.setPipeline(pipeline);
    pass.setBindGroup(0, step.bindGroup);
    pass.draw(3);
    pass.end();
  }
}

function blitPipeline(format: GPUTextureFormat): RenderPipelineHandle {
  let handle = pipelines.get(format);
  if (!handle) {
    blitModule ??= GPU.requireDevice().createShaderModule({
      label: 'mipmap',
      code: fullscreenTriangle.replace('FS_DEPTH', '0.0') + blitCode,
    });
    handle = GPU.renderPipeline({
      label: `mipmap ${format}`,
      layout: 'auto',
      vertex: { module: blitModule },
      fragment: { module: blitModule, targets: [{ format }] },
    });
    pipelines.set(format, handle);
  }
  return handle;
}

function blitSteps(texture: GpuTexture, pipeline: GPURenderPipeline): readonly BlitStep[] {
  const gpu = texture.getGPU();
  let chain = chains.get(texture);
  // A missing chain yields undefined here, so this one test covers both the first use and a GPU
  // texture that has been replaced, whose old views would be useless.
  if (chain?.gpu !== gpu) {
    chain = { gpu, steps: createSteps(texture, pipeline) };
    chains.set(texture, chain);
  }
  return chain.steps;
}

function createSteps(texture: GpuTexture, pipeline: GPURenderPipeline): BlitStep[] {
  const layers = texture.dimension === '3d' ? 1 : texture.depth;
  const steps: BlitStep[] = [];
  for (let layer = 0; layer < layers; layer++) {
    // Levels must go upward, since each reads the one written just before. With 4 levels and 2
    // layers this makes 6 steps: 0 to 1, 1 to 2 and 2 to 3 for the first layer, then the same for
    // the second.
    for (let mip = 1; mip < texture.mipLevelCount; mip++) {
      // With an 'auto' layout a bind group fits only the pipeline that supplied the layout, so the
      // pipeline has to be passed down to here.
      const bindGroup = GPU.requireDevice().createBindGroup({
        label: `mipmap ${texture.label}`,
        layout: pipeline.getBindGroupLayout(0),
        entries: [
          { binding: 0, resource: levelView(texture, mip - 1, layer) },
          { binding: 1, resource: GPU.samplers.linearClamp },
        ],
      });
      const view = levelView(texture, mip, layer);
      const target: GPURenderPassColorAttachment = {
        view,
        clearValue: [0, 0, 0, 0],
        loadOp: 'clear',
        storeOp: 'store',
      };
      steps.push({ bindGroup, pass: { label: 'mipmap', colorAttachments: [target] } });
    }
  }
  return steps;
}

/**
 * Views of a single level let a pass sample one level while it renders to another of the same
 * texture; WebGPU rejects a pass that does both to the same level.
 */
function levelView(texture: GpuTexture, baseMipLevel: number, baseArrayLayer: number): GPUTextureView {
  return texture.view({
    dimension: '2d',
    baseMipLevel,
    mipLevelCount: 1,
    baseArrayLayer,
    arrayLayerCount: 1,
  });
}
