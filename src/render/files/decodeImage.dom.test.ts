/*
 * Runs real encoding and decoding in a browser and compares texels, including requests that
 * overlap and one that fails.
 */
import { expect, it } from 'vitest';
import { decodeImage } from './decodeImage.ts';

/**
 * The height follows from four numbers per texel: 8 numbers at width 2 give 1 row. The blob is a
 * PNG by default, which loses nothing.
 */
async function encode(texels: readonly number[], width: number): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = new OffscreenCanvas(width, texels.length / 4 / width);
  canvas.getContext('2d')?.putImageData(new ImageData(new Uint8ClampedArray(texels), width), 0, 0);
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
}

it('hands out the texels as stored, to everyone who asked at once', async () => {
  // The half-transparent green would come back near 64 instead of 128 if it were premultiplied.
  const pictures = [
    [255, 0, 0, 255, 0, 128, 0, 128],
    [1, 2, 3, 255, 250, 251, 252, 255],
  ];
  const images = await Promise.all(
    pictures.map(async texels => decodeImage(await encode(texels, 2), 'image/png')),
  );
  expect(images.map(({ data }) => [...data])).toEqual(pictures);
  expect(images[0]).toMatchObject({ width: 2, height: 1 });
});

it('refuses what is no picture, and goes on with the next', async () => {
  await expect(decodeImage(new Uint8Array([1, 2, 3]), 'image/png')).rejects.toThrow();
  expect((await decodeImage(await encode([9, 8, 7, 255], 1), 'image/png')).width).toBe(1);
});
