/*
 * Downloads a texture once and then answers from that copy in memory, so a test can probe many
 * texels after a single await.
 */
import { DataUtils } from 'three';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import { type ReadTextureOptions, readTexture } from '../gpu/readTexture.ts';

/** Fetches a texture and returns a function that gives a texel's numbers. */
export async function readTexels(texture: GpuTexture, options?: ReadTextureOptions) {
  const { data, width, height } = await readTexture(texture, options);
  const numbers = numbersOf(texture.format, data);
  // Counts the channels from the amount of data, which holds while rows come without padding: 64
  // numbers for 4 × 4 texels make 4.
  const channels = numbers.length / (width * height);
  return (x: number, y: number) => {
    const start = (y * width + x) * channels;
    return [...numbers.slice(start, start + channels)];
  };
}

function numbersOf(format: GPUTextureFormat, data: Uint8Array<ArrayBuffer>): Float32Array | Uint8Array {
  if (format.includes('16float')) {
    return Float32Array.from(new Uint16Array(data.buffer), DataUtils.fromHalfFloat);
  }
  return format.includes('32float') ? new Float32Array(data.buffer) : data;
}
