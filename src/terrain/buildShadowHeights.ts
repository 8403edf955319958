import { DataUtils } from 'three';
import { meanHeights } from './bakeTerrainMaps.ts';
import type { TerrainData } from './TerrainData.ts';

/** Heights for tracing shadows over the whole island: a mean at the finest level, maxima above it. */
export interface ShadowHeightPyramid {
  /** Half floats, from the finest level to a single texel. */
  levels: { data: Uint16Array; width: number; height: number }[];
  /** Metres per texel of the finest level. */
  texel: number;
  maxHeight: number;
}

export function buildShadowHeights(terrain: TerrainData, factor = 4): ShadowHeightPyramid {
  let side = terrain.res / factor;
  let heights = meanHeights(terrain, factor);
  const levels = [halfLevel(heights, side)];
  while (side > 1) {
    heights = maxOfFour(heights, side);
    side /= 2;
    levels.push(halfLevel(heights, side));
  }
  return { levels, texel: terrain.texel * factor, maxHeight: heights[0] };
}

function maxOfFour(heights: Float32Array, side: number): Float32Array {
  const half = side / 2;
  const out = new Float32Array(half * half);
  for (let j = 0; j < half; j++) {
    for (let i = 0; i < half; i++) {
      const at = 2 * j * side + 2 * i;
      out[j * half + i] = Math.max(heights[at], heights[at + 1], heights[at + side], heights[at + side + 1]);
    }
  }
  return out;
}

function halfLevel(heights: Float32Array, side: number) {
  const data = new Uint16Array(heights.length);
  for (let k = 0; k < data.length; k++) data[k] = DataUtils.toHalfFloat(heights[k]);
  return { data, width: side, height: side };
}
