import { GpuTexture } from '../gpu/GpuTexture.ts';
import { generateMipmaps } from '../gpu/generateMipmaps.ts';
import type { TextureSpec } from '../gpu/ShaderModule.ts';
import { type DetailImage, terrainDetailImage } from './terrainDetailImage.ts';

/** The detail texture with its pixels, for those who sample it on the CPU. */
export type TerrainDetailTexture = GpuTexture & {
  readonly image: DetailImage;
  /** Milliseconds that drawing it took. */
  readonly userData: { readonly ms: number };
};

let detail: TerrainDetailTexture | undefined;
let binding: TextureSpec | undefined;

/** The ground's close-up texture, drawn once per run and shared. */
export function terrainDetailTexture(): TerrainDetailTexture {
  if (detail) return detail;
  const start = performance.now();
  const image = terrainDetailImage();
  const texture = new GpuTexture({
    label: 'terrainDetail',
    ...image,
    mips: true,
    sampler: 'aniso4Repeat',
  });
  texture.getGPU();
  generateMipmaps(texture);
  detail = Object.assign(texture, {
    image,
    userData: { ms: performance.now() - start },
  });
  return detail;
}

/** One description for every module that binds the texture, so that programs may include several of them. */
export function terrainDetailBinding(): TextureSpec {
  binding ??= { texture: terrainDetailTexture() };
  return binding;
}
