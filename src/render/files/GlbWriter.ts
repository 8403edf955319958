import type { GltfAccessor, GltfDocument } from './gltfDocument.ts';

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

interface Bounds {
  min?: number[];
  max?: number[];
}

/** Writes GLB files: values go into the binary chunk, the rest is the given document. */
export class GlbWriter {
  readonly accessors: GltfAccessor[] = [];
  readonly bufferViews: NonNullable<GltfDocument['bufferViews']> = [];
  private readonly _pieces: ArrayLike<number>[] = [];
  private _length = 0;

  /** Stores bytes on a 4-byte boundary and returns their buffer view's index. */
  view(bytes: ArrayLike<number>, byteStride?: number): number {
    const byteOffset = this._length;
    this._pieces.push(bytes, new Uint8Array(-bytes.length & 3));
    this._length += (bytes.length + 3) & ~3;
    return this.bufferViews.push({ buffer: 0, byteOffset, byteLength: bytes.length, byteStride }) - 1;
  }

  /** Stores a packed array and returns its accessor's index. */
  accessor(values: Values, type: string, extra: Partial<GltfAccessor> & Bounds = {}): number {
    const bufferView = this.view(new Uint8Array(values.buffer, values.byteOffset, values.byteLength));
    const componentType = COMPONENT_TYPES.get(values.constructor) ?? 0;
    const count = values.length / ITEM_SIZES[type];
    return this.accessors.push({ bufferView, componentType, count, type, ...extra }) - 1;
  }

  /** The file; `chunks` replaces the binary chunks. */
  file(document: GltfDocument, chunks: ArrayLike<number>[] = [joined(this._pieces)]): ArrayBuffer {
    const { accessors, bufferViews, _length: byteLength } = this;
    const asset = { version: '2.0' };
    const whole = { asset, buffers: [{ byteLength }], accessors, bufferViews, ...document };
    const json = new TextEncoder().encode(JSON.stringify(whole));
    const body = joined([chunk(CHUNK_JSON, json, 32), ...chunks.map(bytes => chunk(CHUNK_BINARY, bytes, 0))]);
    const header = new Uint32Array([0x46546c67, 2, 12 + body.length]);
    return joined([new Uint8Array(header.buffer), body]).buffer;
  }
}

function chunk(type: number, bytes: ArrayLike<number>, padding: number): Uint8Array {
  const end = new Uint8Array(-bytes.length & 3).fill(padding);
  const head = new Uint32Array([bytes.length + end.length, type]);
  return joined([new Uint8Array(head.buffer), bytes, end]);
}

function joined(pieces: readonly ArrayLike<number>[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(pieces.reduce((length, piece) => length + piece.length, 0));
  let at = 0;
  for (const piece of pieces) {
    whole.set(piece, at);
    at += piece.length;
  }
  return whole;
}
