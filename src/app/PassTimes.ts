import { GPU, type PassTimestamps } from '../gpu/GPU.ts';
import { chargePasses, readTimestamps } from './GpuProfiler.ts';

const MAX_PASSES = 512;
const BYTES_PER_PASS = 16;
const READ_SLOTS = 6;

/** The GPU's time for one frame, in milliseconds. */
export interface FrameTimes {
  /** From the first pass's begin to the last one's end. */
  gpu: number;
  /** By label; passes that share one are added up. */
  passes: Map<string, number>;
}

/** Times every pass of the game while `capturing`. */
export class PassTimes {
  capturing = false;
  frames: FrameTimes[] = [];

  private _labels: string[] = [];
  private readonly _queries: GPUQuerySet;
  private readonly _resolved: GPUBuffer;
  private readonly _ring: { buffer: GPUBuffer; busy: boolean }[];

  constructor() {
    const device = GPU.requireDevice();
    const size = MAX_PASSES * BYTES_PER_PASS;
    this._queries = device.createQuerySet({ type: 'timestamp', count: MAX_PASSES * 2 });
    this._resolved = device.createBuffer({
      label: 'bench resolve',
      size,
      usage: GPUBufferUsage.QUERY_RESOLVE | GPUBufferUsage.COPY_SRC,
    });
    const usage = GPUBufferUsage.MAP_READ | GPUBufferUsage.COPY_DST;
    this._ring = Array.from({ length: READ_SLOTS }, () => ({
      buffer: device.createBuffer({ label: 'bench read', size, usage }),
      busy: false,
    }));
    GPU.passTimer = label => this._time(label);
  }

  /** True while results of measured frames are on their way. */
  get busy(): boolean {
    return this._ring.some(({ busy }) => busy);
  }

  /** To be called before each frame: its passes are read when it is submitted. */
  watchFrame() {
    if (!this.capturing) return;
    let read = () => {};
    GPU.onSubmit(
      encoder => {
        read = this._resolve(encoder) ?? read;
      },
      () => read(),
    );
  }

  private _time(label: string): PassTimestamps | undefined {
    if (!this.capturing || this._labels.length >= MAX_PASSES) return undefined;
    const index = this._labels.push(label) - 1;
    return {
      querySet: this._queries,
      beginningOfPassWriteIndex: index * 2,
      endOfPassWriteIndex: index * 2 + 1,
    };
  }

  /** Returns what reads the times once the frame is on its way; nothing when all slots are busy. */
  private _resolve(encoder: GPUCommandEncoder): (() => void) | undefined {
    const labels = this._labels;
    this._labels = [];
    const slot = this._ring.find(({ busy }) => !busy);
    if (!labels.length || !slot) return undefined;
    slot.busy = true;
    encoder.resolveQuerySet(this._queries, 0, labels.length * 2, this._resolved, 0);
    encoder.copyBufferToBuffer(this._resolved, 0, slot.buffer, 0, labels.length * BYTES_PER_PASS);
    return () => {
      this._read(slot.buffer, labels).finally(() => {
        slot.busy = false;
      });
    };
  }

  private async _read(buffer: GPUBuffer, labels: readonly string[]) {
    const spans = await readTimestamps(buffer, labels.length);
    if (!spans.length) return;
    const begin = Math.min(...spans.map(span => span.begin));
    const end = Math.max(...spans.map(span => span.end));
    const passes = new Map<string, number>();
    for (const [index, ms] of chargePasses(spans)) {
      const label = labels[index];
      passes.set(label, (passes.get(label) ?? 0) + ms);
    }
    this.frames.push({ gpu: end - begin, passes });
  }
}
