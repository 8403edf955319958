import { drawTerrainDetail } from './drawTerrainDetail.ts';

/** Pixels of four bytes each, row by row. */
export interface DetailImage {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8Array;
}

const SIZE = 512;

let image: DetailImage | undefined;

/** The ground's close-up texture as the CPU sees it, drawn once per run and shared. */
export function terrainDetailImage(): DetailImage {
  image ??= { width: SIZE, height: SIZE, data: drawTerrainDetail(SIZE) };
  return image;
}
