/*
 * Decides how a three.js attribute is stored on the GPU and which type the shader reads it as. The
 * array's type, item size and normalised flag choose between keeping the data and converting it to
 * floats. The upload function asks the same decision, so the bytes sent agree with the format and
 * strides built from it.
 */
import type { BufferAttribute, InterleavedBuffer, InterleavedBufferAttribute, TypedArray } from 'three';

export type VertexAttribute = BufferAttribute | InterleavedBufferAttribute;
/** What a vertex buffer is made from; interleaved attributes share theirs. */
export type AttributeSource = BufferAttribute | InterleavedBuffer;

export interface AttributeFormat {
  format: GPUVertexFormat;
  wgsl: string;
  bytesPerComponent: number;
  itemSize: number;
  /** WebGPU has no such format: the attribute is uploaded as 32-bit floats. */
  converted: boolean;
}

const WORDS = new Map<unknown, [format: string, suffix: string]>([
  [Float32Array, ['float32', 'f']],
  [Uint32Array, ['uint32', 'u']],
  [Int32Array, ['sint32', 'i']],
]);

/**
 * The last entry is the largest value of the type, which normalising maps to 1.
 */
const SMALL = new Map<unknown, [integer: string, normalized: string, suffix: string, one: number]>([
  [Uint8Array, ['uint8', 'unorm8', 'u', 255]],
  [Int8Array, ['sint8', 'snorm8', 'i', 127]],
  [Uint16Array, ['uint16', 'unorm16', 'u', 65535]],
  [Int16Array, ['sint16', 'snorm16', 'i', 32767]],
]);

export function isInterleaved(attribute: VertexAttribute): attribute is InterleavedBufferAttribute {
  return 'isInterleavedBufferAttribute' in attribute;
}

export function sourceOf(attribute: VertexAttribute): AttributeSource {
  return isInterleaved(attribute) ? attribute.data : attribute;
}

/** The vertex format of an attribute, by its array type, item size and normalised flag. */
export function vertexFormatOf(attribute: VertexAttribute): AttributeFormat {
  const { itemSize, normalized } = attribute;
  const array = sourceOf(attribute).array;
  const word = WORDS.get(array.constructor);
  const small = SMALL.get(array.constructor);
  // Small types keep their form just in twos or fours and when not interleaved. The rest, and
  // array types found in neither table, become floats.
  const isConverted = !word && !(small && (itemSize === 2 || itemSize === 4) && !isInterleaved(attribute));
  let [format, suffix] = word ?? ['float32', 'f'];
  if (small && !isConverted) {
    format = small[normalized ? 1 : 0];
    // Normalised integers reach the shader as floats: four normalised bytes are `unorm8x4` and
    // read as `vec4f`.
    suffix = normalized ? 'f' : small[2];
  }
  return {
    format: (itemSize === 1 ? format : `${format}x${itemSize}`) as GPUVertexFormat,
    wgsl: itemSize === 1 ? `${suffix}32` : `vec${itemSize}${suffix}`,
    bytesPerComponent: isConverted ? 4 : array.BYTES_PER_ELEMENT,
    itemSize,
    converted: isConverted,
  };
}

/** The array that reaches the GPU: the attribute's own, or a float copy of it. */
export function attributeUploadArray(attribute: VertexAttribute): TypedArray {
  const { array } = sourceOf(attribute);
  if (!vertexFormatOf(attribute).converted) return array;
  const { count, itemSize, normalized } = attribute;
  // Without normalising the divisor is 1, so a byte of 200 stays 200.
  const one = (normalized && SMALL.get(array.constructor)?.[3]) || 1;
  const [stride, offset] = isInterleaved(attribute)
    ? [attribute.data.stride, attribute.offset]
    : [itemSize, 0];
  const floats = new Float32Array(count * itemSize);
  for (let i = 0; i < floats.length; i++) {
    // Packs the components tightly. With item size 2, stride 3 and offset 1, float 3 is read from
    // 1 * 3 + 1 + 1 = 5.
    floats[i] = array[Math.floor(i / itemSize) * stride + offset + (i % itemSize)] / one;
  }
  return floats;
}
