import type { BufferAttribute, BufferGeometry, TypedArray } from 'three';
import { GPU } from '../../gpu/GPU.ts';
import {
  type AttributeSource,
  attributeUploadArray,
  sourceOf,
  type VertexAttribute,
} from './vertexFormat.ts';

type GpuArray = TypedArray & ArrayBufferView<ArrayBuffer>;

/** The GPU's copy of one vertex or index array, which follows its source by version. */
export class GeometryBuffer {
  private _gpu: GPUBuffer | undefined;
  private _size = 0;
  private _version = -1;
  private _array: AttributeSource['array'] | undefined;

  constructor(
    private readonly _label: string,
    private readonly _usage: GPUBufferUsageFlags,
    private readonly _source: AttributeSource,
    private readonly _uploadArray: () => TypedArray,
  ) {}

  getGPU(): GPUBuffer {
    const { _gpu: gpu, _source: source } = this;
    if (gpu && this._version === source.version && this._array === source.array) return gpu;
    return this._update();
  }

  destroy() {
    const old = this._gpu;
    // Passes recorded earlier in this frame still read it.
    if (old) GPU.onSubmit(null, () => old.destroy());
    this._gpu = undefined;
    this._size = 0;
    this._version = -1;
  }

  private _update(): GPUBuffer {
    const { _source: source } = this;
    const upload = this._uploadArray() as GpuArray;
    if (!this._gpu || this._size < upload.byteLength) {
      this.destroy();
      this._size = upload.byteLength;
      this._gpu = GPU.requireDevice().createBuffer({
        label: this._label,
        size: Math.max(16, roundUp4(upload.byteLength)),
        usage: this._usage | GPUBufferUsage.COPY_DST,
      });
    }
    this._write(this._gpu, upload);
    this._version = source.version;
    this._array = source.array;
    return this._gpu;
  }

  private _write(gpu: GPUBuffer, upload: GpuArray) {
    const { _source: source } = this;
    // Ranges tell what changed since the last version; a copy that missed one needs everything.
    const isNextVersion = this._version >= 0 && source.version === this._version + 1;
    if (!source.updateRanges.length || !isNextVersion || upload !== source.array || this._array !== upload) {
      writePadded(gpu, upload, 0, upload.byteLength);
      return;
    }
    for (const { start, count } of source.updateRanges) {
      const first = start * upload.BYTES_PER_ELEMENT;
      writePadded(gpu, upload, first - (first % 4), first + count * upload.BYTES_PER_ELEMENT);
    }
    source.clearUpdateRanges();
  }
}

/** The buffers of all geometries that one renderer draws. */
export class GeometryBuffers {
  private readonly _vertex = new WeakMap<AttributeSource | VertexAttribute, GeometryBuffer>();
  private readonly _index = new WeakMap<BufferAttribute, GeometryBuffer>();
  /** All that a geometry was ever drawn from, also attributes that it has replaced since. */
  private readonly _owned = new WeakMap<BufferGeometry, Set<GeometryBuffer>>();

  /** The buffer of an attribute; a converted one has it to itself, interleaved ones share. */
  vertexBuffer(
    geometry: BufferGeometry,
    name: string,
    attribute: VertexAttribute,
    key: AttributeSource | VertexAttribute,
  ): GeometryBuffer {
    let buffer = this._vertex.get(key);
    if (!buffer) {
      buffer = new GeometryBuffer(attribute.name || name, GPUBufferUsage.VERTEX, sourceOf(attribute), () =>
        attributeUploadArray(attribute),
      );
      this._vertex.set(key, buffer);
    }
    this._ownedBy(geometry).add(buffer);
    return buffer;
  }

  indexBuffer(geometry: BufferGeometry, index: BufferAttribute): GeometryBuffer {
    return this._index.get(index) ?? this._createIndexBuffer(geometry, index);
  }

  // Apart from its caller, which runs for every draw: a closure there would cost memory each time.
  private _createIndexBuffer(geometry: BufferGeometry, index: BufferAttribute): GeometryBuffer {
    const buffer = new GeometryBuffer('index', GPUBufferUsage.INDEX, index, () => indexArray(index));
    this._index.set(index, buffer);
    this._ownedBy(geometry).add(buffer);
    return buffer;
  }

  /** They are freed whenever the geometry is disposed; drawing it again makes them anew. */
  private _ownedBy(geometry: BufferGeometry): Set<GeometryBuffer> {
    let owned = this._owned.get(geometry);
    if (!owned) {
      const buffers = new Set<GeometryBuffer>();
      geometry.addEventListener('dispose', () => {
        for (const buffer of buffers) buffer.destroy();
      });
      this._owned.set(geometry, buffers);
      owned = buffers;
    }
    return owned;
  }
}

export function indexFormatOf(index: BufferAttribute): GPUIndexFormat {
  return index.array instanceof Uint16Array ? 'uint16' : 'uint32';
}

function indexArray({ array }: BufferAttribute): TypedArray {
  return array instanceof Uint16Array || array instanceof Uint32Array ? array : new Uint32Array(array);
}

function roundUp4(bytes: number): number {
  return Math.ceil(bytes / 4) * 4;
}

/** Buffer writes take multiples of four bytes; what the array lacks at its end is filled with zeros. */
function writePadded(gpu: GPUBuffer, array: GpuArray, first: number, end: number) {
  const { queue } = GPU.requireDevice();
  const size = roundUp4(end - first);
  if (first + size <= array.byteLength) {
    queue.writeBuffer(gpu, first, array.buffer, array.byteOffset + first, size);
    return;
  }
  const padded = new Uint8Array(size);
  padded.set(new Uint8Array(array.buffer, array.byteOffset + first, array.byteLength - first));
  queue.writeBuffer(gpu, first, padded);
}
