import type { BufferAttribute, BufferGeometry, TypedArray } from 'three';
import { GPU } from '../gpu/GPU.ts';
import {
  type AttributeSource,
  attributeUploadArray,
  sourceOf,
  type VertexAttribute,
} from './vertexFormat.ts';

type GpuArray = TypedArray & ArrayBufferView<ArrayBuffer>;

/** The GPU's copy of one vertex or index array, which follows its source by version. */
export class GeometryBuffer {
  private gpu: GPUBuffer | undefined;
  private size = 0;
  private version = -1;
  private array: AttributeSource['array'] | undefined;

  constructor(
    private readonly label: string,
    private readonly usage: GPUBufferUsageFlags,
    private readonly source: AttributeSource,
    private readonly uploadArray: () => TypedArray,
  ) {}

  getGPU(): GPUBuffer {
    const { gpu, source } = this;
    if (gpu && this.version === source.version && this.array === source.array) return gpu;
    return this.update();
  }

  destroy() {
    const old = this.gpu;
    // Passes recorded earlier in this frame still read it.
    if (old) GPU.onSubmit(null, () => old.destroy());
    this.gpu = undefined;
    this.size = 0;
    this.version = -1;
  }

  private update(): GPUBuffer {
    const { source } = this;
    const upload = this.uploadArray() as GpuArray;
    if (!this.gpu || this.size < upload.byteLength) {
      this.destroy();
      this.size = upload.byteLength;
      this.gpu = GPU.requireDevice().createBuffer({
        label: this.label,
        size: Math.max(16, roundUp4(upload.byteLength)),
        usage: this.usage | GPUBufferUsage.COPY_DST,
      });
    }
    this.write(this.gpu, upload);
    this.version = source.version;
    this.array = source.array;
    return this.gpu;
  }

  private write(gpu: GPUBuffer, upload: GpuArray) {
    const { source } = this;
    // Ranges tell what changed since the last version; a copy that missed one needs everything.
    const isNextVersion = this.version >= 0 && source.version === this.version + 1;
    if (!source.updateRanges.length || !isNextVersion || upload !== source.array || this.array !== upload) {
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
  private readonly vertex = new WeakMap<AttributeSource | VertexAttribute, GeometryBuffer>();
  private readonly index = new WeakMap<BufferAttribute, GeometryBuffer>();
  /** All that a geometry was ever drawn from, also attributes that it has replaced since. */
  private readonly owned = new WeakMap<BufferGeometry, Set<GeometryBuffer>>();

  /** The buffer of an attribute; a converted one has it to itself, interleaved ones share. */
  vertexBuffer(
    geometry: BufferGeometry,
    name: string,
    attribute: VertexAttribute,
    key: AttributeSource | VertexAttribute,
  ): GeometryBuffer {
    let buffer = this.vertex.get(key);
    if (!buffer) {
      buffer = new GeometryBuffer(attribute.name || name, GPUBufferUsage.VERTEX, sourceOf(attribute), () =>
        attributeUploadArray(attribute),
      );
      this.vertex.set(key, buffer);
    }
    this.ownedBy(geometry).add(buffer);
    return buffer;
  }

  indexBuffer(geometry: BufferGeometry, index: BufferAttribute): GeometryBuffer {
    let buffer = this.index.get(index);
    if (!buffer) {
      buffer = new GeometryBuffer('index', GPUBufferUsage.INDEX, index, () => indexArray(index));
      this.index.set(index, buffer);
      this.ownedBy(geometry).add(buffer);
    }
    return buffer;
  }

  /** They are freed whenever the geometry is disposed; drawing it again makes them anew. */
  private ownedBy(geometry: BufferGeometry): Set<GeometryBuffer> {
    let owned = this.owned.get(geometry);
    if (!owned) {
      const buffers = new Set<GeometryBuffer>();
      geometry.addEventListener('dispose', () => {
        for (const buffer of buffers) buffer.destroy();
      });
      this.owned.set(geometry, buffers);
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
