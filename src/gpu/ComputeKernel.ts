import type { BindingSet } from './BindingSet.ts';
import { buildShader, compileShader } from './buildShader.ts';
import { type ComputePipelineHandle, GPU, type PassTimestamps } from './GPU.ts';
import type { Defines } from './preprocess.ts';
import type { BindingSpecs, ModuleList } from './ShaderModule.ts';
import type { StorageBuffer } from './StorageBuffer.ts';

/** Along x, y and z; what is missing counts as 1. */
type Extent = readonly [number, number?, number?];

export interface ComputeKernelOptions {
  label?: string;
  modules?: ModuleList;
  bindings?: BindingSpecs;
  /** WGSL with the entry point; the words WG_X, WG_Y and WG_Z stand for the workgroup size. */
  code: string;
  workgroupSize?: Extent;
  defines?: Defines;
  entryPoint?: string;
}

export interface DispatchOptions {
  /** An open pass to record into; the kernel opens one of its own without it. */
  pass?: GPUComputePassEncoder;
  /** Takes the workgroup counts from a buffer. */
  indirect?: { buffer: StorageBuffer | GPUBuffer; offset?: number };
}

/** One compute shader with its bindings, ready to dispatch. */
export class ComputeKernel {
  readonly label: string;
  readonly workgroupSize: readonly [number, number, number];
  readonly source: string;
  readonly bindings: BindingSet;
  readonly group0: BindingSet;
  readonly handle: ComputePipelineHandle;
  /** Set by the profiler; times the passes that the kernel opens itself. */
  timestampWrites: PassTimestamps | undefined;

  constructor(options: ComputeKernelOptions) {
    const { label = 'kernel', modules, bindings, defines, entryPoint = 'main' } = options;
    const [x, y = 1, z = 1] = options.workgroupSize ?? [64];
    const code = options.code
      .replace(/\bWG_X\b/g, String(x))
      .replace(/\bWG_Y\b/g, String(y))
      .replace(/\bWG_Z\b/g, String(z));
    const shader = buildShader({ label, modules, bindings, code, defines, stage: 'compute' });
    this.label = label;
    this.workgroupSize = [x, y, z];
    this.source = shader.code;
    this.bindings = shader.bindings;
    this.group0 = shader.group0;
    this.handle = GPU.computePipeline({
      label,
      layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout]),
      compute: { module: compileShader(shader.code, label), entryPoint },
    });
  }

  /** Compiled now when it is still missing; null when it failed. */
  get pipeline(): GPUComputePipeline | null {
    return GPU.ready(this.handle);
  }

  /** The workgroups that cover a problem of this size. */
  groups(x: number, y = 1, z = 1): [number, number, number] {
    const [sizeX, sizeY, sizeZ] = this.workgroupSize;
    return [Math.ceil(x / sizeX), Math.ceil(y / sizeY), Math.ceil(z / sizeZ)];
  }

  dispatch(groups: number | Extent, { pass, indirect }: DispatchOptions = {}) {
    const [x, y = 1, z = 1] = typeof groups === 'number' ? [groups] : groups;
    if (!indirect && (x === 0 || y === 0 || z === 0)) return;
    const { pipeline } = this;
    if (!pipeline) return;
    const frameGroup = this.group0.getBindGroup();
    const ownGroup = this.bindings.getBindGroup();

    const { label, timestampWrites } = this;
    const target = pass ?? GPU.beginComputePass({ label, timestampWrites });
    target.setPipeline(pipeline);
    target.setBindGroup(0, frameGroup);
    target.setBindGroup(1, ownGroup);
    if (indirect) {
      const { buffer, offset = 0 } = indirect;
      target.dispatchWorkgroupsIndirect('isStorageBuffer' in buffer ? buffer.getGPU() : buffer, offset);
    } else {
      target.dispatchWorkgroups(x, y, z);
    }
    if (!pass) target.end();
  }
}
