import { formatInfo, GPU, type SamplerName, sampleTypeOf } from './GPU.ts';

export type TextureDimension = '2d' | '2d-array' | 'cube' | '3d';

const USAGE_FLAGS = {
  sample: 'TEXTURE_BINDING',
  render: 'RENDER_ATTACHMENT',
  storage: 'STORAGE_BINDING',
  copySrc: 'COPY_SRC',
  copyDst: 'COPY_DST',
} as const;

export type TextureUsage = keyof typeof USAGE_FLAGS;

/** Tightly packed texels, or whole words of a buffer. */
export type GpuData = ArrayBuffer | ArrayBufferView;

export interface GpuTextureOptions {
  label?: string;
  name?: string;
  width?: number;
  height?: number;
  /** Array layers, or slices of a 3d texture. */
  depth?: number;
  dimension?: TextureDimension;
  format?: GPUTextureFormat;
  /** True for the whole chain, or a number of levels. */
  mips?: boolean | number;
  sampleCount?: number;
  usage?: readonly TextureUsage[];
  /** The sampler that the owner means to read the texture with. */
  sampler?: SamplerName;
  /** Texels of level 0, uploaded when the texture is created. */
  data?: GpuData;
}

export interface TextureRegion {
  mip?: number;
  layer?: number;
  layers?: number;
  x?: number;
  y?: number;
  width?: number;
  height?: number;
}

let count = 0;

/** A texture that is described first and created at its first use; a resize replaces it. */
export class GpuTexture {
  readonly isTexture = true;
  readonly id = count++;
  readonly label: string;
  readonly dimension: TextureDimension;
  readonly format: GPUTextureFormat;
  readonly mipsOption: boolean | number;
  readonly sampleCount: number;
  readonly usageList: readonly TextureUsage[];
  readonly sampler: SamplerName;
  width: number;
  height: number;
  depth: number;
  gpu: GPUTexture | null = null;
  /** Rises whenever the GPU's texture is created or destroyed, so that bind groups notice. */
  version = 0;
  pendingData: GpuData | null;
  private readonly _views = new Map<string, GPUTextureView>();
  private _targetView: GPUTextureView | undefined;

  constructor(options: GpuTextureOptions = {}) {
    this.label = options.label ?? options.name ?? `texture${this.id}`;
    this.width = options.width || 1;
    this.height = options.height || 1;
    this.dimension = options.dimension ?? '2d';
    this.depth = options.depth || (this.dimension === 'cube' ? 6 : 1);
    this.format = options.format ?? 'rgba8unorm';
    this.mipsOption = options.mips ?? false;
    this.sampleCount = options.sampleCount ?? 1;
    this.usageList = options.usage ?? ['sample', 'copyDst'];
    this.sampler = options.sampler ?? 'linearClamp';
    this.pendingData = options.data ?? null;
  }

  get mipLevelCount(): number {
    if (typeof this.mipsOption === 'number') return this.mipsOption;
    if (!this.mipsOption) return 1;
    const slices = this.dimension === '3d' ? this.depth : 1;
    return Math.floor(Math.log2(Math.max(this.width, this.height, slices))) + 1;
  }

  get usage(): GPUTextureUsageFlags {
    let usage = 0;
    for (const word of this.usageList) usage |= GPUTextureUsage[USAGE_FLAGS[word]];
    // Each level is drawn from the one above it.
    if (this.mipLevelCount > 1) usage |= GPUTextureUsage.RENDER_ATTACHMENT | GPUTextureUsage.TEXTURE_BINDING;
    return usage;
  }

  get isDepth(): boolean {
    return this.format.startsWith('depth');
  }

  get sampleType(): GPUTextureSampleType {
    return sampleTypeOf(this.format);
  }

  get defaultViewDimension(): TextureDimension {
    return this.dimension;
  }

  wgslType(viewDimension: GPUTextureViewDimension = this.defaultViewDimension): string {
    const dimension = viewDimension.replace('-', '_');
    const sample = this.sampleType;
    if (sample === 'depth') return `texture_depth_${dimension}`;
    const element = sample === 'uint' ? 'u32' : sample === 'sint' ? 'i32' : 'f32';
    return `texture_${dimension}<${element}>`;
  }

  getGPU(): GPUTexture {
    return this.gpu ?? this._create();
  }

  /** The top level as a pass draws into it; asked for in every frame. */
  get targetView(): GPUTextureView {
    this.getGPU();
    this._targetView ??= this.view({ dimension: '2d', baseMipLevel: 0, mipLevelCount: 1 });
    return this._targetView;
  }

  view(description?: GPUTextureViewDescriptor): GPUTextureView {
    const texture = this.getGPU();
    const key = description ? JSON.stringify(description) : '';
    let view = this._views.get(key);
    if (!view) {
      view = texture.createView({
        dimension: this.defaultViewDimension,
        ...description,
        label: this.label + key,
      });
      this._views.set(key, view);
    }
    return view;
  }

  /** Replaces the texture by an empty one of the new size; false when it has that size already. */
  resize(width: number, height: number, depth = this.depth): boolean {
    const newWidth = Math.max(1, Math.trunc(width));
    const newHeight = Math.max(1, Math.trunc(height));
    const old = this.gpu;
    if (old && newWidth === this.width && newHeight === this.height && depth === this.depth) return false;
    this.width = newWidth;
    this.height = newHeight;
    this.depth = depth;
    // Passes recorded earlier in this frame still use the old texture.
    if (old) GPU.onSubmit(null, () => old.destroy());
    this._create();
    return true;
  }

  upload(data: GpuData, region: TextureRegion = {}) {
    const texture = this.getGPU();
    const { mip = 0, layer = 0, x = 0, y = 0 } = region;
    const width = region.width ?? Math.max(1, this.width >> mip);
    const height = region.height ?? Math.max(1, this.height >> mip);
    const layers =
      region.layers ?? (this.dimension === '3d' ? Math.max(1, this.depth >> mip) : this.depth - layer);
    GPU.requireDevice().queue.writeTexture(
      { texture, mipLevel: mip, origin: [x, y, layer] },
      data,
      { bytesPerRow: width * formatInfo(this.format).bytes, rowsPerImage: height },
      [width, height, layers],
    );
  }

  destroy() {
    if (!this.gpu) return;
    this.gpu.destroy();
    this.gpu = null;
    this.version++;
  }

  private _create(): GPUTexture {
    const texture = GPU.requireDevice().createTexture({
      label: this.label,
      size: [this.width, this.height, this.depth],
      dimension: this.dimension === '3d' ? '3d' : '2d',
      format: this.format,
      mipLevelCount: this.mipLevelCount,
      sampleCount: this.sampleCount,
      usage: this.usage,
    });
    this.gpu = texture;
    this._views.clear();
    this._targetView = undefined;
    this.version++;
    const data = this.pendingData;
    this.pendingData = null;
    if (data) this.upload(data);
    return texture;
  }
}
