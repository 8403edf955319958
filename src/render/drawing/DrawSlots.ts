import { cachedBindGroupLayout } from '../../gpu/BindingSet.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { DrawnMesh } from '../SceneMesh.ts';
import type { VertexLayout } from './VertexLayout.ts';

/** Uniform offsets are multiples of 256 bytes; the shader's `Draw` takes the first 160. */
const SLOT_BYTES = 256;
const SLOT_FLOATS = SLOT_BYTES / 4;
const DRAW_BYTES = 160;

/** Group 2 of every mesh program. */
export function drawBindGroupLayout(): GPUBindGroupLayout {
  const visibility = GPUShaderStage.VERTEX | GPUShaderStage.FRAGMENT;
  const buffer = { type: 'uniform', hasDynamicOffset: true, minBindingSize: DRAW_BYTES } as const;
  return cachedBindGroupLayout([{ binding: 0, visibility, buffer }], 'draw');
}

/** What the renderer remembers of a mesh. */
export class DrawRecord {
  /** The GPU frame in which the mesh last got a slot. */
  frame = -1;
  slot = 0;
  /** World matrix of the last frame in which the mesh was drawn. */
  readonly matrix = new Float32Array(16);
  hasHistory = false;
  /** The geometry that `layouts` belongs to, and its layouts by material. */
  geometry: unknown;
  layouts = new Map<number, VertexLayout>();
}

/** The per-object uniforms of a frame: one buffer, written once just before the submit. */
export class DrawSlots {
  capacity = 8192;
  count = 0;
  data = new Float32Array(0);
  private _buffer: GPUBuffer | undefined;
  private _bindGroup: GPUBindGroup | undefined;
  private _uploadIsQueued = false;

  get bindGroup(): GPUBindGroup {
    if (!this._bindGroup) throw new Error('MeshRenderer: no frame was begun');
    return this._bindGroup;
  }

  beginFrame() {
    if (this.count > 0.75 * this.capacity) this.capacity *= 2;
    this.count = 0;
    if (this.data.length < this.capacity * SLOT_FLOATS) this._createBuffer();
  }

  /** To be called by every pass: a frame, above all the first one, may be submitted in several parts. */
  queueUpload() {
    if (this._uploadIsQueued) return;
    this._uploadIsQueued = true;
    const upload = () => {
      if (this._buffer && this.count) {
        GPU.requireDevice().queue.writeBuffer(this._buffer, 0, this.data, 0, this.count * SLOT_FLOATS);
      }
    };
    GPU.onSubmit(upload, () => {
      this._uploadIsQueued = false;
    });
  }

  /** Byte offset of the mesh's slot, which its first draw in a frame fills. */
  offsetOf(mesh: DrawnMesh, record: DrawRecord): number {
    if (record.frame !== GPU.frame) this._fill(mesh, record);
    return record.slot * SLOT_BYTES;
  }

  private _fill(mesh: DrawnMesh, record: DrawRecord) {
    if (this.count >= this.capacity) throw new Error('MeshRenderer: draw buffer full');
    record.slot = this.count++;
    record.frame = GPU.frame;

    const { data } = this;
    const { matrix } = record;
    const { elements } = mesh.matrixWorld;
    const hasPast = record.hasHistory && !mesh.resetVelocity && !mesh.staticVelocity;
    const at = record.slot * SLOT_FLOATS;
    for (let i = 0; i < 16; i++) {
      const now = elements[i];
      data[at + i] = now;
      data[at + 16 + i] = hasPast ? matrix[i] : now;
      matrix[i] = now;
    }
    record.hasHistory = true;
    if (mesh.resetVelocity) mesh.resetVelocity = false;

    const params = mesh.drawParams;
    data[at + 32] = mesh.id;
    for (let i = 0; i < 7; i++) data[at + 33 + i] = params?.[i] ?? 0;
  }

  private _createBuffer() {
    const old = this._buffer;
    // Passes recorded earlier in this frame may still read it.
    if (old) GPU.onSubmit(null, () => old.destroy());
    const device = GPU.requireDevice();
    const buffer = device.createBuffer({
      label: 'draws',
      size: this.capacity * SLOT_BYTES,
      usage: GPUBufferUsage.UNIFORM | GPUBufferUsage.COPY_DST,
    });
    this.data = new Float32Array(this.capacity * SLOT_FLOATS);
    this._buffer = buffer;
    this._bindGroup = device.createBindGroup({
      label: 'draws',
      layout: drawBindGroupLayout(),
      entries: [{ binding: 0, resource: { buffer, size: DRAW_BYTES } }],
    });
  }
}
