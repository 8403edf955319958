import { GpuTexture } from '../gpu/GpuTexture.ts';
import type { TerrainData } from './TerrainData.ts';

const textures = new WeakMap<TerrainData, GpuTexture>();

/** The island's heights on the graphics card, in metres: uploaded once and shared. Ask when the ground is finished. */
export function terrainHeightTexture(terrain: TerrainData): GpuTexture {
  let texture = textures.get(terrain);
  if (!texture) {
    texture = new GpuTexture({
      label: 'terrainHeights',
      width: terrain.res,
      height: terrain.res,
      format: 'r32float',
      data: terrain.heights as Float32Array<ArrayBuffer>,
    });
    texture.getGPU();
    textures.set(terrain, texture);
  }
  return texture;
}
