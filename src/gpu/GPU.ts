import {
  type ComputePipelineHandle,
  errorSummary,
  PipelineCompiler,
  type PipelineHandle,
  type RenderPipelineHandle,
} from './PipelineCompiler.ts';
import { createSamplers, type Samplers } from './samplers.ts';
import { formatInfo } from './textureFormats.ts';

export type { ComputePipelineHandle, PipelineHandle, RenderPipelineHandle } from './PipelineCompiler.ts';
export type { SamplerName } from './samplers.ts';
export { formatInfo } from './textureFormats.ts';

const WANTED_LIMITS = {
  maxSampledTexturesPerShaderStage: 32,
  maxSamplersPerShaderStage: 16,
  maxStorageBuffersPerShaderStage: 10,
  maxStorageTexturesPerShaderStage: 8,
  maxComputeWorkgroupStorageSize: 32_768,
  maxColorAttachmentBytesPerSample: 64,
  maxStorageBuffersInVertexStage: 4,
  maxStorageBuffersInFragmentStage: 8,
  maxStorageTexturesInFragmentStage: 4,
  maxBindingsPerBindGroup: 1000,
  maxBufferSize: 2 ** 30,
  maxStorageBufferBindingSize: 2 ** 29,
} satisfies Partial<Record<keyof GPUSupportedLimits, number>>;

const WANTED_FEATURES: readonly GPUFeatureName[] = [
  'float32-filterable',
  'timestamp-query',
  'rg11b10ufloat-renderable',
  'float32-blendable',
  'shader-f16',
  'clip-distances',
];

/** Both kinds of pass take timestamp writes of the same shape. */
export type PassTimestamps = GPURenderPassTimestampWrites & GPUComputePassTimestampWrites;

/** Called for each pass that begins; what it returns replaces the pass's own timestamp writes. */
export type PassTimer = (label: string) => PassTimestamps | undefined;

interface SubmitHook {
  before: ((encoder: GPUCommandEncoder) => void) | null;
  /** Hears whether the work was submitted, or abandoned with a frame that failed. */
  after: ((submitted: boolean) => void) | null;
}

/** Adapters may lack the newer limits, and asking for a missing or too high one fails the device. */
function offeredLimits(adapter: GPUAdapter): Record<string, number> {
  const limits: Record<string, number> = {};
  for (const [name, wanted] of Object.entries(WANTED_LIMITS)) {
    const offered: unknown = Reflect.get(adapter.limits, name);
    if (typeof offered === 'number') limits[name] = Math.min(wanted, offered);
  }
  return limits;
}

class GpuDevice {
  /** Null until `init`; code that cannot do without it takes `requireDevice()`. */
  device: GPUDevice | null = null;
  queue: GPUQueue | null = null;
  adapter: GPUAdapter | null = null;
  context: GPUCanvasContext | null = null;
  canvas: HTMLCanvasElement | null = null;
  format: GPUTextureFormat = 'bgra8unorm';
  features: ReadonlySet<GPUFeatureName> = new Set();
  limits: GPUSupportedLimits | null = null;
  hasTimestamp = false;
  hasFloat32Filterable = false;
  /** The frame's one command encoder; null between a submit and the next `getEncoder`. */
  encoder: GPUCommandEncoder | null = null;
  frame = 0;
  /** Lets a development tool time every pass of the game. */
  passTimer: PassTimer | null = null;

  /** Called when the GPU is gone for good: this page can't draw any more. */
  onLost: (() => void) | null = null;

  private _samplers: Samplers | null = null;
  private _compiler: PipelineCompiler | null = null;
  private _hooks: SubmitHook[] = [];

  async init({ canvas }: { canvas?: HTMLCanvasElement } = {}): Promise<this> {
    // The types promise an entry point that browsers without WebGPU, and Node, do not have.
    const entry: GPU | undefined = globalThis.navigator?.gpu;
    if (!entry) throw new Error('WebGPU is not available in this browser.');
    const adapter = await entry.requestAdapter({ powerPreference: 'high-performance' });
    if (!adapter) throw new Error('No WebGPU adapter found.');

    const features = WANTED_FEATURES.filter(feature => adapter.features.has(feature));
    const device = await adapter.requestDevice({
      requiredFeatures: features,
      requiredLimits: offeredLimits(adapter),
    });
    device.lost.then(loss => {
      console.error('WebGPU device lost:', loss.message);
      if (loss.reason !== 'destroyed') this.onLost?.();
    });
    device.addEventListener('uncapturederror', event =>
      console.error('WebGPU:', errorSummary(event.error.message)),
    );

    this.adapter = adapter;
    this.device = device;
    this.queue = device.queue;
    this.limits = device.limits;
    this.features = new Set(features);
    this.hasTimestamp = this.features.has('timestamp-query');
    this.hasFloat32Filterable = this.features.has('float32-filterable');
    this._samplers = createSamplers(device);
    this._compiler = new PipelineCompiler(device);
    if (canvas) this._configureCanvas(canvas, device);
    return this;
  }

  requireDevice(): GPUDevice {
    return this.device ?? notStarted();
  }

  get samplers(): Samplers {
    return this._samplers ?? notStarted();
  }

  beginFrame(): GPUCommandEncoder {
    // What was recorded between two frames must not be lost with a frame that fails.
    this.submit();
    this.frame++;
    return this.getEncoder();
  }

  getEncoder(): GPUCommandEncoder {
    this.encoder ??= this.requireDevice().createCommandEncoder({ label: 'frame' });
    return this.encoder;
  }

  submit() {
    const encoder = this.encoder;
    if (!encoder) return;
    const hooks = this._takeHooks();
    for (const hook of hooks) runHook(() => hook.before?.(encoder));
    this.encoder = null;
    this.requireDevice().queue.submit([encoder.finish()]);
    for (const hook of hooks) runHook(() => hook.after?.(true));
  }

  /** Forgets what a failed frame has recorded: half a frame would pile up in the next one, or spoil it. */
  abandonFrame() {
    this.encoder = null;
    for (const hook of this._takeHooks()) runHook(() => hook.after?.(false));
  }

  /** Runs each callback once, just before and just after the next submit. */
  onSubmit(before: SubmitHook['before'], after: SubmitHook['after']) {
    this._hooks.push({ before, after });
  }

  private _takeHooks(): SubmitHook[] {
    const hooks = this._hooks;
    this._hooks = [];
    return hooks;
  }

  /** Every render pass of the game begins here, so that `passTimer` sees them all. */
  beginRenderPass(descriptor: GPURenderPassDescriptor, encoder = this.getEncoder()): GPURenderPassEncoder {
    const timestampWrites = this.passTimer?.(descriptor.label || 'render');
    return encoder.beginRenderPass(timestampWrites ? { ...descriptor, timestampWrites } : descriptor);
  }

  /** Every compute pass of the game begins here, so that `passTimer` sees them all. */
  beginComputePass(descriptor: GPUComputePassDescriptor, encoder = this.getEncoder()): GPUComputePassEncoder {
    const timestampWrites = this.passTimer?.(descriptor.label || 'compute');
    return encoder.beginComputePass(timestampWrites ? { ...descriptor, timestampWrites } : descriptor);
  }

  computePass(label: string, fn: (pass: GPUComputePassEncoder) => void, timestampWrites?: PassTimestamps) {
    const pass = this.beginComputePass({ label, timestampWrites });
    try {
      fn(pass);
    } finally {
      // A pass left open would void the whole frame.
      pass.end();
    }
  }

  /** One layout object for equal groups: only then can pipelines be told to be the same. */
  pipelineLayout(groups: GPUBindGroupLayout[]): GPUPipelineLayout {
    return this._requireCompiler().layout(groups);
  }

  renderPipeline(descriptor: GPURenderPipelineDescriptor): RenderPipelineHandle {
    return this._requireCompiler().render(descriptor);
  }

  computePipeline(descriptor: GPUComputePipelineDescriptor): ComputePipelineHandle {
    return this._requireCompiler().compute(descriptor);
  }

  /** The pipeline, compiled now when it is still missing. Null: it failed, skip the draw or dispatch. */
  ready<H extends PipelineHandle>(handle: H): H['pipeline'] {
    return this._requireCompiler().ready(handle);
  }

  /** For tools that need every pipeline, however long it takes to compile. */
  waitPatiently() {
    this._requireCompiler().patience = 30 * 60_000;
  }

  async pipelinesReady(): Promise<void> {
    await this._requireCompiler().allReady();
  }

  private _requireCompiler(): PipelineCompiler {
    return this._compiler ?? notStarted();
  }

  private _configureCanvas(canvas: HTMLCanvasElement, device: GPUDevice) {
    const context = canvas.getContext('webgpu');
    if (!context) throw new Error('GPU: the canvas has no WebGPU context');
    this.canvas = canvas;
    this.context = context;
    this.format = navigator.gpu.getPreferredCanvasFormat();
    context.configure({
      device,
      format: this.format,
      alphaMode: 'opaque',
      usage: GPUTextureUsage.RENDER_ATTACHMENT | GPUTextureUsage.COPY_DST,
    });
  }
}

function notStarted(): never {
  throw new Error('GPU: used before init');
}

/** One component's fault must not cost the others their frame or their readback. */
function runHook(hook: () => void) {
  try {
    hook();
  } catch (error) {
    console.error('GPU: submit hook failed:', error);
  }
}

/** The one WebGPU device of the game. */
export const GPU = new GpuDevice();

/** The sample type a binding declares on this device: some can filter 32-bit floats. */
export function sampleTypeOf(format: GPUTextureFormat): GPUTextureSampleType {
  const { sample } = formatInfo(format);
  return sample === 'unfilterable-float' && GPU.hasFloat32Filterable ? 'float' : sample;
}
