/*
 * Lays out a struct of uniforms by WGSL's rules, produces its declaration and keeps a GPU buffer
 * in step with its values. The constructor fixes the layout and gives each field a handle; after
 * that, values change through the handles, set or the values proxy, without any notice to the
 * block. An upload packs the current values into one ArrayBuffer, compares it with a copy of what
 * was last sent and writes the buffer if a word differs.
 */
import { GPU } from './GPU.ts';
import {
  defaultValue,
  type FieldPlace,
  isList,
  type ParsedType,
  parseType,
  type UniformType,
  type UniformValue,
  writeUniformArray,
  writeUniformValue,
} from './uniformValues.ts';

/** Code anywhere keeps a handle and writes `value`; nothing needs to be marked as changed. */
export interface UniformHandle<V = UniformValue> {
  value: V;
}

type FieldDeclaration = UniformType | readonly [type: UniformType, value: UniformValue];
/** Field names in the order of the struct. */
export type UniformDeclaration = Readonly<Record<string, FieldDeclaration>>;

/**
 * A start value of 1 could otherwise give the field the literal type 1, which accepts no other
 * number.
 */
type Widened<V> = V extends number ? number : V extends boolean ? boolean : V;
type FieldValue<F> = F extends readonly [UniformType, infer V]
  ? Widened<V>
  : F extends 'f32' | 'i32' | 'u32'
    ? number
    : UniformValue;
type FieldHandles<D> = { [K in keyof D]: UniformHandle<FieldValue<D[K]>> };
type FieldValues<D> = { [K in keyof D]: FieldValue<D[K]> };

/**
 * Offset, stride and size count bytes, whereas the steps of the packing plan count 4-byte words.
 */
export interface UniformField {
  readonly offset: number;
  readonly type: ParsedType;
  readonly typeStr: string;
  readonly stride: number;
  readonly size: number;
}

interface PackStep extends FieldPlace {
  readonly name: string;
  readonly count: number | undefined;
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
      // Array elements lie at multiples of 16 bytes, so a vec3f[2] takes 32 in all, while a single
      // vec3f keeps its 12 and leaves room for an f32 behind it.
      const stride = type.count === undefined ? size : roundUp(size, 16);
      offset = roundUp(offset, align);
      layout[name] = { offset, type, typeStr, stride, size: stride * (type.count ?? 1) };
      // The declared object itself is kept, not a copy, so changes that its owner makes later are
      // packed too.
      handles[name] = { value: (typeof field === 'string' ? undefined : field[1]) ?? defaultValue(type) };
      offset += layout[name].size;
    }
    this.layout = layout;
    this._handles = handles;
    // This is the same object as _handles, which is why a replaced entry is found by get, set and
    // the next pack.
    this.fields = handles as FieldHandles<D>;
    // The size is a whole number of 16-byte rows and at least one: fields that end at byte 148
    // give 160, an empty declaration gives 16.
    this.byteLength = Math.max(16, roundUp(offset, 16));
    this.data = new ArrayBuffer(this.byteLength);
    // The three views share the same bytes; each field is written through the one that matches its
    // scalar kind.
    this.f32 = new Float32Array(this.data);
    this.u32 = new Uint32Array(this.data);
    this.i32 = new Int32Array(this.data);
    // The proxy's target stays empty, so fields can be read and assigned by name, but listing its
    // keys yields nothing.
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
    // No padding or stride is spelled out, because the offsets worked out in the constructor
    // follow the rules that WGSL applies to the plain declaration.
    const lines = this.order.map(name => {
      const { name: base, count } = this.layout[name].type;
      return `\t${name}: ${count === undefined ? base : `array<${base}, ${count}>`},\n`;
    });
    return `struct ${this.structName} {\n${lines.join('')}};\n`;
  }

  get<K extends keyof D & string>(name: K): FieldValue<D[K]>;
  get(name: string): UniformValue;
  get(name: string): UniformValue {
    // The own-property test keeps names such as toString from being found on the prototype; an
    // unknown name gives undefined.
    return Object.hasOwn(this._handles, name) ? this._handles[name].value : undefined;
  }

  /** Copies into the current object where it can, so that whoever holds it sees the change. */
  set<K extends keyof D & string>(name: K, value: UniformValue): void {
    if (!Object.hasOwn(this._handles, name)) throw new Error(`${this.structName}: no uniform ${name}`);
    const handle = this._handles[name];
    if (!copyInto(handle.value, value)) handle.value = value;
  }

  /**
   * Creates the buffer without filling it; the values arrive with upload.
   */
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
    // Values changed between two calls with the same token wait for a later one. A call without a
    // token packs again and also clears the remembered token.
    if (token !== undefined && token === this._token && this.buffer) return this.buffer;
    this._token = token;
    const buffer = this.getBuffer();
    this._pack();
    const words = this.u32;
    const uploaded = this._uploaded;
    // Comparing as integers compares bits: as floats, a NaN would differ from itself and be sent
    // at every upload. The first difference sends the whole block and ends the search.
    for (let i = 0; i < words.length; i++) {
      if (words[i] === uploaded[i]) continue;
      uploaded.set(words);
      GPU.requireDevice().queue.writeBuffer(buffer, 0, this.data);
      break;
    }
    return buffer;
  }

  private _pack() {
    // This runs before any value is read, so what the callback sets still goes into this upload.
    this.onBeforePack?.(this);
    this._plan ??= this._buildPlan();
    for (const step of this._plan) {
      // The handle is looked up at every pack, since an entry of fields may have been replaced
      // after the plan was built.
      const value = this._handles[step.name].value;
      // The typed view converts as it stores: in a u32 field, -1 becomes 0xffffffff.
      if (typeof value === 'number') step.view[step.word] = value;
      else if (step.count !== undefined && isList(value)) writeUniformArray(step, step.count, value);
      else writeUniformValue(step.view, step.word, step.type, value);
    }
  }

  private _buildPlan(): readonly PackStep[] {
    // The layout never changes after construction, so one plan serves every pack. Bytes become
    // word indices: a vec4f[2] at byte 112 starts at word 28 with a stride of 4.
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

/**
 * Returns false when the caller has to replace the value instead, as with numbers and arrays. The
 * constructors must match, because a Vector3 that copied a Color would read x, y and z, which a
 * Color does not have.
 */
function copyInto(current: UniformValue, value: UniformValue): boolean {
  if (typeof current !== 'object' || typeof value !== 'object' || !current || !value) return false;
  if (!('copy' in current) || current.constructor !== value.constructor) return false;
  (current as { copy(source: unknown): void }).copy(value);
  return true;
}

/**
 * Gives the next multiple of step, or the value itself if it is one already: 20 becomes 32 for a
 * step of 16, and 32 stays 32.
 */
function roundUp(value: number, step: number): number {
  return Math.ceil(value / step) * step;
}
