/*
 * Hands image files to a single worker, started on first need, and matches its answers to callers
 * by number. A host's own decoder, if set, takes over entirely.
 */
import type { DecodedImage } from './assetHooks.ts';
import type { ImageAnswer, ImageRequest } from './imageWorker.ts';

const waiting = new Map<number, { resolve(image: DecodedImage): void; reject(error: Error): void }>();
let worker: Worker | undefined;
let count = 0;

/** Decodes a PNG or JPEG to RGBA8, with its colours and alpha exactly as stored. */
export async function decodeImage(bytes: Uint8Array<ArrayBuffer>, mimeType: string): Promise<DecodedImage> {
  if (globalThis.__assetImage) return globalThis.__assetImage(bytes, mimeType);
  worker ??= startWorker();
  const request: ImageRequest = { id: count++, file: new Blob([bytes], { type: mimeType }) };
  // The executor runs at once, so the caller is listed before the request is posted.
  const image = new Promise<DecodedImage>((resolve, reject) => waiting.set(request.id, { resolve, reject }));
  worker.postMessage(request);
  return image;
}

function startWorker(): Worker {
  const started = new Worker(new URL('./imageWorker.ts', import.meta.url), { type: 'module' });
  started.addEventListener('message', ({ data }: MessageEvent<ImageAnswer>) => {
    const asker = waiting.get(data.id);
    waiting.delete(data.id);
    if ('image' in data) asker?.resolve(data.image);
    else asker?.reject(new Error(data.error));
  });
  // This event names no request, so all who wait are refused. Clearing `worker` lets the next call
  // start a new one.
  started.addEventListener('error', ({ message }) => {
    for (const { reject } of waiting.values()) reject(new Error(`decodeImage: ${message}`));
    waiting.clear();
    worker = undefined;
  });
  return started;
}
