import { GPU } from './GPU.ts';
import type { GpuData } from './GpuTexture.ts';

/** Bytes that one element takes in a WGSL storage array. */
const STRIDES: Readonly<Record<string, number>> = {
  f32: 4,
  u32: 4,
  i32: 4,
  'atomic<u32>': 4,
  'atomic<i32>': 4,
  vec2f: 8,
  vec2u: 8,
  vec3f: 16,
  vec4f: 16,
  vec4u: 16,
  vec4i: 16,
  mat4x4f: 64,
};

const USAGE_FLAGS = {
  vertex: 'VERTEX',
  index: 'INDEX',
  indirect: 'INDIRECT',
  uniform: 'UNIFORM',
} as const;

export type BufferUsage = keyof typeof USAGE_FLAGS;

export interface StorageBufferOptions {
  label?: string;
  /** Number of elements. */
  count: number;
  /** WGSL type of an element. */
  type?: string;
  /** Bytes of an element; needed for structs. */
  stride?: number;
  /** Contents from the start of the buffer, written when it is created. */
  data?: GpuData;
  /** Usages beyond storage and copies. */
  usage?: readonly BufferUsage[];
}

let bufferCount = 0;

/** An array that shaders read or write, created at its first use. */
export class StorageBuffer {
  readonly isStorageBuffer = true;
  readonly id = bufferCount++;
  readonly label: string;
  readonly count: number;
  readonly type: string;
  readonly stride: number;
  readonly byteLength: number;
  readonly extraUsage: readonly BufferUsage[];
  gpu: GPUBuffer | null = null;
  /** Rises whenever the GPU's buffer is created, so that bind groups notice. */
  version = 0;
  pendingData: GpuData | null;

  constructor(options: StorageBufferOptions) {
    this.label = options.label ?? `buffer${this.id}`;
    this.count = options.count;
    this.type = options.type ?? 'vec4f';
    const stride = options.stride ?? STRIDES[this.type];
    if (!stride) throw new Error(`StorageBuffer ${this.label}: pass a stride for ${this.type}`);
    this.stride = stride;
    this.byteLength = Math.max(16, this.count * stride);
    this.extraUsage = options.usage ?? [];
    this.pendingData = options.data ?? null;
  }

  getGPU(): GPUBuffer {
    return this.gpu ?? this._create();
  }

  /** Takes effect before the frame's commands run: every pass of the frame sees the last write. */
  write(data: GpuData, byteOffset = 0) {
    GPU.requireDevice().queue.writeBuffer(this.getGPU(), byteOffset, data);
  }

  destroy() {
    this.gpu?.destroy();
    this.gpu = null;
  }

  private _create(): GPUBuffer {
    let usage = GPUBufferUsage.STORAGE | GPUBufferUsage.COPY_DST | GPUBufferUsage.COPY_SRC;
    for (const word of this.extraUsage) usage |= GPUBufferUsage[USAGE_FLAGS[word]];
    const buffer = GPU.requireDevice().createBuffer({
      label: this.label,
      size: Math.ceil(this.byteLength / 4) * 4,
      usage,
    });
    this.gpu = buffer;
    this.version++;
    const data = this.pendingData;
    this.pendingData = null;
    if (data) this.write(data);
    return buffer;
  }
}
