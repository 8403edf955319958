import type { DecodedImage } from './assetHooks.ts';

/** Decodes a PNG or JPEG to RGBA8, with its colours and alpha exactly as stored. */
export async function decodeImage(bytes: Uint8Array<ArrayBuffer>, mimeType: string): Promise<DecodedImage> {
  if (globalThis.__assetImage) return globalThis.__assetImage(bytes, mimeType);
  const blob = new Blob([bytes], { type: mimeType });
  const bitmap = await createImageBitmap(blob, { colorSpaceConversion: 'none', premultiplyAlpha: 'none' });
  const { width, height } = bitmap;
  try {
    const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
    if (!context) throw new Error('decodeImage: no 2D canvas');
    context.drawImage(bitmap, 0, 0);
    return { data: context.getImageData(0, 0, width, height).data, width, height };
  } finally {
    bitmap.close();
  }
}
