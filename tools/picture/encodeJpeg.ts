/*
 * Turns RGB bytes into a JPEG file through jpeg-js.
 */
import { encode } from 'jpeg-js';

/** Rows of RGB bytes from the top. */
export interface Picture {
  width: number;
  height: number;
  rgb: Uint8Array;
}

export function encodeJpeg({ width, height, rgb }: Picture, quality: number): Buffer {
  // The encoder takes four bytes a texel; the fourth stays at 255 and only the colours are copied.
  const data = new Uint8Array(4 * width * height).fill(255);
  for (let from = 0, to = 0; from < rgb.length; from += 3, to += 4) {
    for (let channel = 0; channel < 3; channel++) data[to + channel] = rgb[from + channel];
  }
  return encode({ width, height, data }, quality).data;
}
