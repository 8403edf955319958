import { frameBlock } from './frameBlock.ts';
import { GPU, type SamplerName } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';
import type {
  BindingSpec,
  BindingSpecs,
  SamplerSpec,
  Source,
  StorageSpec,
  StorageTextureSpec,
  TextureSpec,
  UniformSpec,
} from './ShaderModule.ts';
import type { StorageBuffer } from './StorageBuffer.ts';
import type { UniformBlock } from './UniformBlock.ts';

export type ShaderStage = 'render' | 'compute';
/** The one stage of a render program that uses a binding, by the binding's name. */
export type StageMap = ReadonlyMap<string, 'vertex' | 'fragment'>;

export interface BindingDescription {
  layout: Omit<GPUBindGroupLayoutEntry, 'binding'>;
  /** The WGSL declaration without its group and binding numbers. */
  declaration: string;
  block?: UniformBlock;
}

export function describeBinding(name: string, spec: BindingSpec, stage: ShaderStage): BindingDescription {
  const compute = stage === 'compute';
  const writer = compute ? GPUShaderStage.COMPUTE : GPUShaderStage.FRAGMENT;
  const visibility = compute ? GPUShaderStage.COMPUTE : GPUShaderStage.VERTEX | GPUShaderStage.FRAGMENT;
  if ('uniform' in spec) {
    const block = spec.uniform;
    const declaration = `var<uniform> ${name}: ${block.structName};`;
    return { layout: { visibility, buffer: { type: 'uniform' } }, declaration, block };
  }
  if ('uniformBuffer' in spec) {
    const declaration = `var<uniform> ${name}: ${spec.wgslType};`;
    return { layout: { visibility, buffer: { type: 'uniform' } }, declaration };
  }
  if ('storage' in spec) {
    const { access = 'read' } = spec;
    const declaration = `var<storage, ${access}> ${name}: ${storageType(name, spec)};`;
    return access === 'read'
      ? { layout: { visibility, buffer: { type: 'read-only-storage' } }, declaration }
      : { layout: { visibility: writer, buffer: { type: 'storage' } }, declaration };
  }
  if ('storageTexture' in spec) {
    const { format } = resolve(spec.storageTexture);
    const { access = 'write' } = spec;
    const viewDimension = storageDimension(spec);
    const type = `texture_storage_${viewDimension.replace('-', '_')}<${format}, ${access}>`;
    return {
      layout: {
        visibility: writer,
        storageTexture: { access: STORAGE_ACCESS[access], format, viewDimension },
      },
      declaration: `var ${name}: ${type};`,
    };
  }
  if ('texture' in spec) {
    const texture = resolve(spec.texture);
    const { sampleType = texture.sampleType } = spec;
    const viewDimension = spec.viewDimension ?? spec.view?.dimension ?? texture.defaultViewDimension;
    const type = spec.wgslType ?? sampledType(texture, sampleType, viewDimension);
    const multisampled = texture.sampleCount > 1;
    return {
      layout: { visibility, texture: { sampleType, viewDimension, multisampled } },
      declaration: `var ${name}: ${type};`,
    };
  }
  if ('sampler' in spec) {
    const { samplerType = 'filtering' } = spec;
    const type = samplerType === 'comparison' ? 'sampler_comparison' : 'sampler';
    return { layout: { visibility, sampler: { type: samplerType } }, declaration: `var ${name}: ${type};` };
  }
  throw new Error(`binding ${name}: unknown spec`);
}

/** The resource that a bind group holds for a binding. */
export function bindingResource(spec: BindingSpec): GPUBindingResource {
  if ('uniform' in spec) return { buffer: spec.uniform.getBuffer() };
  if ('uniformBuffer' in spec) return { buffer: resolve(spec.uniformBuffer) };
  if ('storage' in spec) {
    const source = resolve(spec.storage);
    const buffer = isStorageBuffer(source) ? source.getGPU() : source;
    return spec.offset === undefined ? { buffer } : { buffer, offset: spec.offset, size: spec.size };
  }
  if ('storageTexture' in spec) {
    const { view, mip = 0 } = spec;
    const dimension = storageDimension(spec);
    return resolve(spec.storageTexture).view(view ?? { dimension, baseMipLevel: mip, mipLevelCount: 1 });
  }
  if ('texture' in spec) {
    const { view, viewDimension: dimension } = spec;
    return resolve(spec.texture).view(dimension ? { ...view, dimension } : view);
  }
  if ('sampler' in spec) {
    return typeof spec.sampler === 'string' ? GPU.samplers[spec.sampler] : spec.sampler;
  }
  throw new Error('unknown binding');
}

/** A binding whose resource may be another one at the next use. */
interface Replaceable {
  readonly binding: number;
  readonly spec: Exclude<BindingSpec, UniformSpec | SamplerSpec>;
}

interface CachedGroup {
  readonly objects: readonly unknown[];
  readonly versions: readonly number[];
  readonly group: GPUBindGroup;
}

const CACHED_GROUPS = 4;

/** The bound form of one group of a program. It follows resources that are replaced at run time. */
export class BindingSet {
  readonly names: readonly string[];
  readonly layout: GPUBindGroupLayout;
  group: GPUBindGroup | null = null;

  private readonly _descriptions: readonly BindingDescription[];
  private readonly _specs: readonly BindingSpec[];
  private readonly _blocks: readonly UniformBlock[];
  private readonly _replaceable: readonly Replaceable[];
  private readonly _objects: unknown[];
  private readonly _versions: number[];
  private readonly _cache: CachedGroup[] = [];
  private _current: CachedGroup | undefined;
  private _token: unknown;

  constructor(
    readonly specs: BindingSpecs,
    readonly stage: ShaderStage,
    readonly label = 'bindings',
    stages?: StageMap,
    /** Uniform blocks that the program reads as storage buffers. */
    demoted?: ReadonlySet<string>,
  ) {
    this.names = Object.keys(specs);
    this._specs = Object.values(specs);
    this._descriptions = this.names.map(name => {
      const described = describeBinding(name, specs[name], stage);
      narrow(described, stages?.get(name));
      return demoted?.has(name) ? demote(described) : described;
    });
    this._blocks = this.structs();
    this._objects = this._specs.map(fixedResource);
    this._versions = this._specs.map(() => 0);
    this._replaceable = this._specs.flatMap((spec, binding) =>
      'uniform' in spec || 'sampler' in spec ? [] : { binding, spec },
    );
    const entries = this._descriptions.map(({ layout }, binding) => ({ binding, ...layout }));
    this.layout = cachedBindGroupLayout(entries, label);
  }

  declarations(group: number): string {
    return this._descriptions
      .map(({ declaration }, binding) => `@group(${group}) @binding(${binding}) ${declaration}`)
      .join('\n');
  }

  /** The distinct uniform blocks, in order. */
  structs(): UniformBlock[] {
    return [...new Set(this._descriptions.flatMap(({ block }) => block ?? []))];
  }

  /** Uploads changed blocks and returns the group; calls that share a token do so only once. */
  getBindGroup(token?: unknown): GPUBindGroup {
    if (token !== undefined && token === this._token && this.group) return this.group;
    this._token = token;
    for (let i = 0; i < this._replaceable.length; i++) this._look(this._replaceable[i]);
    for (const block of this._blocks) block.upload(token);
    if (!this._current || !this._matches(this._current)) this._current = this._findGroup();
    this.group = this._current.group;
    return this.group;
  }

  /** Notes the object behind a binding and its version, and creates it on the GPU if need be. */
  private _look({ binding, spec }: Replaceable) {
    if ('uniformBuffer' in spec) {
      this._objects[binding] = resolve(spec.uniformBuffer);
      return;
    }
    const resource = resolve('storage' in spec ? spec.storage : textureOf(spec));
    if ('version' in resource) {
      resource.getGPU();
      this._versions[binding] = resource.version;
    } else {
      this._versions[binding] = 0;
    }
    this._objects[binding] = resource;
  }

  private _matches({ objects, versions }: CachedGroup): boolean {
    for (let i = 0; i < objects.length; i++) {
      if (objects[i] !== this._objects[i] || versions[i] !== this._versions[i]) return false;
    }
    return true;
  }

  // Apart from its caller, which runs for every draw: a closure there would cost memory each time.
  private _findGroup(): CachedGroup {
    return this._cache.find(entry => this._matches(entry)) ?? this._createGroup();
  }

  private _createGroup(): CachedGroup {
    const group = GPU.requireDevice().createBindGroup({
      label: this.label,
      layout: this.layout,
      entries: this._specs.map((spec, binding) => ({ binding, resource: bindingResource(spec) })),
    });
    const entry = { objects: [...this._objects], versions: [...this._versions], group };
    this._cache.unshift(entry);
    this._cache.length = Math.min(this._cache.length, CACHED_GROUPS);
    return entry;
  }
}

const layouts = new Map<string, GPUBindGroupLayout>();

/** One layout object for equal entries, so that programs can share bind groups. */
export function cachedBindGroupLayout(entries: GPUBindGroupLayoutEntry[], label: string): GPUBindGroupLayout {
  const key = JSON.stringify(entries);
  let layout = layouts.get(key);
  if (!layout) {
    layout = GPU.requireDevice().createBindGroupLayout({ label, entries });
    layouts.set(key, layout);
  }
  return layout;
}

/** The samplers that every program finds beside `frame`, by their names in WGSL. */
export const FRAME_SAMPLERS = {
  smpLinearRepeat: { sampler: 'linearRepeat' },
  smpLinearClamp: { sampler: 'linearClamp' },
  smpLinearMirror: { sampler: 'linearMirror' },
  smpAnisoRepeat: { sampler: 'anisoRepeat' },
  smpAnisoClamp: { sampler: 'anisoClamp' },
  smpAniso4Repeat: { sampler: 'aniso4Repeat' },
  smpNearestClamp: { sampler: 'nearestClamp', samplerType: 'non-filtering' },
  smpNearestRepeat: { sampler: 'nearestRepeat', samplerType: 'non-filtering' },
  smpShadow: { sampler: 'shadow', samplerType: 'comparison' },
} satisfies Record<string, { sampler: SamplerName; samplerType?: GPUSamplerBindingType }>;

const frameSets = {
  render: new WeakMap<UniformBlock, BindingSet>(),
  compute: new WeakMap<UniformBlock, BindingSet>(),
};

/** Group 0 of every program: a view's frame block and the shared samplers. */
export function frameBindingSet(block: UniformBlock = frameBlock, stage: ShaderStage = 'render'): BindingSet {
  let set = frameSets[stage].get(block);
  if (!set) {
    const label = `group0-${block === frameBlock ? stage : block.label}`;
    set = new BindingSet({ frame: { uniform: block }, ...FRAME_SAMPLERS }, stage, label);
    frameSets[stage].set(block, set);
  }
  return set;
}

const STORAGE_ACCESS = { write: 'write-only', read: 'read-only', read_write: 'read-write' } as const;

function resolve<T extends object>(source: Source<T>): T {
  return typeof source === 'function' ? source() : source;
}

function fixedResource(spec: BindingSpec): unknown {
  if ('uniform' in spec) return spec.uniform;
  return 'sampler' in spec ? spec.sampler : undefined;
}

function textureOf(spec: StorageTextureSpec | TextureSpec): Source<GpuTexture> {
  return 'texture' in spec ? spec.texture : spec.storageTexture;
}

function isStorageBuffer(source: StorageBuffer | GPUBuffer): source is StorageBuffer {
  return 'isStorageBuffer' in source;
}

function storageType(name: string, spec: StorageSpec): string {
  if (spec.wgslType) return spec.wgslType;
  const source = spec.type ? undefined : resolve(spec.storage);
  const type = spec.type ?? (source && isStorageBuffer(source) ? source.type : undefined);
  if (!type) throw new Error(`binding ${name}: a plain buffer needs a type`);
  return `array<${type}>`;
}

function storageDimension(spec: StorageTextureSpec): GPUTextureViewDimension {
  return spec.viewDimension ?? spec.view?.dimension ?? resolve(spec.storageTexture).defaultViewDimension;
}

function sampledType(
  texture: GpuTexture,
  sampleType: GPUTextureSampleType,
  viewDimension: GPUTextureViewDimension,
): string {
  // Depth can also be read as plain numbers.
  if (texture.isDepth && sampleType === 'unfilterable-float') {
    return `texture_${viewDimension.replace('-', '_')}<f32>`;
  }
  return texture.wgslType(viewDimension);
}

function narrow({ layout }: BindingDescription, stage: 'vertex' | 'fragment' | undefined) {
  if (!stage) return;
  const flag = stage === 'vertex' ? GPUShaderStage.VERTEX : GPUShaderStage.FRAGMENT;
  if (layout.visibility & flag) layout.visibility = flag;
}

function demote({ layout, declaration, block }: BindingDescription): BindingDescription {
  return {
    layout: { visibility: layout.visibility, buffer: { type: 'read-only-storage' } },
    declaration: declaration.replace('var<uniform>', 'var<storage, read>'),
    block,
  };
}
