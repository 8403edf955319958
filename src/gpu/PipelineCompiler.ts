interface HandleOf<Kind extends string, Pipeline, Descriptor> {
  readonly kind: Kind;
  readonly label: string;
  /** Null until it has compiled. */
  pipeline: Pipeline | null;
  /** Dropped once the pipeline stands. */
  desc: Descriptor | null;
  failed: boolean;
  /** Start-up no longer waits for it: frames do without it until it arrives. */
  late: boolean;
}

export type RenderPipelineHandle = HandleOf<'render', GPURenderPipeline, GPURenderPipelineDescriptor>;
export type ComputePipelineHandle = HandleOf<'compute', GPUComputePipeline, GPUComputePipelineDescriptor>;

/** Stands for a pipeline from the moment it is asked for, long before it has compiled. */
export type PipelineHandle = RenderPipelineHandle | ComputePipelineHandle;

/** The first lines of a GPU error name the cause; the rest repeats the whole descriptor. */
export function errorSummary(message: string): string {
  return message.split('\n').slice(0, 6).join('\n');
}

/**
 * Compiles pipelines in parallel beside the frame. Requests that differ in nothing but their label share
 * one handle, and so one compilation.
 */
export class PipelineCompiler {
  /** Milliseconds after which start-up stops waiting for a pipeline; it still arrives when it is done. */
  patience = 20_000;
  private readonly _device: GPUDevice;
  private readonly _pending = new Set<Promise<void>>();
  private readonly _renderHandles = new Map<string, RenderPipelineHandle>();
  private readonly _computeHandles = new Map<string, ComputePipelineHandle>();
  private readonly _layouts = new Map<string, GPUPipelineLayout>();
  private readonly _objectIds = new WeakMap<object, number>();
  private _objectCount = 0;

  constructor(device: GPUDevice) {
    this._device = device;
  }

  layout(groups: GPUBindGroupLayout[]): GPUPipelineLayout {
    const key = groups.map(group => this._idOf(group)).join();
    let layout = this._layouts.get(key);
    if (!layout) {
      layout = this._device.createPipelineLayout({ bindGroupLayouts: groups });
      this._layouts.set(key, layout);
    }
    return layout;
  }

  render(desc: GPURenderPipelineDescriptor): RenderPipelineHandle {
    const key = this._keyOf(desc);
    let handle = this._renderHandles.get(key);
    if (!handle) {
      handle = { kind: 'render', label: desc.label ?? '', pipeline: null, desc, failed: false, late: false };
      this._renderHandles.set(key, handle);
      this._request(handle, () => this._device.createRenderPipelineAsync(desc));
    }
    return handle;
  }

  compute(desc: GPUComputePipelineDescriptor): ComputePipelineHandle {
    const key = this._keyOf(desc);
    let handle = this._computeHandles.get(key);
    if (!handle) {
      handle = { kind: 'compute', label: desc.label ?? '', pipeline: null, desc, failed: false, late: false };
      this._computeHandles.set(key, handle);
      this._request(handle, () => this._device.createComputePipelineAsync(desc));
    }
    return handle;
  }

  /** The pipeline, compiled on the spot when it is still missing; null when it cannot be had, or only later. */
  ready<H extends PipelineHandle>(handle: H): H['pipeline'] {
    if (!handle.pipeline && !handle.failed && !handle.late) this._compileNow(handle);
    return handle.pipeline;
  }

  async allReady(): Promise<void> {
    while (this._pending.size > 0) await Promise.all(this._pending);
  }

  private _request<P>(handle: HandleOf<string, P, unknown>, create: () => Promise<P>) {
    const compile = async () => {
      // A caller that cannot wait compiles the pipeline itself before this work begins.
      await Promise.resolve();
      if (handle.pipeline) return;
      try {
        const pipeline = await create();
        handle.pipeline ??= pipeline;
        handle.desc = null;
      } catch (error) {
        // One that was compiled on the spot meanwhile is judged by its own check.
        if (!handle.pipeline) this._fail(handle, error instanceof Error ? error.message : String(error));
      }
    };
    this._track(handle, compile());
  }

  private _compileNow(handle: PipelineHandle) {
    if (!handle.desc) return;
    const device = this._device;
    device.pushErrorScope('validation');
    if (handle.kind === 'render') handle.pipeline = device.createRenderPipeline(handle.desc);
    else handle.pipeline = device.createComputePipeline(handle.desc);
    // A broken pipeline is an object too, and recording it would void the whole frame, every frame.
    const check = device.popErrorScope().then(error => {
      if (error) this._fail(handle, error.message);
      else handle.desc = null;
    });
    this._track(handle, check);
  }

  private _fail(handle: HandleOf<string, unknown, unknown>, message: string) {
    handle.pipeline = null;
    if (handle.failed) return;
    handle.failed = true;
    console.error(`WebGPU: pipeline "${handle.label}" failed: ${errorSummary(message)}`);
  }

  private _track(handle: HandleOf<string, unknown, unknown>, work: Promise<void>) {
    const { patience } = this;
    const awaited = new Promise<void>(resolve => {
      const timer = setTimeout(() => {
        if (!handle.pipeline) {
          handle.late = true;
          console.warn(
            `WebGPU: pipeline "${handle.label}" did not compile within ${patience / 1000} s; continuing without it`,
          );
        }
        resolve();
      }, patience);
      work.finally(() => {
        clearTimeout(timer);
        resolve();
      });
    }).then(() => {
      this._pending.delete(awaited);
    });
    this._pending.add(awaited);
  }

  /** Text that is equal for descriptors of the same pipeline: shaders and layouts count by identity. */
  private _keyOf(desc: GPURenderPipelineDescriptor | GPUComputePipelineDescriptor): string {
    return JSON.stringify({ ...desc, label: undefined }, (name, value: unknown) =>
      (name === 'module' || name === 'layout') && typeof value === 'object' && value !== null
        ? this._idOf(value)
        : value,
    );
  }

  private _idOf(object: object): number {
    let id = this._objectIds.get(object);
    if (id === undefined) {
      id = this._objectCount++;
      this._objectIds.set(object, id);
    }
    return id;
  }
}
