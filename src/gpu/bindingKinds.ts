/*
 * Turns a binding's spec into a layout entry with its matching WGSL declaration
 * (`describeBinding`) and into the resource that fills the slot (`bindingResource`). Both tell the
 * kind by the key that the spec holds, so a new kind needs a branch in each. A source given as a
 * function is called anew at each resolve, so the resource behind a binding can change between
 * calls. Layout, shader text and view have to agree on dimension and format, or WebGPU rejects the
 * pipeline or the bind group.
 */
import { GPU } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';
import type { BindingSpec, Source, StorageSpec, StorageTextureSpec } from './ShaderModule.ts';
import type { StorageBuffer } from './StorageBuffer.ts';
import type { UniformBlock } from './UniformBlock.ts';

export type ShaderStage = 'render' | 'compute';

const STORAGE_ACCESS = { write: 'write-only', read: 'read-only', read_write: 'read-write' } as const;

export interface BindingDescription {
  layout: Omit<GPUBindGroupLayoutEntry, 'binding'>;
  /** The WGSL declaration without its group and binding numbers. */
  declaration: string;
  block?: UniformBlock;
}

export function describeBinding(name: string, spec: BindingSpec, stage: ShaderStage): BindingDescription {
  const compute = stage === 'compute';
  // WebGPU forbids writable storage in the vertex stage, so bindings that a shader may write go to
  // the fragment or compute stage alone.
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
    // The layout has to repeat the access of the declaration: `read` becomes `read-only-storage`
    // and stays visible to the vertex stage, while `read_write` becomes `storage` for the writing
    // stage.
    return access === 'read'
      ? { layout: { visibility, buffer: { type: 'read-only-storage' } }, declaration }
      : { layout: { visibility: writer, buffer: { type: 'storage' } }, declaration };
  }
  if ('storageTexture' in spec) {
    const { format } = resolve(spec.storageTexture);
    const { access = 'write' } = spec;
    const viewDimension = storageDimension(spec);
    // WebGPU spells a dimension `2d-array`, WGSL `2d_array`.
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
    // The spec's own dimension wins, then that of its view, then the texture's default.
    // `bindingResource` lets `viewDimension` override the view in the same order.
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
    // Without an offset the whole buffer is bound, and a `size` given alone has no effect.
    return spec.offset === undefined ? { buffer } : { buffer, offset: spec.offset, size: spec.size };
  }
  if ('storageTexture' in spec) {
    const { view, mip = 0 } = spec;
    const dimension = storageDimension(spec);
    // A storage binding takes a view of exactly one mip level. An explicit `view` replaces this
    // default whole, `mip` included.
    return resolve(spec.storageTexture).view(view ?? { dimension, baseMipLevel: mip, mipLevelCount: 1 });
  }
  if ('texture' in spec) {
    const { view, viewDimension: dimension } = spec;
    // Spreading an undefined `view` is harmless and leaves just the dimension.
    return resolve(spec.texture).view(dimension ? { ...view, dimension } : view);
  }
  if ('sampler' in spec) {
    return typeof spec.sampler === 'string' ? GPU.samplers[spec.sampler] : spec.sampler;
  }
  throw new Error('unknown binding');
}

/** What a binding names, itself or by a function. */
export function resolve<T extends object>(source: Source<T>): T {
  return typeof source === 'function' ? source() : source;
}

function isStorageBuffer(source: StorageBuffer | GPUBuffer): source is StorageBuffer {
  // Tells the wrapper from a raw `GPUBuffer`, which has no such property, by presence and not by
  // value.
  return 'isStorageBuffer' in source;
}

function storageType(name: string, spec: StorageSpec): string {
  // `wgslType` is the complete type and is used as it stands; `type` is the element type, so `f32`
  // becomes `array<f32>`. The source is resolved only when the spec names neither.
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
