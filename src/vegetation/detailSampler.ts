import { terrainDetailImage } from '../terrain/terrainDetailImage.ts';

/** Reads a channel (0 to 3) of the ground's detail texture, as the shaders see it without mip levels: 0 to 1. */
export function detailSampler(): (u: number, v: number, channel: number) => number {
  const { data, width } = terrainDetailImage();
  // Its width is a power of two, so that wrapping is one operation.
  const wrap = width - 1;
  return (u, v, channel) => {
    const x = u * width - 0.5;
    const y = v * width - 0.5;
    const column = Math.floor(x);
    const row = Math.floor(y);
    const fx = x - column;
    const fy = y - row;
    const left = (column & wrap) * 4 + channel;
    const right = ((column + 1) & wrap) * 4 + channel;
    const low = (row & wrap) * width * 4;
    const high = ((row + 1) & wrap) * width * 4;
    const near = data[low + left] + (data[low + right] - data[low + left]) * fx;
    const far = data[high + left] + (data[high + right] - data[high + left]) * fx;
    return (near + (far - near) * fy) / 255;
  };
}
