import type { DecodedImage } from '../../render/files/assetHooks.ts';
import { decodeImage } from '../../render/files/decodeImage.ts';
import { fetchAsset } from '../../render/files/fetchAsset.ts';

declare global {
  /** A page's host may supply the files of the debris, and its decoded images, by their addresses. */
  var __debrisFile: ((url: string) => ArrayBuffer | Promise<ArrayBuffer>) | undefined;
  var __debrisImage: ((url: string) => DecodedImage | Promise<DecodedImage>) | undefined;
}

export async function fetchDebrisFile(url: string): Promise<ArrayBuffer> {
  return globalThis.__debrisFile ? globalThis.__debrisFile(url) : fetchAsset('ScannedDebris', url);
}

/** RGBA8, rows from the top. */
export async function loadImagePixels(url: string): Promise<DecodedImage> {
  if (globalThis.__debrisImage) return globalThis.__debrisImage(url);
  return decodeImage(new Uint8Array(await fetchAsset('ScannedDebris', url)), 'image/jpeg');
}
