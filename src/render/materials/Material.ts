import { Color, type ColorRepresentation, type Vector3 } from 'three';
import type { Blending } from '../../gpu/blendState.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import type { BindingSpec, ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock, type UniformDeclaration } from '../../gpu/UniformBlock.ts';
import type { UniformType, UniformValue } from '../../gpu/uniformValues.ts';

export type MaterialSide = 'front' | 'back' | 'double';

/** Numbers and texts are sRGB colours; lists and vectors hold linear components. */
export type ColorInput = ColorRepresentation | readonly number[] | Vector3;

type TextureInput = GpuTexture | (() => GpuTexture) | BindingSpec;
type DisposeListener = (event: { target: Material }) => void;

export interface MaterialOptions {
  name?: string;
  /** Modules that the snippets call. */
  modules?: ShaderModule[];
  /** Values from the vertex snippet (`o.NAME`) to the fragment snippets (`in.vs.NAME`), by WGSL type. */
  varyings?: Record<string, string>;
  /** Geometry attributes that the vertex snippet reads as `v.NAME`, by WGSL type. */
  attributes?: Record<string, string>;
  /**
   * Body of `materialVertex(v, o)`. It finds in `v`: `position`, `normal`, `uv`, `color`, `model`, `prevModel`, the
   * numbers `instance` and `vertex`, and the material's own attributes. It may change the first six, and add
   * `worldOffset` (with `prevWorldOffset`, if last frame's was another). Or it sets `useWorld` and places the vertex
   * itself by `worldPos`, `worldNormal` and, if it moves, `prevWorldPos`.
   */
  vertex?: string;
  /** Body of `materialSurface(in, s)`. */
  surface?: string;
  /** Body of `materialOutput(in, s, r)`. */
  output?: string;
  /** Body of `materialShadow(in) -> bool`: which fragments cover their pixel in depth passes. */
  shadow?: string;
  defines?: Defines;
  lit?: boolean;
  side?: MaterialSide;
  transparent?: boolean;
  blending?: Blending;
  depthWrite?: boolean;
  depthTest?: boolean;
  depthCompare?: GPUCompareFunction;
  depthBias?: number;
  depthBiasSlopeScale?: number;
  colorWrite?: boolean;
  topology?: GPUPrimitiveTopology;
  visible?: boolean;
  vertexColors?: boolean;
  /** How much of this material's motion replaces what lies below it in late passes. */
  velocityWeight?: number;
  underwaterLighting?: 'none' | 'lite' | 'full';
  /** The material multiplies the terrain's hill shadow in itself. */
  appliesHillShadow?: boolean;
  /** Local lights add only their diffuse part. */
  localLightsCheap?: boolean;
  receiveShadows?: boolean;
  userData?: Record<string, unknown>;
  uniforms?: UniformDeclaration;
  color?: ColorInput;
  emissive?: ColorInput;
  roughness?: number;
  metalness?: number;
  opacity?: number;
  alphaTest?: number;
  textures?: Record<string, TextureInput>;
  storage?: Record<string, StorageBuffer | BindingSpec>;
  bindings?: Record<string, BindingSpec>;
}

const UNDERWATER_LEVELS: Record<string, number> = { none: 0, lite: 1, full: 2 };

/** What needs a pipeline of its own. */
const KEY_FIELDS = [
  'id',
  'version',
  'side',
  'transparent',
  'blending',
  'depthWrite',
  'depthTest',
  'depthCompare',
  'colorWrite',
  'topology',
  'isAlphaTested',
  'underwaterLighting',
  'appliesHillShadow',
  'localLightsCheap',
  'receiveShadows',
  'depthBias',
  'depthBiasSlopeScale',
  'vertexColors',
] as const satisfies readonly (keyof Material)[];

let materialCount = 0;

/** How the meshes that carry it are shaded: WGSL snippets, render state and a uniform block `mat`. */
export class Material {
  readonly isMaterial = true;
  readonly id: number = materialCount++;
  /** Rises with every change that needs new pipelines. */
  version = 0;
  name: string;
  modules: ShaderModule[];
  varyings: Record<string, string>;
  attributes: Record<string, string>;
  vertex: string;
  output: string;
  shadow: string;
  defines: Record<string, Defines[string]>;
  lit: boolean;
  transparent: boolean;
  blending: Blending;
  depthWrite: boolean;
  depthTest: boolean;
  depthCompare: GPUCompareFunction | undefined;
  depthBias: number;
  depthBiasSlopeScale: number;
  colorWrite: boolean;
  topology: GPUPrimitiveTopology;
  visible: boolean;
  vertexColors: boolean;
  velocityWeight: number;
  underwaterLighting: 'none' | 'lite' | 'full';
  appliesHillShadow: boolean;
  localLightsCheap: boolean;
  receiveShadows: boolean;
  userData: Record<string, unknown>;
  bindings: Record<string, BindingSpec>;
  /** False draws without the lighting hooks and without `shadeSurface`. */
  lightingHooks?: boolean;
  readonly uniformBlock: UniformBlock;
  // Subclasses override the accessors of these two, so the constructor writes past them.
  private _side: MaterialSide;
  private _surface: string;
  private _disposeListeners: DisposeListener[] = [];
  /** The values that `_key` was made of. */
  private readonly _keyValues: unknown[] = [];
  private _key = '';

  constructor(options: MaterialOptions = {}) {
    this.name = options.name ?? `material${this.id}`;
    this.modules = options.modules ?? [];
    this.varyings = options.varyings ?? {};
    this.attributes = options.attributes ?? {};
    this.vertex = options.vertex ?? '';
    this._surface = options.surface ?? '';
    this.output = options.output ?? '';
    this.shadow = options.shadow ?? '';
    this.defines = { ...options.defines };
    this.lit = options.lit !== false;
    this._side = options.side ?? 'front';
    this.transparent = options.transparent ?? false;
    this.blending = options.blending ?? (this.transparent ? 'normal' : 'none');
    this.depthWrite = options.depthWrite ?? !this.transparent;
    this.depthTest = options.depthTest ?? true;
    this.depthCompare = options.depthCompare;
    this.depthBias = options.depthBias ?? 0;
    this.depthBiasSlopeScale = options.depthBiasSlopeScale ?? 0;
    this.colorWrite = options.colorWrite ?? true;
    this.topology = options.topology ?? 'triangle-list';
    this.visible = options.visible ?? true;
    this.vertexColors = options.vertexColors ?? false;
    this.velocityWeight = options.velocityWeight ?? 1;
    this.underwaterLighting = options.underwaterLighting ?? 'full';
    this.appliesHillShadow = options.appliesHillShadow ?? false;
    this.localLightsCheap = options.localLightsCheap ?? false;
    this.receiveShadows = options.receiveShadows ?? true;
    this.userData = options.userData ?? {};
    this.bindings = bindingsOf(options);
    this.uniformBlock = new UniformBlock(
      `MaterialParams${this.id}`,
      {
        color: ['vec3f', copyColor(options.color, new Color(1, 1, 1))],
        opacity: ['f32', options.opacity ?? 1],
        emissive: ['vec3f', copyColor(options.emissive, new Color(0, 0, 0))],
        roughness: ['f32', options.roughness ?? 1],
        metalness: ['f32', options.metalness ?? 0],
        alphaTest: ['f32', options.alphaTest ?? 0],
        ...options.uniforms,
      },
      { label: this.name },
    );
  }

  /** The value handles of the uniform block, by field name. */
  get uniforms() {
    return this.uniformBlock.fields;
  }

  get side(): MaterialSide {
    return this._side;
  }
  set side(side: MaterialSide) {
    this._side = side;
  }

  get surface(): string {
    return this._surface;
  }
  set surface(snippet: string) {
    this._surface = snippet;
  }

  /** The colour object that the uniform holds; assigning copies into it. */
  get color(): Color {
    return this._colorOf('color');
  }
  set color(value: ColorInput) {
    copyColor(value, this._colorOf('color'));
  }

  get emissive(): Color {
    return this._colorOf('emissive');
  }
  set emissive(value: ColorInput) {
    copyColor(value, this._colorOf('emissive'));
  }

  get roughness(): number {
    return this._numberOf('roughness');
  }
  set roughness(value: number) {
    this.set('roughness', value);
  }

  get metalness(): number {
    return this._numberOf('metalness');
  }
  set metalness(value: number) {
    this.set('metalness', value);
  }

  get opacity(): number {
    return this._numberOf('opacity');
  }
  set opacity(value: number) {
    this.set('opacity', value);
  }

  get alphaTest(): number {
    return this._numberOf('alphaTest');
  }
  set alphaTest(value: number) {
    if (value > 0 !== this.alphaTest > 0) this.version++;
    this.set('alphaTest', value);
  }

  set(name: string, value: UniformValue) {
    this.uniformBlock.set(name, value);
  }

  get isAlphaTested(): boolean {
    return this.alphaTest > 0;
  }

  /** To be set after a change of snippets, modules or `lit`, which the pipeline key doesn't see. */
  set needsUpdate(changed: boolean) {
    if (changed) this.version++;
  }

  setDefine(name: string, value: Defines[string]) {
    if (this.defines[name] === value) return;
    this.defines[name] = value;
    this.version++;
  }

  /**
   * Identity of the pipeline state. The renderer calls it before it reads anything else of a material,
   * at most once a frame; a subclass may complete itself here.
   */
  pipelineKey(): string {
    let isSame = true;
    for (let i = 0; i < KEY_FIELDS.length; i++) {
      const value = this[KEY_FIELDS[i]];
      if (this._keyValues[i] === value) continue;
      this._keyValues[i] = value;
      isSame = false;
    }
    if (!isSame) {
      this._key = this._keyValues
        .map(value => (typeof value === 'object' ? JSON.stringify(value) : String(value)))
        .join('.');
    }
    return this._key;
  }

  /** The defines its programs are built with, before those of the pass. */
  allDefines(): Defines {
    return {
      ...this.defines,
      UNDERWATER_LIGHTING: UNDERWATER_LEVELS[this.underwaterLighting] ?? 2,
      HILL_SHADOW_SELF: Number(this.appliesHillShadow),
      LOCAL_LIGHTS_CHEAP: Number(this.localLightsCheap),
      RECEIVE_SHADOWS: Number(this.receiveShadows),
      TRANSPARENT: Number(this.transparent),
      ALPHA_TEST: Number(this.isAlphaTested),
      DOUBLE_SIDED: Number(this.side === 'double'),
      BACK_SIDE: Number(this.side === 'back'),
    };
  }

  addEventListener(type: string, listener: DisposeListener) {
    if (type === 'dispose') this._disposeListeners.push(listener);
  }

  /** Tells the listeners; textures and buffers belong to others. */
  dispose() {
    for (const listener of this._disposeListeners) listener({ target: this });
  }

  /** A material of the same class with uniforms of its own; textures, modules and buffers are shared. */
  clone(): this {
    const id = materialCount++;
    const { layout, order } = this.uniformBlock;
    const structName = `MaterialParams${id}`;
    const declaration: Record<string, [UniformType, UniformValue]> = {};
    for (const name of order) {
      declaration[name] = [layout[name].typeStr as UniformType, copyValue(this.uniformBlock.get(name))];
    }
    return Object.assign(Object.create(Object.getPrototypeOf(this)), this, {
      id,
      version: 0,
      defines: { ...this.defines },
      bindings: { ...this.bindings },
      uniformBlock: new UniformBlock(structName, declaration, { label: structName }),
      _disposeListeners: [],
      _keyValues: [],
    });
  }

  protected _colorOf(uniform: string): Color {
    const value = this.uniformBlock.get(uniform);
    if (!(value instanceof Color)) throw new Error(`Material ${this.name}: ${uniform} holds no colour`);
    return value;
  }

  protected _numberOf(uniform: string): number {
    return Number(this.uniformBlock.get(uniform));
  }
}

/** Writes a colour given in any of its forms into `out`; without a value `out` stays as it is. */
export function copyColor(value: ColorInput | undefined, out: Color): Color {
  if (Array.isArray(value)) return out.setRGB(value[0], value[1], value[2]);
  if (typeof value === 'object' && 'isVector3' in value) return out.setRGB(value.x, value.y, value.z);
  if (value instanceof Color || typeof value === 'number' || typeof value === 'string') out.set(value);
  return out;
}

function bindingsOf({ textures = {}, storage = {}, bindings }: MaterialOptions) {
  const specs: Record<string, BindingSpec> = {};
  for (const [name, value] of Object.entries(textures)) {
    specs[name] = typeof value === 'function' || value instanceof GpuTexture ? { texture: value } : value;
  }
  for (const [name, value] of Object.entries(storage)) {
    specs[name] = value instanceof StorageBuffer ? { storage: value, access: 'read' } : value;
  }
  return { ...specs, ...bindings };
}

function copyValue<V extends UniformValue>(value: V): V {
  if (Array.isArray(value)) return value.map(copyValue) as UniformValue as V;
  if (typeof value === 'object' && value && 'clone' in value) return value.clone() as V;
  return structuredClone(value);
}
