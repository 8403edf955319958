import '../../render/assetHooks.ts';
import type { DecodedImage } from '../../render/assetHooks.ts';
import { decodeImage } from '../../render/decodeImage.ts';

export async function fetchStallFile(url: string): Promise<ArrayBuffer> {
  if (globalThis.__assetFile) return globalThis.__assetFile(url);
  const response = await fetch(url);
  if (!response.ok) throw new Error(`StallKit: ${url} ${response.status}`);
  return response.arrayBuffer();
}

export async function loadStallImage(url: string): Promise<DecodedImage> {
  const bytes = new Uint8Array(await fetchStallFile(url));
  return decodeImage(bytes, url.endsWith('.png') ? 'image/png' : 'image/jpeg');
}
