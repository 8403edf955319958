import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import type { TextureSpec } from '../../gpu/ShaderModule.ts';
import { drawTerrainDetail } from './drawTerrainDetail.ts';

const DETAIL_SIZE = 512;

/** The detail texture with its pixels, for those who sample it on the CPU. */
export type TerrainDetailTexture = GpuTexture & {
  readonly image: { readonly width: number; readonly height: number; readonly data: Uint8Array };
  /** Milliseconds that drawing it took. */
  readonly userData: { readonly ms: number };
};

let detail: TerrainDetailTexture | undefined;
let binding: TextureSpec | undefined;

/** The ground's close-up texture, drawn once per run and shared. */
export function terrainDetailTexture(): TerrainDetailTexture {
  if (detail) return detail;
  const start = performance.now();
  const data = drawTerrainDetail(DETAIL_SIZE);
  const texture = new GpuTexture({
    label: 'terrainDetail',
    width: DETAIL_SIZE,
    height: DETAIL_SIZE,
    mips: true,
    sampler: 'aniso4Repeat',
    data,
  });
  texture.getGPU();
  generateMipmaps(texture);
  detail = Object.assign(texture, {
    image: { width: DETAIL_SIZE, height: DETAIL_SIZE, data },
    userData: { ms: performance.now() - start },
  });
  return detail;
}

/** One description for every module that binds the texture, so that programs may include several of them. */
export function terrainDetailBinding(): TextureSpec {
  binding ??= { texture: terrainDetailTexture() };
  return binding;
}
