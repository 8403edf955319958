/*
 * Fetches a PNG, decodes its pixels on the CPU, hands them to a `GpuTexture` and has the smaller
 * levels generated before returning it. With `srgb`, sampling yields linear colour; otherwise the
 * stored values arrive unconverted.
 */
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { fetchAsset } from '../../render/files/fetchAsset.ts';
import { decodePNG } from './decodePNG.ts';

/** A map of the skin with all its levels; `srgb` for colours. */
export async function loadPngTexture(url: string, srgb: boolean): Promise<GpuTexture> {
  const { width, height, data } = await decodePNG(new Uint8Array(await fetchAsset('Whale', url)));
  const texture = new GpuTexture({
    label: url.split('/').at(-1),
    width,
    height,
    format: srgb ? 'rgba8unorm-srgb' : 'rgba8unorm',
    mips: true,
    usage: ['sample', 'copyDst'],
    sampler: 'anisoClamp',
    data,
  });
  texture.getGPU();
  generateMipmaps(texture);
  return texture;
}
