import type { GltfAccessor, GltfDocument } from '../render/gltfDocument.ts';

type Values = Int8Array | Uint8Array | Int16Array | Uint16Array | Uint32Array | Float32Array;

const COMPONENT_TYPES = new Map<unknown, number>([
  [Int8Array, 5120],
  [Uint8Array, 5121],
  [Int16Array, 5122],
  [Uint16Array, 5123],
  [Uint32Array, 5125],
  [Float32Array, 5126],
]);
const ITEM_SIZES: Record<string, number> = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4, MAT4: 16 };

const CHUNK_JSON = 0x4e4f534a;
const CHUNK_BINARY = 0x004e4942;

/** Writes small GLB files for tests: values go into the binary chunk, the rest is the given document. */
export class GlbWriter {
  readonly accessors: GltfAccessor[] = [];
  readonly bufferViews: NonNullable<GltfDocument['bufferViews']> = [];
  private _bytes: number[] = [];

  /** Stores bytes on a 4-byte boundary and returns their buffer view's index. */
  view(bytes: ArrayLike<number>, byteStride?: number): number {
    while (this._bytes.length % 4) this._bytes.push(0);
    const byteOffset = this._bytes.length;
    this._bytes.push(...Array.from(bytes));
    return this.bufferViews.push({ buffer: 0, byteOffset, byteLength: bytes.length, byteStride }) - 1;
  }

  /** Stores a packed array and returns its accessor's index. */
  accessor(values: Values, type: string, extra: Partial<GltfAccessor> = {}): number {
    const bufferView = this.view(new Uint8Array(values.buffer, values.byteOffset, values.byteLength));
    const componentType = COMPONENT_TYPES.get(values.constructor) ?? 0;
    const count = values.length / ITEM_SIZES[type];
    return this.accessors.push({ bufferView, componentType, count, type, ...extra }) - 1;
  }

  /** The file; `chunks` replaces the binary chunks. */
  file(document: GltfDocument, chunks = [this._bytes]): ArrayBuffer {
    const { accessors, bufferViews } = this;
    const json = new TextEncoder().encode(JSON.stringify({ accessors, bufferViews, ...document }));
    const parts = [chunk(CHUNK_JSON, json, 32), ...chunks.map(bytes => chunk(CHUNK_BINARY, bytes, 0))].flat();
    const header = new Uint32Array([0x46546c67, 2, 12 + parts.length]);
    return new Uint8Array([...new Uint8Array(header.buffer), ...parts]).buffer;
  }
}

function chunk(type: number, bytes: ArrayLike<number>, padding: number): number[] {
  const padded = Array.from(bytes);
  while (padded.length % 4) padded.push(padding);
  return [...new Uint8Array(new Uint32Array([padded.length, type]).buffer), ...padded];
}
