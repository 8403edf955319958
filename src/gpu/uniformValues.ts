/*
 * Turns uniform type names into layout data and writes JavaScript values into 32-bit word views
 * accordingly. parseType splits a name into base type and element count; defaultValue derives a
 * starting value from that result. Values then go through writeUniformValue, or through
 * writeUniformArray, which handles flat number lists itself and hands lists of separate values on
 * one by one. Offsets are in words, whereas the type table gives size and alignment in bytes.
 */
import { Color, Matrix3, Matrix4, Quaternion, Vector2, Vector3, Vector4 } from 'three';

type WordKind = 'f32' | 'i32' | 'u32';

/** One base type: bytes, and the number of 32-bit words that a value supplies. */
interface BaseType {
  readonly size: number;
  readonly align: number;
  /**
   * Includes padding inside a matrix: mat3x3f has three columns of four words, hence 12 and not 9.
   */
  readonly words: number;
  readonly kind: WordKind;
}

export const UNIFORM_TYPES = {
  f32: { size: 4, align: 4, words: 1, kind: 'f32' },
  i32: { size: 4, align: 4, words: 1, kind: 'i32' },
  u32: { size: 4, align: 4, words: 1, kind: 'u32' },
  vec2f: { size: 8, align: 8, words: 2, kind: 'f32' },
  vec3f: { size: 12, align: 16, words: 3, kind: 'f32' },
  vec4f: { size: 16, align: 16, words: 4, kind: 'f32' },
  vec2i: { size: 8, align: 8, words: 2, kind: 'i32' },
  vec4i: { size: 16, align: 16, words: 4, kind: 'i32' },
  vec2u: { size: 8, align: 8, words: 2, kind: 'u32' },
  vec4u: { size: 16, align: 16, words: 4, kind: 'u32' },
  mat3x3f: { size: 48, align: 16, words: 12, kind: 'f32' },
  mat4x4f: { size: 64, align: 16, words: 16, kind: 'f32' },
} as const satisfies Record<string, BaseType>;

export type UniformBaseType = keyof typeof UNIFORM_TYPES;
export type UniformType =
  UniformBaseType | `${'vec3f' | 'vec4f' | 'vec4i' | 'vec4u' | 'mat3x3f' | 'mat4x4f'}[${number}]`;

type NumberList = readonly number[] | Float32Array | Float64Array | Int32Array | Uint32Array;
type MathValue = Vector2 | Vector3 | Vector4 | Quaternion | Color | Matrix3 | Matrix4;
type SingleValue = number | boolean | MathValue | NumberList | null | undefined;
export type UniformValue = SingleValue | readonly SingleValue[];

export interface ParsedType {
  readonly name: UniformBaseType;
  readonly base: BaseType;
  /** Number of array elements; undefined for a single value. */
  readonly count: number | undefined;
}

export type WordView = Float32Array | Int32Array | Uint32Array;

export function parseType(text: string): ParsedType {
  // 'vec4f[8]' gives the name 'vec4f' and the count '8'. Plain 'f32' does not match, so the name
  // falls back to the whole text and the count stays undefined.
  const [, name = text, count] = /^(\w+)\[(\d+)\]$/.exec(text) ?? [];
  if (!isBaseType(name)) throw new Error(`Unsupported uniform type ${text}`);
  const base = UNIFORM_TYPES[name];
  // Array elements in a uniform buffer must lie a multiple of 16 bytes apart, which the 4 bytes of
  // an f32 or the 8 of a vec2f would not give.
  if (count !== undefined && base.align < 16) {
    throw new Error(`uniform array ${text}: element must be 16-byte aligned (use vec4f)`);
  }
  return { name, base, count: count === undefined ? undefined : Number(count) };
}

function isBaseType(name: string): name is UniformBaseType {
  // An own-property check keeps inherited names such as 'constructor' from passing as types.
  return Object.hasOwn(UNIFORM_TYPES, name);
}

export function defaultValue({ base, count }: ParsedType): UniformValue {
  if (count !== undefined) return undefined;
  return base.words === 1 ? 0 : new Array<number>(base.words).fill(0);
}

/** Writes one value at a word offset, through the view that fits the type's components. */
export function writeUniformValue(view: WordView, word: number, type: UniformBaseType, value: UniformValue) {
  if (typeof value === 'number' || typeof value === 'boolean') {
    view[word] = Number(value);
  } else if (value === undefined || value === null) {
    // The words keep what they held before; absent values do not clear them.
    return;
  } else if (value instanceof Vector3) {
    // The fourth word is left alone, because a scalar field may be packed into it behind a vec3f.
    view[word] = value.x;
    view[word + 1] = value.y;
    view[word + 2] = value.z;
  } else if (value instanceof Color) {
    view[word] = value.r;
    view[word + 1] = value.g;
    view[word + 2] = value.b;
    // Only a four-word type has room for an alpha of 1; after a vec3f this word can belong to the
    // next field.
    if (UNIFORM_TYPES[type].words === 4) view[word + 3] = 1;
  } else if (value instanceof Vector2) {
    view[word] = value.x;
    view[word + 1] = value.y;
  } else if (value instanceof Vector4 || value instanceof Quaternion) {
    view[word] = value.x;
    view[word + 1] = value.y;
    view[word + 2] = value.z;
    view[word + 3] = value.w;
  } else if (value instanceof Matrix4 && type === 'mat4x4f') {
    view.set(value.elements, word);
  } else if ((value instanceof Matrix4 || value instanceof Matrix3) && type === 'mat3x3f') {
    // Source columns start every 4 elements in a Matrix4 and every 3 in a Matrix3, but every 4
    // words in the target. Column 1, row 2 thus reads element 6 or 5 and lands at word + 6.
    const rows = value instanceof Matrix4 ? 4 : 3;
    for (let column = 0; column < 3; column++) {
      for (let row = 0; row < 3; row++) view[word + column * 4 + row] = value.elements[column * rows + row];
    }
  } else if (isNumberList(value)) {
    // A short list leaves the remaining words unchanged, and a long one cannot run into the next
    // field.
    const count = Math.min(value.length, UNIFORM_TYPES[type].words);
    for (let i = 0; i < count; i++) view[word + i] = value[i];
  } else {
    throw new Error(`Cannot write uniform value ${String(value)}`);
  }
}

/** Where a field lies: all in 32-bit words. */
export interface FieldPlace {
  readonly view: WordView;
  readonly word: number;
  readonly type: UniformBaseType;
  /** From one element of an array to the next, and how much of it a value fills. */
  readonly stride: number;
  readonly words: number;
}

/** Writes the list's values as far as the array's `count` elements reach. */
export function writeUniformArray(
  { view, word, type, stride, words }: FieldPlace,
  count: number,
  list: NumberList | readonly SingleValue[],
) {
  if (isNumberList(list)) {
    const length = Math.min(list.length, count * words);
    // Flat lists are tightly packed while elements are a stride apart. For vec3f with 3 words and
    // a stride of 4, item 4 goes to 1 * 4 + 1 = word 5.
    for (let i = 0; i < length; i++) view[word + Math.floor(i / words) * stride + (i % words)] = list[i];
  } else {
    const length = Math.min(list.length, count);
    for (let i = 0; i < length; i++) writeUniformValue(view, word + i * stride, type, list[i]);
  }
}

export function isList(value: UniformValue): value is NumberList | readonly SingleValue[] {
  return Array.isArray(value) || ArrayBuffer.isView(value);
}

function isNumberList(value: UniformValue): value is NumberList {
  // Only the first item is examined, so lists must not mix numbers with other values. An empty
  // array counts as a number list and writes nothing.
  return (
    ArrayBuffer.isView(value) || (Array.isArray(value) && (!value.length || typeof value[0] === 'number'))
  );
}
