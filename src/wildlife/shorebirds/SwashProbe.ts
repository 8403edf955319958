import { BufferReadback } from '../../gpu/BufferReadback.ts';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { ShoreWaves } from '../../shore/waves/ShoreWaves.ts';
import code from './swashProbe.wgsl?raw';

/** Seconds after which an answer that hasn't come counts as lost. */
const LOST_AFTER = 1;
/** Speed at which a new wave starts up the beach (m/s), and its reach then (m). */
const UPRUSH = 3.2;
const WATERLINE = 0.35;

/** The waves' edge on the sand, as seen from a point; distances are metres up the nominal beach slope. */
export interface SwashSample {
  /** How far the water reaches now. */
  runup: number;
  /** Where the point lies. */
  inland: number;
  /** Of the edge in m/s, positive up the beach. */
  speed: number;
  /** Phase of the wave, from 0 as it arrives to 1. */
  tau: number;
  /** Seconds until the next one arrives. */
  next: number;
  /** The point that was asked for, and how long ago (s). */
  x: number;
  z: number;
  age: number;
}

export function createSwashSample(): SwashSample {
  return { runup: 0, inland: 0, speed: 0, tau: 0, next: 0, x: 0, z: 0, age: 0 };
}

export interface SwashProbeOptions {
  shore: Pick<ShoreWaves, 'module' | 'period'>;
  terrainGPU: { readonly module: ShaderModule };
  /** The most points. */
  count?: number;
  /** Frames between two questions. */
  interval?: number;
}

/**
 * Tells the CPU where the waves that one sees end on the sand. The GPU answers a few times a second; in between
 * each wave is carried on as it ran.
 */
export class SwashProbe {
  readonly shore: SwashProbeOptions['shore'];
  readonly n: number;
  readonly interval: number;
  /** x, z, 0 and whether the point is in use. */
  readonly inputs: Float32Array<ArrayBuffer>;
  readonly inputBuffer: StorageBuffer;
  readonly results: StorageBuffer;
  readonly readback: BufferReadback;
  readonly kernel: ComputeKernel;
  /** Newest answers: run-up, place of the point, speed and phase. */
  readonly cpu: Float32Array;
  /** What they answer. */
  readonly issued: Float32Array;
  valid = false;
  /** Shared time for which they hold. */
  resultTime = 0;
  /** A point was set since the last update. */
  active = false;

  private _frames = 0;
  /** The frame whose answer is on its way, what it was asked, and when. */
  private _pendingFrame = -1;
  private _askedTime = 0;
  private readonly _asked: Float32Array;

  constructor({ shore, terrainGPU, count = 32, interval = 6 }: SwashProbeOptions) {
    this.shore = shore;
    this.n = count;
    this.interval = interval;
    this.inputs = new Float32Array(4 * count);
    this.cpu = new Float32Array(4 * count);
    this.issued = new Float32Array(4 * count);
    this._asked = new Float32Array(4 * count);
    this.inputBuffer = new StorageBuffer({ label: 'swashProbeIn', count });
    this.results = new StorageBuffer({ label: 'swashProbe', count });
    this.readback = new BufferReadback({ byteLength: 16 * count, label: 'swashProbe' });
    this.readback.onData = (data, frame) => this._receive(data, frame);
    this.kernel = new ComputeKernel({
      label: 'Swash Probe',
      modules: [terrainGPU.module, shore.module],
      bindings: {
        swashIn: { storage: this.inputBuffer },
        swashOut: { storage: this.results, access: 'read_write' },
      },
      code: `const SWASH_POINTS = ${count}u;\n${code}`,
      workgroupSize: [32],
    });
  }

  set(i: number, x: number, z: number) {
    const at = 4 * i;
    this.inputs[at] = x;
    this.inputs[at + 1] = z;
    this.inputs[at + 3] = 1;
    this.active = true;
  }

  /** Once a frame, after the points have been set. */
  update() {
    if (!this.active) return;
    this.active = false;
    const now = sharedUniforms.time.value;
    const isWaiting = this._pendingFrame >= 0 && now - this._askedTime < LOST_AFTER;
    if (isWaiting || this._frames++ % this.interval > 0) return;

    this.inputBuffer.write(this.inputs);
    this.kernel.dispatch(this.kernel.groups(this.n));
    this._pendingFrame = this.readback.request(this.results) ? GPU.frame : -1;
    this._askedTime = now;
    this._asked.set(this.inputs);
  }

  /** The water as a point sees it now, written to `out`; undefined while nothing is known there. */
  get(i: number, out: SwashSample): SwashSample | undefined {
    const { cpu, issued } = this;
    const at = 4 * i;
    if (!this.valid || issued[at + 3] <= 0.5) return undefined;
    const period = Math.max(this.shore.period.value, 1);
    const age = sharedUniforms.time.value - this.resultTime;
    const waves = cpu[at + 3] + age / period;
    out.inland = cpu[at + 1];
    out.x = issued[at];
    out.z = issued[at + 1];
    out.age = age;
    out.tau = waves % 1;
    out.next = (1 - out.tau) * period;
    if (waves < 1) {
      out.runup = cpu[at] + cpu[at + 2] * age;
      out.speed = cpu[at + 2];
      return out;
    }
    // The next wave has come in since.
    const since = (waves - 1) * period;
    out.runup = WATERLINE + UPRUSH * since * (1 - since / 6);
    out.speed = UPRUSH * Math.max(0.2, 1 - since / 3);
    return out;
  }

  private _receive(data: ArrayBuffer, frame: number) {
    if (frame !== this._pendingFrame) return;
    this._pendingFrame = -1;
    this.cpu.set(new Float32Array(data));
    this.issued.set(this._asked);
    this.resultTime = this._askedTime;
    this.valid = true;
  }
}
