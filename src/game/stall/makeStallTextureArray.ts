import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { DecodedImage } from '../../render/files/assetHooks.ts';

/** One layer for each image; they must all be as large as the first. Only level 0 is filled. */
export function makeStallTextureArray(
  label: string,
  images: readonly DecodedImage[],
  isColor: boolean,
): GpuTexture {
  const [{ width, height }] = images;
  const layerBytes = width * height * 4;
  const data = new Uint8Array(layerBytes * images.length);
  images.forEach((image, i) => {
    if (image.width !== width || image.height !== height) {
      throw new Error(`StallKit: ${label} layer ${i} is ${image.width}x${image.height}`);
    }
    data.set(image.data, layerBytes * i);
  });
  return new GpuTexture({
    label,
    width,
    height,
    depth: images.length,
    dimension: '2d-array',
    format: isColor ? 'rgba8unorm-srgb' : 'rgba8unorm',
    mips: true,
    usage: ['sample', 'copyDst'],
    data,
  });
}
