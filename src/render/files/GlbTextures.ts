/*
 * Turns the images embedded in a GLB file into mipmapped GPU textures on demand. A request is
 * resolved from texture to image, then looked up among the promises already made; a miss starts
 * decoding and upload.
 */
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import type { ParsedGlb } from '../skinned/skinnedGlb.ts';
import { decodeImage } from './decodeImage.ts';

/** The textures of a GLB file, each decoded once per colour space. */
export class GlbTextures {
  private readonly _gltf: ParsedGlb;
  private readonly _loading = new Map<string, Promise<GpuTexture>>();

  constructor(gltf: ParsedGlb) {
    this._gltf = gltf;
  }

  /** `isColor` tells sRGB colours from plain numbers such as normals. */
  async load(reference: { index: number } | undefined, isColor: boolean): Promise<GpuTexture | undefined> {
    if (!reference) return undefined;
    const image = this._gltf.textures[reference.index]?.source;
    if (image === undefined) throw new Error(`GLB: texture ${reference.index} has no image`);
    const format = isColor ? 'rgba8unorm-srgb' : 'rgba8unorm';
    // Keyed by image, not by texture, so textures that use the same image share one GPU texture.
    // The format is part of the key because sRGB and plain reads need separate ones.
    const key = `${image} ${format}`;
    let texture = this._loading.get(key);
    if (!texture) {
      texture = this._create(image, format);
      // The promise is stored before anything is awaited, so a second request during decoding
      // joins the first.
      this._loading.set(key, texture);
    }
    return texture;
  }

  private async _create(image: number, format: GPUTextureFormat): Promise<GpuTexture> {
    const { bytes, mimeType = 'image/png' } = this._gltf.images[image] ?? {};
    if (!bytes) throw new Error(`GLB: image ${image} is not embedded`);
    const { data, width, height } = await decodeImage(bytes, mimeType);
    const texture = new GpuTexture({
      label: `char${image}`,
      width,
      height,
      format,
      mips: true,
      usage: ['sample', 'copyDst'],
      sampler: 'anisoRepeat',
      data,
    });
    generateMipmaps(texture);
    return texture;
  }
}
