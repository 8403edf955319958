/*
 * Turns the numbered accessors of a GLB file into typed arrays. `readAccessor` checks an accessor
 * and has its values copied out of the binary chunk, through the window that `readBufferView`
 * opens on it. `accessorFloats` is a separate later step for callers that need floats. Indices
 * that lead nowhere and features that are not supported throw an error.
 */
import type { GltfAccessor, GltfDocument } from './gltfDocument.ts';

export type ComponentArray = Int8Array | Uint8Array | Int16Array | Uint16Array | Uint32Array | Float32Array;

export interface AccessorRecord {
  array: ComponentArray;
  /**
   * Components per element: `array` holds the accessor's count times this many numbers.
   */
  itemSize: number;
  normalized: boolean;
  /**
   * Kept so that `accessorFloats` can still find the divisor for `array`.
   */
  componentType: number;
}

/** The document of a GLB file with its binary chunk. */
export interface GlbSource {
  json: GltfDocument;
  binary: Uint8Array<ArrayBuffer> | undefined;
}

/**
 * Also the list of what is supported: MAT2 and MAT3 are absent, so `readAccessor` refuses them.
 */
const ITEM_SIZES: Record<string, number> = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4, MAT4: 16 };

/** `divisor` maps the normalised integer types to 0..1 or −1..1. */
const COMPONENTS = {
  5120: { Type: Int8Array, read: 'getInt8', divisor: 127 },
  5121: { Type: Uint8Array, read: 'getUint8', divisor: 255 },
  5122: { Type: Int16Array, read: 'getInt16', divisor: 32767 },
  5123: { Type: Uint16Array, read: 'getUint16', divisor: 65535 },
  5125: { Type: Uint32Array, read: 'getUint32', divisor: 1 },
  5126: { Type: Float32Array, read: 'getFloat32', divisor: 1 },
} as const;

function componentOf(type: number) {
  const component = COMPONENTS[type as keyof typeof COMPONENTS];
  if (!component) throw new Error(`GLB: unknown component type ${type}`);
  return component;
}

/** The bytes of a buffer view, as a view into the file. */
export function readBufferView({ json, binary }: GlbSource, index: number): Uint8Array<ArrayBuffer> {
  const view = json.bufferViews?.[index];
  if (!view) throw new Error(`GLB: no buffer view ${index}`);
  if (view.buffer !== 0 || !binary) throw new Error('GLB: external buffers are not supported');
  const start = view.byteOffset ?? 0;
  return binary.subarray(start, start + view.byteLength);
}

export function readAccessor(source: GlbSource, index: number): AccessorRecord {
  const accessor = source.json.accessors?.[index];
  if (!accessor) throw new Error(`GLB: no accessor ${index}`);
  if (accessor.sparse) throw new Error('GLB: sparse accessors are not supported');
  const itemSize = ITEM_SIZES[accessor.type];
  if (!itemSize) throw new Error(`GLB: unsupported accessor type ${accessor.type}`);
  return {
    array: readComponents(source, accessor, itemSize),
    itemSize,
    normalized: accessor.normalized ?? false,
    componentType: accessor.componentType,
  };
}

function readComponents(source: GlbSource, accessor: GltfAccessor, itemSize: number): ComponentArray {
  const { Type, read } = componentOf(accessor.componentType);
  const array = new Type(accessor.count * itemSize);
  // glTF defines an accessor without a buffer view as all zeros, which a new typed array already
  // is.
  if (accessor.bufferView === undefined) return array;

  const view = readBufferView(source, accessor.bufferView);
  const size = Type.BYTES_PER_ELEMENT;
  // Counted from the start of the whole file, not of the binary chunk, because the readers below
  // work on `view.buffer`.
  const start = view.byteOffset + (accessor.byteOffset ?? 0);
  const stride = source.json.bufferViews?.[accessor.bufferView].byteStride ?? itemSize * size;
  // A typed array can only start at a multiple of its element size, and it reads without gaps.
  // Interleaved or unaligned data takes the slower loop below.
  if (stride === itemSize * size && start % size === 0) {
    array.set(new Type(view.buffer, start, array.length));
    return array;
  }
  const bytes = new DataView(view.buffer);
  for (let i = 0; i < accessor.count; i++) {
    for (let c = 0; c < itemSize; c++) {
      // With VEC3 floats at a stride of 24, component 2 of element 1 comes from `start` + 32 and
      // goes to `array[5]`. GLB data is little-endian, hence `true`.
      array[i * itemSize + c] = bytes[read](start + i * stride + c * size, true);
    }
  }
  return array;
}

/** An accessor's values as floats; normalised integers are scaled to their unit range. */
export function accessorFloats({ array, componentType, normalized }: AccessorRecord): Float32Array {
  // Floats come back as the same array, not a copy, so writing to the result changes the record
  // too.
  if (array instanceof Float32Array) return array;
  if (!normalized) return Float32Array.from(array);
  const { divisor } = componentOf(componentType);
  // The lowest signed value lies just below −1.
  return Float32Array.from(array, value => Math.max(-1, value / divisor));
}
