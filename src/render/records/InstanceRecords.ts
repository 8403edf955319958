import { StorageBuffer } from '../../gpu/StorageBuffer.ts';

/**
 * What moves and is drawn many times over: each instance writes one record a frame, with its pose of this
 * frame and of the last, so that the vertex stage can tell the picture how far it moved.
 */
export class InstanceRecords {
  readonly name: string;
  readonly max: number;
  /** vec4f slots of a record. */
  readonly stride: number;
  readonly data: Float32Array<ArrayBuffer>;
  readonly buffer: StorageBuffer;
  /** Records of this frame. */
  count = 0;

  /** The buffer is bound under `name`. */
  constructor(name: string, max: number, stride: number) {
    this.name = name;
    this.max = max;
    this.stride = stride;
    this.data = new Float32Array(4 * max * stride);
    this.buffer = new StorageBuffer({ label: name, count: max * stride });
  }

  /** WGSL for a vertex snippet: slot `i` of the drawn instance's record. */
  field(i: number): string {
    return `${this.name}[v.instance * ${this.stride}u + ${i}u]`;
  }

  begin() {
    this.count = 0;
  }

  /** Where in `data` the next record starts, or -1 when none is left. */
  push(): number {
    if (this.count >= this.max) return -1;
    return 4 * this.stride * this.count++;
  }

  /** Sends this frame's records to the GPU. */
  commit() {
    this.buffer.write(this.data.subarray(0, 4 * this.stride * Math.max(1, this.count)));
  }
}
