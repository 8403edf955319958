/*
 * Loads one map of each scanned model and packs them into a single mipmapped texture. The images
 * keep the order of scanAssets, which is also the order by which mergeLevel shifts the texture
 * coordinates, so the two must change together.
 */
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import type { DecodedImage } from '../../render/files/assetHooks.ts';
import { loadImagePixels } from './debrisFiles.ts';
import { scanAssets } from './scanAssets.ts';

export type ScanMap = 'albedo' | 'normal' | 'arm';

/** The maps of one kind of all four models, each in its quarter of one texture. */
export async function loadAtlas(folder: string, kind: ScanMap): Promise<GpuTexture> {
  const images = await Promise.all(
    scanAssets.map(({ file }) => loadImagePixels(`${folder}${file}_${kind}.jpg`)),
  );
  const side = 2 * images[0].width;
  // Albedo holds colours, so sampling has to turn it from sRGB to linear. The other maps hold
  // plain numbers, which that conversion would distort.
  const texture = new GpuTexture({
    label: `debrisScan_${kind}`,
    width: side,
    height: side,
    format: kind === 'albedo' ? 'rgba8unorm-srgb' : 'rgba8unorm',
    mips: true,
    usage: ['sample', 'copyDst'],
    sampler: 'anisoClamp',
    data: joinImages(images),
  });
  generateMipmaps(texture);
  return texture;
}

/** Four square images of one size: two above, two below. */
function joinImages(images: readonly DecodedImage[]): Uint8Array {
  const side = images[0].width;
  const row = 4 * side;
  const joined = new Uint8Array(4 * row * side);
  images.forEach(({ data, width, height }, k) => {
    if (width !== side || height !== side)
      throw new Error(`ScannedDebris: a map of ${width} × ${height} beside ${side}`);
    for (let y = 0; y < side; y++) {
      // A row of the atlas is two image rows long. With side 4, image 3 starts at byte 2 * 16 * 4
      // + 16 = 144, which is row 4, column 4.
      const to = 2 * row * (y + side * (k >> 1)) + row * (k & 1);
      joined.set(data.subarray(y * row, (y + 1) * row), to);
    }
  });
  return joined;
}
