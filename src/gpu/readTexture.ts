import { formatInfo, GPU } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';

/** Rows of a texture copy start at multiples of this. */
const ROW_ALIGNMENT = 256;

export interface ReadTextureOptions {
  mip?: number;
  layer?: number;
  bytesPerTexel?: number;
}

/**
 * Fetches one level of one layer as tightly packed rows. It submits the frame's commands and waits for
 * them: a tool for between the frames.
 */
export async function readTexture(texture: GpuTexture, options: ReadTextureOptions = {}) {
  const { mip = 0, layer = 0, bytesPerTexel = formatInfo(texture.format).bytes } = options;
  const width = Math.max(1, texture.width >> mip);
  const height = Math.max(1, texture.height >> mip);
  const rowBytes = width * bytesPerTexel;
  const bytesPerRow = Math.ceil(rowBytes / ROW_ALIGNMENT) * ROW_ALIGNMENT;
  const buffer = GPU.requireDevice().createBuffer({
    size: bytesPerRow * height,
    usage: GPUBufferUsage.MAP_READ | GPUBufferUsage.COPY_DST,
  });
  try {
    GPU.getEncoder().copyTextureToBuffer(
      { texture: texture.getGPU(), mipLevel: mip, origin: [0, 0, layer] },
      { buffer, bytesPerRow, rowsPerImage: height },
      [width, height, 1],
    );
    GPU.submit();
    await buffer.mapAsync(GPUMapMode.READ);
    const padded = new Uint8Array(buffer.getMappedRange());
    const data = new Uint8Array(rowBytes * height);
    for (let row = 0; row < height; row++) {
      const start = row * bytesPerRow;
      data.set(padded.subarray(start, start + rowBytes), row * rowBytes);
    }
    return { data, width, height };
  } finally {
    buffer.destroy();
  }
}
