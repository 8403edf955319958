import { Color, Matrix3, Matrix4, Quaternion, Vector2, Vector3, Vector4 } from 'three';
import { GPU } from './GPU.ts';

type WordKind = 'f32' | 'i32' | 'u32';

/** One base type: bytes, and the number of 32-bit words that a value supplies. */
interface BaseType {
  readonly size: number;
  readonly align: number;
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

/** Code anywhere keeps a handle and writes `value`; nothing needs to be marked as changed. */
export interface UniformHandle<V = UniformValue> {
  value: V;
}

type FieldDeclaration = UniformType | readonly [type: UniformType, value: UniformValue];
/** Field names in the order of the struct. */
export type UniformDeclaration = Readonly<Record<string, FieldDeclaration>>;

type Widened<V> = V extends number ? number : V extends boolean ? boolean : V;
type FieldValue<F> = F extends readonly [UniformType, infer V]
  ? Widened<V>
  : F extends 'f32' | 'i32' | 'u32'
    ? number
    : UniformValue;
type FieldHandles<D> = { [K in keyof D]: UniformHandle<FieldValue<D[K]>> };
type FieldValues<D> = { [K in keyof D]: FieldValue<D[K]> };

interface ParsedType {
  readonly name: UniformBaseType;
  readonly base: BaseType;
  /** Number of array elements; undefined for a single value. */
  readonly count: number | undefined;
}

export interface UniformField {
  readonly offset: number;
  readonly type: ParsedType;
  readonly typeStr: string;
  readonly stride: number;
  readonly size: number;
}

type WordView = Float32Array | Int32Array | Uint32Array;

interface PackStep {
  readonly name: string;
  readonly view: WordView;
  readonly word: number;
  readonly type: UniformBaseType;
  readonly stride: number;
  readonly count: number | undefined;
  readonly words: number;
}

let nextId = 0;

/** A WGSL struct of uniforms with its CPU copy and its GPU buffer, which follows the values by itself. */
export class UniformBlock<D extends UniformDeclaration = UniformDeclaration> {
  readonly id = nextId++;
  readonly label: string;
  readonly order: readonly string[];
  readonly layout: Readonly<Record<string, UniformField>>;
  /** An entry may be replaced by another handle, which the next upload then reads. */
  readonly fields: FieldHandles<D>;
  readonly byteLength: number;
  readonly data: ArrayBuffer;
  readonly f32: Float32Array;
  readonly u32: Uint32Array;
  readonly i32: Int32Array;
  buffer: GPUBuffer | null = null;
  onBeforePack: ((block: UniformBlock) => void) | undefined;
  /** The values by field name; writing goes through `set`. */
  readonly values: FieldValues<D>;

  private readonly _handles: Record<string, UniformHandle>;
  private _plan: readonly PackStep[] | undefined;
  private _uploaded = new Uint32Array(0);
  private _token: unknown;

  constructor(
    readonly structName: string,
    declaration: D,
    options: { label?: string } = {},
  ) {
    this.label = options.label ?? structName;
    this.order = Object.keys(declaration);
    const layout: Record<string, UniformField> = {};
    const handles: Record<string, UniformHandle> = {};
    let offset = 0;
    for (const [name, field] of Object.entries<FieldDeclaration>(declaration)) {
      const typeStr = typeof field === 'string' ? field : field[0];
      const type = parseType(typeStr);
      const { size, align } = type.base;
      const stride = type.count === undefined ? size : roundUp(size, 16);
      offset = roundUp(offset, align);
      layout[name] = { offset, type, typeStr, stride, size: stride * (type.count ?? 1) };
      handles[name] = { value: (typeof field === 'string' ? undefined : field[1]) ?? defaultValue(type) };
      offset += layout[name].size;
    }
    this.layout = layout;
    this._handles = handles;
    this.fields = handles as FieldHandles<D>;
    this.byteLength = Math.max(16, roundUp(offset, 16));
    this.data = new ArrayBuffer(this.byteLength);
    this.f32 = new Float32Array(this.data);
    this.u32 = new Uint32Array(this.data);
    this.i32 = new Int32Array(this.data);
    this.values = new Proxy({} as FieldValues<D>, {
      get: (_, name) => (typeof name === 'string' ? this.get(name) : undefined),
      set: (_, name, value: UniformValue) => {
        this.set(String(name), value);
        return true;
      },
    });
  }

  /** The struct's declaration. */
  get wgsl(): string {
    const lines = this.order.map(name => {
      const { name: base, count } = this.layout[name].type;
      return `\t${name}: ${count === undefined ? base : `array<${base}, ${count}>`},\n`;
    });
    return `struct ${this.structName} {\n${lines.join('')}};\n`;
  }

  get<K extends keyof D & string>(name: K): FieldValue<D[K]>;
  get(name: string): UniformValue;
  get(name: string): UniformValue {
    return Object.hasOwn(this._handles, name) ? this._handles[name].value : undefined;
  }

  /** Copies into the current object where it can, so that whoever holds it sees the change. */
  set<K extends keyof D & string>(name: K, value: UniformValue): void {
    if (!Object.hasOwn(this._handles, name)) throw new Error(`${this.structName}: no uniform ${name}`);
    const handle = this._handles[name];
    if (!copyInto(handle.value, value)) handle.value = value;
  }

  getBuffer(): GPUBuffer {
    if (!this.buffer) {
      this.buffer = GPU.requireDevice().createBuffer({
        label: this.label,
        size: this.byteLength,
        // Storage too: a stage that runs out of uniform slots reads the block as a storage buffer.
        usage: GPUBufferUsage.UNIFORM | GPUBufferUsage.STORAGE | GPUBufferUsage.COPY_DST,
      });
      this._uploaded = new Uint32Array(this.byteLength / 4).fill(0xffffffff);
    }
    return this.buffer;
  }

  /** Brings the GPU buffer up to date; calls that share a token pack only once. */
  upload(token?: unknown): GPUBuffer {
    if (token !== undefined && token === this._token && this.buffer) return this.buffer;
    this._token = token;
    const buffer = this.getBuffer();
    this._pack();
    const words = this.u32;
    const uploaded = this._uploaded;
    for (let i = 0; i < words.length; i++) {
      if (words[i] === uploaded[i]) continue;
      uploaded.set(words);
      GPU.requireDevice().queue.writeBuffer(buffer, 0, this.data);
      break;
    }
    return buffer;
  }

  private _pack() {
    this.onBeforePack?.(this);
    this._plan ??= this._buildPlan();
    for (const step of this._plan) {
      const value = this._handles[step.name].value;
      if (typeof value === 'number') step.view[step.word] = value;
      else if (step.count !== undefined && isList(value)) writeArray(step, step.count, value);
      else writeUniformValue(step.view, step.word, step.type, value);
    }
  }

  private _buildPlan(): readonly PackStep[] {
    return this.order.map(name => {
      const { offset, type, stride } = this.layout[name];
      return {
        name,
        view: this[type.base.kind],
        word: offset / 4,
        type: type.name,
        stride: stride / 4,
        count: type.count,
        words: type.base.words,
      };
    });
  }
}

/** Writes one value at a word offset, through the view that fits the type's components. */
export function writeUniformValue(view: WordView, word: number, type: UniformBaseType, value: UniformValue) {
  if (typeof value === 'number' || typeof value === 'boolean') {
    view[word] = Number(value);
  } else if (value === undefined || value === null) {
    return;
  } else if (value instanceof Vector3) {
    view[word] = value.x;
    view[word + 1] = value.y;
    view[word + 2] = value.z;
  } else if (value instanceof Color) {
    view[word] = value.r;
    view[word + 1] = value.g;
    view[word + 2] = value.b;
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
    const rows = value instanceof Matrix4 ? 4 : 3;
    for (let column = 0; column < 3; column++) {
      for (let row = 0; row < 3; row++) view[word + column * 4 + row] = value.elements[column * rows + row];
    }
  } else if (isNumberList(value)) {
    const count = Math.min(value.length, UNIFORM_TYPES[type].words);
    for (let i = 0; i < count; i++) view[word + i] = value[i];
  } else {
    throw new Error(`Cannot write uniform value ${String(value)}`);
  }
}

function writeArray(step: PackStep, count: number, list: NumberList | readonly SingleValue[]) {
  const { view, word, stride, words } = step;
  if (isNumberList(list)) {
    const length = Math.min(list.length, count * words);
    for (let i = 0; i < length; i++) view[word + Math.floor(i / words) * stride + (i % words)] = list[i];
  } else {
    const length = Math.min(list.length, count);
    for (let i = 0; i < length; i++) writeUniformValue(view, word + i * stride, step.type, list[i]);
  }
}

function isList(value: UniformValue): value is NumberList | readonly SingleValue[] {
  return Array.isArray(value) || ArrayBuffer.isView(value);
}

function isNumberList(value: UniformValue): value is NumberList {
  return (
    ArrayBuffer.isView(value) || (Array.isArray(value) && (!value.length || typeof value[0] === 'number'))
  );
}

function copyInto(current: UniformValue, value: UniformValue): boolean {
  if (typeof current !== 'object' || typeof value !== 'object' || !current || !value) return false;
  if (!('copy' in current) || current.constructor !== value.constructor) return false;
  (current as { copy(source: unknown): void }).copy(value);
  return true;
}

function parseType(text: string): ParsedType {
  const [, name = text, count] = /^(\w+)\[(\d+)\]$/.exec(text) ?? [];
  if (!isBaseType(name)) throw new Error(`Unsupported uniform type ${text}`);
  const base = UNIFORM_TYPES[name];
  if (count !== undefined && base.align < 16) {
    throw new Error(`uniform array ${text}: element must be 16-byte aligned (use vec4f)`);
  }
  return { name, base, count: count === undefined ? undefined : Number(count) };
}

function isBaseType(name: string): name is UniformBaseType {
  return Object.hasOwn(UNIFORM_TYPES, name);
}

function defaultValue({ base, count }: ParsedType): UniformValue {
  if (count !== undefined) return undefined;
  return base.words === 1 ? 0 : new Array<number>(base.words).fill(0);
}

function roundUp(value: number, step: number): number {
  return Math.ceil(value / step) * step;
}
