import type { BindingSet } from './BindingSet.ts';
import { type Blending, blendState } from './blendState.ts';
import { buildShader, compileShader } from './buildShader.ts';
import { commonModule } from './commonModule.ts';
import { frameBindingSet } from './frameBindingSet.ts';
import type { FrameBlock } from './frameBlock.ts';
import fullscreenTriangle from './fullscreenTriangle.wgsl?raw';
import { GPU, type PassTimestamps, type RenderPipelineHandle } from './GPU.ts';
import { GpuTexture } from './GpuTexture.ts';
import type { Defines } from './preprocess.ts';
import type { BindingSpecs, ModuleList } from './ShaderModule.ts';

export interface FullscreenPassOptions {
  label?: string;
  /** Modules beside `common`. */
  modules?: ModuleList;
  bindings?: BindingSpecs;
  /** `fragment(in: FSIn) -> vec4f`, or a whole fragment entry point `fs` for several outputs. */
  code: string;
  colorFormats?: readonly GPUTextureFormat[];
  /** Blends the first target. */
  blend?: Blending;
  /** Blends each target, in place of `blend`. */
  blends?: readonly (Blending | undefined)[];
  writeMasks?: readonly (GPUColorWriteFlags | undefined)[];
  defines?: Defines;
  depthFormat?: GPUTextureFormat;
  depthCompare?: GPUCompareFunction;
  depthWrite?: boolean;
  /** Depth of the triangle in clip space, for depth-tested passes. */
  depth?: number;
}

export interface FullscreenRenderOptions {
  colorViews: readonly (GpuTexture | GPUTextureView)[];
  /** The targets keep their contents without it. */
  clear?: GPUColor;
  viewport?: { x: number; y: number; width: number; height: number };
  frameBlock?: FrameBlock;
  /** Tested, never cleared. */
  depthView?: GPUTextureView;
  encoder?: GPUCommandEncoder;
}

const CALL_FRAGMENT = `
@fragment
fn fs(in: FSIn) -> @location(0) vec4f {
  return fragment(in);
}
`;

/** Runs a fragment function for each pixel of its targets. */
export class FullscreenPass {
  readonly label: string;
  readonly colorFormats: readonly GPUTextureFormat[];
  readonly source: string;
  readonly bindings: BindingSet;
  readonly handle: RenderPipelineHandle;
  /** Set by the profiler; times the passes that `render` opens. */
  timestampWrites: PassTimestamps | undefined;

  constructor(options: FullscreenPassOptions) {
    const { label = 'fullscreen', colorFormats = ['rgba16float'], modules = [], bindings, defines } = options;
    const { code, depth = 0, depthFormat, depthCompare = 'always', depthWrite = false } = options;
    const { blends = [options.blend], writeMasks } = options;
    const shader = buildShader({
      label,
      modules: [commonModule, ...modules],
      bindings,
      code: [
        fullscreenTriangle.replace('FS_DEPTH', depth.toFixed(6)),
        code,
        code.includes('@fragment') ? '' : CALL_FRAGMENT,
      ].join('\n'),
      defines,
    });
    const module = compileShader(shader.code, label);
    this.label = label;
    this.colorFormats = colorFormats;
    this.source = shader.code;
    this.bindings = shader.bindings;
    this.handle = GPU.renderPipeline({
      label,
      layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout]),
      vertex: { module, entryPoint: 'vs' },
      fragment: {
        module,
        entryPoint: 'fs',
        targets: colorFormats.map((format, index) => ({
          format,
          blend: blendState(blends[index]),
          writeMask: writeMasks?.[index] ?? GPUColorWrite.ALL,
        })),
      },
      depthStencil: depthFormat && { format: depthFormat, depthCompare, depthWriteEnabled: depthWrite },
    });
  }

  /** Compiled now when it is still missing; null when it failed. */
  get pipeline(): GPURenderPipeline | null {
    return GPU.ready(this.handle);
  }

  /** Draws into an open pass. */
  draw(pass: GPURenderPassEncoder, frameBlock?: FrameBlock) {
    const { pipeline } = this;
    if (!pipeline) return;
    pass.setPipeline(pipeline);
    pass.setBindGroup(0, frameBindingSet(frameBlock).getBindGroup());
    pass.setBindGroup(1, this.bindings.getBindGroup());
    pass.draw(3);
  }

  /** Draws in a pass of its own. */
  render({ colorViews, clear, viewport, frameBlock, depthView, encoder }: FullscreenRenderOptions) {
    const pass = GPU.beginRenderPass(
      {
        label: this.label,
        colorAttachments: colorViews.map(target => ({
          view: target instanceof GpuTexture ? target.targetView : target,
          clearValue: clear,
          loadOp: clear ? 'clear' : 'load',
          storeOp: 'store',
        })),
        depthStencilAttachment: depthView && { view: depthView, depthLoadOp: 'load', depthStoreOp: 'store' },
        timestampWrites: this.timestampWrites,
      },
      encoder,
    );
    try {
      if (viewport) pass.setViewport(viewport.x, viewport.y, viewport.width, viewport.height, 0, 1);
      this.draw(pass, frameBlock);
    } finally {
      pass.end();
    }
  }
}
