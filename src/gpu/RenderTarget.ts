/*
 * Groups colour textures and an optional depth texture at one common size, so that a pass can draw
 * into them together. The constructor only describes the textures; the GPU makes each one at its
 * first use or at a change of size. The texture objects live as long as the target, so holders
 * keep their references, but views taken before a resize belong to the replaced GPU texture.
 */
import { GpuTexture, type TextureUsage } from './GpuTexture.ts';

export interface ColorAttachment {
  format: GPUTextureFormat;
  name?: string;
  mips?: boolean | number;
  usage?: readonly TextureUsage[];
}

export interface RenderTargetOptions {
  colors?: readonly (GPUTextureFormat | ColorAttachment)[];
  /** Format of the depth texture; none without it. */
  depth?: GPUTextureFormat;
  label?: string;
  mips?: boolean | number;
  usage?: readonly TextureUsage[];
  depthUsage?: readonly TextureUsage[];
}

const ALL_BUT_STORAGE: readonly TextureUsage[] = ['sample', 'render', 'copySrc', 'copyDst'];

/**
 * Cuts off the fraction and lifts anything below one to 1, since WebGPU refuses an empty texture:
 * 1279.8 gives 1279 and 0 gives 1.
 */
function wholeSize(size: number): number {
  return Math.max(1, Math.trunc(size));
}

/** The textures that a pass draws into, kept at one common size. */
export class RenderTarget {
  readonly label: string;
  readonly textures: readonly GpuTexture[];
  readonly depthTexture: GpuTexture | undefined;
  readonly formats: readonly GPUTextureFormat[];
  width: number;
  height: number;

  constructor(width: number, height: number, options: RenderTargetOptions = {}) {
    const {
      colors = ['rgba16float'],
      depth,
      label = 'rt',
      mips = false,
      usage = ALL_BUT_STORAGE,
      depthUsage = ALL_BUT_STORAGE,
    } = options;
    this.label = label;
    this.width = wholeSize(width);
    this.height = wholeSize(height);
    const size = { width: this.width, height: this.height };
    // A bare format takes the target's mips and usage; without a name, the second entry of a
    // default target is labelled rt.1.
    this.textures = colors.map((entry, index) => {
      const color: ColorAttachment = typeof entry === 'string' ? { format: entry } : entry;
      return new GpuTexture({
        ...size,
        label: `${label}.${color.name ?? index}`,
        format: color.format,
        mips: color.mips ?? mips,
        usage: color.usage ?? usage,
      });
    });
    this.formats = this.textures.map(texture => texture.format);
    // The target's mips option is not passed on, so the depth texture has a single level.
    this.depthTexture =
      depth && new GpuTexture({ ...size, label: `${label}.depth`, format: depth, usage: depthUsage });
  }

  /** The first colour texture. */
  get texture(): GpuTexture {
    const first = this.textures[0];
    if (!first) throw new Error(`RenderTarget ${this.label}: no colour texture`);
    return first;
  }

  /** The depth texture of a target that was made with one. */
  get depth(): GpuTexture {
    if (!this.depthTexture) throw new Error(`RenderTarget ${this.label}: no depth texture`);
    return this.depthTexture;
  }

  /** False when the target has that size already. */
  setSize(width: number, height: number): boolean {
    const newWidth = wholeSize(width);
    const newHeight = wholeSize(height);
    if (newWidth === this.width && newHeight === this.height) return false;
    this.width = newWidth;
    this.height = newHeight;
    // The old contents are not carried over, and a texture that was not yet in use is created
    // here.
    for (const texture of this.textures) texture.resize(newWidth, newHeight);
    this.depthTexture?.resize(newWidth, newHeight);
    return true;
  }
}
