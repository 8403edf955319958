import { GPU } from './GPU.ts';
import type { StorageBuffer } from './StorageBuffer.ts';

interface Slot {
  buffer: GPUBuffer | null;
  busy: boolean;
  /** The frame whose data the slot carries. */
  frame: number;
}

export interface BufferReadbackOptions {
  byteLength: number;
  /** How many results may be on their way at once. */
  ring?: number;
  label?: string;
}

/** Brings a GPU result to the CPU some frames later, without ever making a frame wait. */
export class BufferReadback {
  readonly byteLength: number;
  readonly label: string;
  readonly ring: readonly Slot[];
  /** The newest result; results that arrive out of order are dropped. */
  latest: ArrayBuffer | null = null;
  /** The frame of `latest`. */
  frame = -1;
  onData: ((data: ArrayBuffer, frame: number) => void) | null = null;

  constructor({ byteLength, ring = 3, label = 'readback' }: BufferReadbackOptions) {
    this.byteLength = Math.ceil(byteLength / 4) * 4;
    this.label = label;
    this.ring = Array.from({ length: ring }, () => ({ buffer: null, busy: false, frame: 0 }));
  }

  /** False when every slot is on its way: try again in a later frame. */
  request(source: StorageBuffer | GPUBuffer, sourceOffset = 0): boolean {
    const slot = this.ring.find(candidate => !candidate.busy);
    if (!slot) return false;
    const buffer = (slot.buffer ??= GPU.requireDevice().createBuffer({
      label: this.label,
      size: this.byteLength,
      usage: GPUBufferUsage.MAP_READ | GPUBufferUsage.COPY_DST,
    }));
    const from = 'isStorageBuffer' in source ? source.getGPU() : source;
    GPU.getEncoder().copyBufferToBuffer(from, sourceOffset, buffer, 0, this.byteLength);
    slot.busy = true;
    slot.frame = GPU.frame;
    GPU.onSubmit(null, submitted => {
      slot.busy = submitted;
      if (!submitted) return;
      buffer.mapAsync(GPUMapMode.READ).then(
        () => this._deliver(slot, buffer),
        // The device is lost, which is reported where the device is watched.
        () => {
          slot.busy = false;
        },
      );
    });
    return true;
  }

  private _deliver(slot: Slot, buffer: GPUBuffer) {
    const data = buffer.getMappedRange().slice(0);
    buffer.unmap();
    slot.busy = false;
    if (slot.frame < this.frame) return;
    this.latest = data;
    this.frame = slot.frame;
    this.onData?.(data, slot.frame);
  }
}
