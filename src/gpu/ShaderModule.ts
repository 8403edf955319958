import type { SamplerName } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';
import type { StorageBuffer } from './StorageBuffer.ts';
import type { UniformBlock } from './UniformBlock.ts';

/** A function is asked at every use, so a binding can follow an object that is replaced later. */
export type Source<T> = T | (() => T);

export interface UniformSpec {
  uniform: UniformBlock;
}

export interface UniformBufferSpec {
  uniformBuffer: Source<GPUBuffer>;
  wgslType: string;
}

export interface StorageSpec {
  storage: Source<StorageBuffer | GPUBuffer>;
  access?: 'read' | 'read_write';
  /** Element type; the buffer's own when it has one. */
  type?: string;
  /** The whole type, in place of an unsized array of `type`. */
  wgslType?: string;
  /** Bytes. */
  offset?: number;
  size?: number;
}

export interface StorageTextureSpec {
  storageTexture: Source<GpuTexture>;
  access?: 'write' | 'read' | 'read_write';
  viewDimension?: GPUTextureViewDimension;
  mip?: number;
  view?: GPUTextureViewDescriptor;
}

export interface TextureSpec {
  texture: Source<GpuTexture>;
  viewDimension?: GPUTextureViewDimension;
  view?: GPUTextureViewDescriptor;
  sampleType?: GPUTextureSampleType;
  wgslType?: string;
}

export interface SamplerSpec {
  sampler: SamplerName | GPUSampler;
  samplerType?: GPUSamplerBindingType;
}

/** What a shader binds under a name. */
export type BindingSpec =
  UniformSpec | UniformBufferSpec | StorageSpec | StorageTextureSpec | TextureSpec | SamplerSpec;

export type BindingSpecs = Readonly<Record<string, BindingSpec>>;

/** Optional partners may be listed as they are. */
export type ModuleList = readonly (ShaderModule | null | undefined | false)[];

export interface ShaderModuleOptions {
  name?: string;
  deps?: ModuleList;
  code?: string;
  bindings?: BindingSpecs;
  /** A block that the module binds under `uniformName`, or else its struct's name in lower case. */
  uniforms?: UniformBlock;
  uniformName?: string;
}

let nextId = 0;

/** A named piece of WGSL with what it needs: other pieces and bound resources. */
export class ShaderModule {
  readonly isShaderModule = true;
  readonly id = nextId++;
  readonly name: string;
  readonly deps: readonly ShaderModule[];
  readonly code: string;
  readonly bindings: BindingSpecs;

  constructor({ name, deps = [], code = '', bindings, uniforms, uniformName }: ShaderModuleOptions) {
    this.name = name ?? `module${this.id}`;
    this.deps = deps.filter(dep => !!dep);
    this.code = code;
    this.bindings = uniforms
      ? { ...bindings, [uniformName ?? lowerFirst(uniforms.structName)]: { uniform: uniforms } }
      : { ...bindings };
  }
}

/** Every module once, each after the ones it needs. */
export function resolveModules(list: ModuleList): ShaderModule[] {
  const visited = new Set<ShaderModule>();
  const ordered: ShaderModule[] = [];
  const visit = (module: ModuleList[number]) => {
    if (!module || visited.has(module)) return;
    visited.add(module);
    module.deps.forEach(visit);
    ordered.push(module);
  };
  list.forEach(visit);
  return ordered;
}

function lowerFirst(text: string): string {
  return text.charAt(0).toLowerCase() + text.slice(1);
}
