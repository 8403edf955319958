/*
 * Fetches stall files under one common label and decodes images, taking any whose URL does not end
 * in exactly `.png` for JPEG.
 */
import type { DecodedImage } from '../../render/files/assetHooks.ts';
import { decodeImage } from '../../render/files/decodeImage.ts';
import { fetchAsset } from '../../render/files/fetchAsset.ts';

export function fetchStallFile(url: string): Promise<ArrayBuffer> {
  return fetchAsset('StallKit', url);
}

export async function loadStallImage(url: string): Promise<DecodedImage> {
  const bytes = new Uint8Array(await fetchStallFile(url));
  return decodeImage(bytes, url.endsWith('.png') ? 'image/png' : 'image/jpeg');
}
