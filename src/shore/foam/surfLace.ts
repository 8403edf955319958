import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { smoothstep } from '../../math/numbers.ts';
import { cellNoise, fractalNoise, type NearestCells } from '../waves/periodicNoise.ts';

/** Metres of water under one tile. */
export const SURF_LACE_TILE = 3.5;

/**
 * The web of bubble strands that foam draws on moving water. Red: distance to the nearest strand; green: loose
 * bubbles; blue: large patches; alpha: a random number for each hole of the web.
 */
export class SurfLaceTexture extends GpuTexture {
  /** The same texels without mips, for shaders that read them without a sampler. */
  readonly nearest: GpuTexture;

  constructor(readonly size: number) {
    const levels = buildMipChain(generateSurfLace(size), size);
    super({ label: 'surfLace', width: size, height: size, mips: levels.length, sampler: 'anisoRepeat' });
    levels.forEach((data, mip) => {
      this.upload(data, { mip });
    });
    this.nearest = new GpuTexture({ label: 'surfLaceNearest', width: size, height: size, data: levels[0] });
  }
}

let shared: SurfLaceTexture | undefined;

/** The one lace that all surf shares; only the first call's size counts. */
export function getSurfLaceTexture(size = 512): SurfLaceTexture {
  return (shared ??= new SurfLaceTexture(size));
}

/** The RGBA texels of one seamless tile. */
export function generateSurfLace(size: number): Uint8Array<ArrayBuffer> {
  const texels = new Uint8Array(size * size * 4);
  const { warpedX, warpedY, contour } = warpPlane(size);
  const strands = drawWeb(texels, size, warpedX, warpedY, contour);
  softenHoles(texels, size, strands);
  return texels;
}

/** Twisted coordinates that keep the cells from looking like cells, and a field whose contours join strands. */
function warpPlane(size: number) {
  const bendX = fractalNoise(3, 3);
  const bendY = fractalNoise(3, 7);
  const curlX = fractalNoise(9, 13);
  const curlY = fractalNoise(9, 17);
  const hills = fractalNoise(6, 91);
  const warpedX = new Float32Array(size * size);
  const warpedY = new Float32Array(size * size);
  const contour = new Float32Array(size * size);
  for (let at = 0, j = 0; j < size; j++) {
    for (let i = 0; i < size; i++, at++) {
      const x = (i + 0.5) / size;
      const y = (j + 0.5) / size;
      const bentX = x + 0.16 * (bendX(3 * x, 3 * y) - 0.5);
      const bentY = y + 0.16 * (bendY(3 * x + 5.2, 3 * y + 1.3) - 0.5);
      warpedX[at] = bentX + 0.07 * (curlX(9 * bentX, 9 * bentY) - 0.5);
      warpedY[at] = bentY + 0.07 * (curlY(9 * bentX + 2.7, 9 * bentY) - 0.5);
      contour[at] = hills(6 * warpedX[at], 6 * warpedY[at]);
    }
  }
  return { warpedX, warpedY, contour };
}

/** Fills green, blue and alpha; returns the distances to the strands, in 32nds of the tile. */
function drawWeb(
  texels: Uint8Array,
  size: number,
  warpedX: Float32Array,
  warpedY: Float32Array,
  contour: Float32Array,
): Float32Array {
  const strands = new Float32Array(size * size);
  const holes = cellNoise(16, 11);
  const dots = cellNoise(120, 61);
  const width = fractalNoise(24, 5, 2);
  const gaps = fractalNoise(10, 31);
  const mottle = fractalNoise(3, 71, 4);
  const hole: NearestCells = { first: 0, second: 0, id: 0 };
  const dot: NearestCells = { first: 0, second: 0, id: 0 };
  for (let at = 0, j = 0; j < size; j++) {
    const above = ((j + size - 1) % size) * size;
    const below = ((j + 1) % size) * size;
    for (let i = 0; i < size; i++, at++) {
      const x = (i + 0.5) / size;
      const y = (j + 0.5) / size;
      holes(16 * warpedX[at], 16 * warpedY[at], hole);
      const cellEdge = ((hole.second - hole.first) * 0.5) / 16;

      const row = j * size;
      const slopeX = ((contour[row + ((i + 1) % size)] - contour[row + ((i + size - 1) % size)]) * size) / 2;
      const slopeY = ((contour[below + i] - contour[above + i]) * size) / 2;
      const steepness = Math.max(Math.hypot(slopeX, slopeY), 0.5);
      const c = contour[at];
      const line = Math.min(Math.abs(c - 0.5), Math.abs(c - 0.36), Math.abs(c - 0.64)) / steepness;

      const nearest = Math.min(1.35 * cellEdge + 0.004, line) / 0.03125;
      const torn = smoothstep(0.52, 0.36, gaps(10 * x + 3.1, 10 * y));
      const distance = nearest * (0.75 + 0.5 * width(24 * x, 24 * y)) + 0.22 * torn;
      strands[at] = Math.min(1, distance);

      dots(120 * x, 120 * y, dot);
      const radius = 0.1 + 0.22 * dot.id;
      const bubble =
        dot.id > 0.45
          ? smoothstep(radius, 0.35 * radius, dot.first) * (0.25 + 0.75 * smoothstep(0.5, 0.1, distance))
          : 0;
      texels[4 * at + 1] = toByte(Math.min(1, bubble));
      texels[4 * at + 2] = toByte(mottle(3 * x, 3 * y));
      texels[4 * at + 3] = toByte(hole.id);
    }
  }
  return strands;
}

/** Writes red: sharp beside the strands, blurred inside the holes. */
function softenHoles(texels: Uint8Array, size: number, strands: Float32Array) {
  const scratch = new Float32Array(strands.length);
  const soft = strands.slice();
  for (let pass = 0; pass < 2; pass++) {
    for (let at = 0, j = 0; j < size; j++) {
      const row = j * size;
      for (let i = 0; i < size; i++, at++) {
        let sum = 0;
        for (let k = size - 2; k <= size + 2; k++) sum += soft[row + ((i + k) % size)];
        scratch[at] = sum / 5;
      }
    }
    for (let at = 0, j = 0; j < size; j++) {
      for (let i = 0; i < size; i++, at++) {
        let sum = 0;
        for (let k = size - 2; k <= size + 2; k++) sum += scratch[((j + k) % size) * size + i];
        soft[at] = sum / 5;
      }
    }
  }
  for (let at = 0; at < strands.length; at++) {
    const sharp = strands[at];
    texels[4 * at] = toByte(sharp + (soft[at] - sharp) * smoothstep(0.12, 0.45, sharp));
  }
}

function toByte(value: number): number {
  return Math.floor(255 * value + 0.5);
}

/** Halves the tile again and again, down to one texel. */
export function buildMipChain(base: Uint8Array<ArrayBuffer>, size: number): Uint8Array<ArrayBuffer>[] {
  const levels = [base];
  for (let side = size >> 1; side >= 1; side >>= 1) {
    const above = levels[levels.length - 1];
    const level = new Uint8Array(side * side * 4);
    const row = 8 * side;
    for (let j = 0; j < side; j++) {
      for (let i = 0; i < side; i++) {
        const from = 2 * j * row + 8 * i;
        for (let k = from; k < from + 4; k++) {
          level[4 * (j * side + i) + k - from] =
            (above[k] + above[k + 4] + above[k + row] + above[k + row + 4] + 2) >> 2;
        }
      }
    }
    levels.push(level);
  }
  return levels;
}
