import { BufferReadback } from '../../gpu/BufferReadback.ts';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { preprocess } from '../../gpu/preprocess.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { WaterSurface } from '../water/WaterSurface.ts';
import waterHeightCode from '../water/waterHeight.wgsl?raw';
import waterQueriesCode from './waterQueries.wgsl?raw';

const SLOTS = 64;
/** Seconds after which an unanswered request counts as lost. */
const LOST_AFTER = 1;

/** The water at a point of the map. */
export interface WaterSample {
  /** World height of the surface in metres. */
  height: number;
  /** Horizontal part of the surface's unit normal. */
  nx: number;
  nz: number;
  /** World height of the sea floor. */
  floor: number;
}

/** WGSL text that carries the module defining it. */
export interface ShaderExpression {
  readonly code: string;
  readonly module: ShaderModule;
}

export interface CameraState extends ShaderExpression {
  readonly x: ShaderExpression;
  readonly y: ShaderExpression;
  readonly z: ShaderExpression;
  readonly w: ShaderExpression;
}

interface Block {
  readonly start: number;
  readonly n: number;
}

/** A read-back on its way, with what it was asked. */
interface Request {
  frame: number;
  time: number;
  readonly inputs: Float32Array;
}

/**
 * Answers how high the water stands at up to 64 points. The GPU answers for this frame; the CPU reads the
 * answers a frame or more later. Slot 0 is the camera's.
 */
export class WaterQuery {
  /** Newest answers, four numbers a slot: height, normal x and z, floor. A broken answer leaves the last one. */
  readonly cpu = new Float32Array(SLOTS * 4);
  cpuValid = false;
  /** Number of answers received. */
  version = 0;
  /** Shared time in seconds, and the points, for which the newest answer holds. */
  resultTime = 0;
  readonly resultInputs = new Float32Array(SLOTS * 4);
  /** Usual age of an answer in seconds. */
  latency = 0.05;

  /** The WGSL module `waterQuery`: this frame's answers. */
  readonly resultsModule: ShaderModule;

  private readonly _inputs = new Float32Array(SLOTS * 4);
  private readonly _inputBuffer = new StorageBuffer({ label: 'waterQueryInputs', count: SLOTS });
  private readonly _resultBuffer = new StorageBuffer({ label: 'waterQueryResults', count: SLOTS });
  private readonly _readback = new BufferReadback({ byteLength: SLOTS * 16, label: 'waterQuery' });
  /** As many as the read-back has buffers; the newest is the one waited for. */
  private readonly _requests: readonly Request[];
  private _waitingFor: Request | undefined;
  private readonly _blocks = new Map<string, Block>();
  private _nextSlot = 1;
  private _heightModule: ShaderModule | undefined;
  private _module: ShaderModule | undefined;
  private _kernel: ComputeKernel | undefined;

  constructor(private readonly _surface: WaterSurface) {
    this.resultsModule = new ShaderModule({
      name: 'waterQuery',
      bindings: { waterQueryResults: { storage: this._resultBuffer } },
      code: `fn waterQueryResult(slot: u32) -> vec4f { return waterQueryResults[slot]; }
fn waterQueryHeightAt(slot: u32) -> f32 { return waterQueryResults[slot].x; }
fn waterQueryCameraState() -> vec4f { return waterQueryResults[0]; }`,
    });
    this._requests = this._readback.ring.map(() => ({
      frame: -1,
      time: 0,
      inputs: new Float32Array(SLOTS * 4),
    }));
    this._readback.onData = (data, frame) => this._receive(data, frame);
  }

  /** First slot of the block of this name; the block is made at the first call and never released. */
  allocate(name: string, n: number): number {
    const known = this._blocks.get(name);
    if (known) return known.start;
    if (this._nextSlot + n > SLOTS) throw new Error('WaterQuery: out of slots');
    const start = this._nextSlot;
    this._blocks.set(name, { start, n });
    this._nextSlot += n;
    return start;
  }

  setCamera(x: number, z: number) {
    this.setPoint(0, x, z);
  }

  /** A slot keeps its point until it is written again. */
  setPoint(slot: number, x: number, z: number) {
    this._inputs[slot * 4] = x;
    this._inputs[slot * 4 + 1] = z;
  }

  /** The newest answer of a slot; meaningless until `cpuValid`. */
  get(slot: number, out: WaterSample = { height: 0, nx: 0, nz: 0, floor: 0 }): WaterSample {
    out.height = this.cpu[slot * 4];
    out.nx = this.cpu[slot * 4 + 1];
    out.nz = this.cpu[slot * 4 + 2];
    out.floor = this.cpu[slot * 4 + 3];
    return out;
  }

  /** Has the pipeline compiled, with the partners that the surface has now. */
  prepare(): ComputeKernel {
    return (this._kernel ??= this._buildKernel());
  }

  update() {
    const kernel = this.prepare();
    this._inputBuffer.write(this._inputs);
    kernel.dispatch(1);

    const now = sharedUniforms.time.value;
    if (this._waitingFor && now - this._waitingFor.time < LOST_AFTER) return;
    if (!this._readback.request(this._resultBuffer)) return;
    const request = this._requests.reduce((a, b) => (b.frame < a.frame ? b : a));
    request.frame = GPU.frame;
    request.time = now;
    request.inputs.set(this._inputs);
    this._waitingFor = request;
  }

  /** The WGSL module `waterQueryHeight`, fixed at its first read with the partners the surface then has. */
  get heightModule(): ShaderModule {
    return (this._heightModule ??= this._buildHeightModule());
  }

  /** Both modules in one. */
  get module(): ShaderModule {
    return (this._module ??= new ShaderModule({
      name: 'waterQueryAll',
      deps: [this.resultsModule, this.heightModule],
    }));
  }

  /** The camera's answer of this frame, for use in other shaders. */
  cameraState(): CameraState {
    const module = this.resultsModule;
    const code = 'waterQueryCameraState()';
    const part = (name: string) => ({ code: `${code}.${name}`, module });
    return { code, module, x: part('x'), y: part('y'), z: part('z'), w: part('w') };
  }

  private _receive(data: ArrayBuffer, frame: number) {
    const request = this._requests.find(candidate => candidate.frame === frame);
    if (!request) return;
    if (request === this._waitingFor) this._waitingFor = undefined;
    const answers = new Float32Array(data);
    for (let i = 0; i < answers.length; i += 4) {
      // Not a number spreads through the sum.
      if (!Number.isFinite(answers[i] + answers[i + 1] + answers[i + 2] + answers[i + 3])) continue;
      for (let k = i; k < i + 4; k++) this.cpu[k] = answers[k];
    }
    this.cpuValid = true;
    const age = Math.min(sharedUniforms.time.value - request.time, 0.25);
    this.latency += (age - this.latency) * 0.2;
    this.resultTime = request.time;
    this.resultInputs.set(request.inputs);
    this.version++;
  }

  private _buildKernel(): ComputeKernel {
    return new ComputeKernel({
      label: 'Water Queries',
      modules: [this.heightModule],
      bindings: {
        queryInputs: { storage: this._inputBuffer },
        queryResults: { storage: this._resultBuffer, access: 'read_write' },
      },
      code: `const SLOTS = ${SLOTS}u;\n${waterQueriesCode}`,
      defines: { TERRAIN: !!this._surface.terrain },
      workgroupSize: [SLOTS],
    });
  }

  private _buildHeightModule(): ShaderModule {
    const { fft, params, attenuationModule, terrain, shore } = this._surface;
    const surf = terrain && shore;
    return new ShaderModule({
      name: 'waterQueryHeight',
      deps: [commonModule, fft.module, attenuationModule, terrain?.module, surf?.module],
      uniforms: params,
      uniformName: 'waterSurface',
      code: preprocess(waterHeightCode, { TERRAIN: !!terrain, SHORE: !!surf }),
    });
  }
}
