// Reads pictures back beside the game's own thread, which would miss frames over the large ones.
import type { DecodedImage } from './assetHooks.ts';
import { readPixels } from './readPixels.ts';

export interface ImageRequest {
  id: number;
  file: Blob;
}

export type ImageAnswer = { id: number } & ({ image: DecodedImage } | { error: string });

addEventListener('message', async ({ data: { id, file } }: MessageEvent<ImageRequest>) => {
  try {
    const image = await readPixels(file);
    answer({ id, image }, [image.data.buffer]);
  } catch (error) {
    answer({ id, error: String(error) });
  }
});

function answer(message: ImageAnswer, transfer: Transferable[] = []) {
  postMessage(message, { transfer });
}
