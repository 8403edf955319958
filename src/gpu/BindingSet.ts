import {
  type BindingDescription,
  bindingResource,
  describeBinding,
  resolve,
  type ShaderStage,
} from './bindingKinds.ts';
import { GPU } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';
import type {
  BindingSpec,
  BindingSpecs,
  SamplerSpec,
  Source,
  StorageTextureSpec,
  TextureSpec,
  UniformSpec,
} from './ShaderModule.ts';
import type { UniformBlock } from './UniformBlock.ts';

/** The one stage of a render program that uses a binding, by the binding's name. */
export type StageMap = ReadonlyMap<string, 'vertex' | 'fragment'>;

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

function fixedResource(spec: BindingSpec): unknown {
  if ('uniform' in spec) return spec.uniform;
  return 'sampler' in spec ? spec.sampler : undefined;
}

function textureOf(spec: StorageTextureSpec | TextureSpec): Source<GpuTexture> {
  return 'texture' in spec ? spec.texture : spec.storageTexture;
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
