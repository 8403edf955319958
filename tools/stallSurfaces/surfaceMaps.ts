import { clamp } from '../../src/math/numbers.ts';
import { type Colour, toSrgb } from '../picture/colour.ts';

/** What a surface is like at one point. */
export interface SurfacePoint {
  albedo: Colour;
  /** Metres above the surface's plane. */
  height: number;
  roughness: number;
  metalness: number;
}

/** Answers for any point of a tile of side 1, measured from its upper left corner. */
export type SurfacePainter = (x: number, y: number) => SurfacePoint;

export interface SurfaceMaps {
  /** sRGB. */
  albedo: Uint8Array;
  /** Green points up. */
  normal: Uint8Array;
  /** Occlusion, roughness, metalness. */
  surface: Uint8Array;
}

/** Points a texel and axis. */
const SAMPLES = 2;
/** Hollows are darkened against the mean height of so many texels to either side. */
const HOLLOW_TEXELS = 5;
/** Share of the light that a hollow as deep as it is wide loses. */
const HOLLOW_SHADE = 1.6;

/** Paints a tile of `texels`² RGB texels that is `size` metres wide. */
export function paintMaps(paint: SurfacePainter, texels: number, size: number): SurfaceMaps {
  const count = texels * texels;
  const albedo = new Uint8Array(3 * count);
  const surface = new Uint8Array(3 * count);
  const heights = new Float32Array(count);
  const share = 1 / SAMPLES ** 2;
  for (let texel = 0; texel < count; texel++) {
    const sums = [0, 0, 0, 0, 0];
    for (let sample = 0; sample < SAMPLES ** 2; sample++) {
      const x = (texel % texels) + ((sample % SAMPLES) + 0.5) / SAMPLES;
      const y = Math.floor(texel / texels) + (Math.floor(sample / SAMPLES) + 0.5) / SAMPLES;
      const point = paint(x / texels, y / texels);
      heights[texel] += point.height * share;
      point.albedo.forEach((value, i) => {
        sums[i] += value * share;
      });
      sums[3] += point.roughness * share;
      sums[4] += point.metalness * share;
    }
    for (let i = 0; i < 3; i++) albedo[3 * texel + i] = toByte(toSrgb(sums[i]));
    surface[3 * texel + 1] = toByte(sums[3]);
    surface[3 * texel + 2] = toByte(sums[4]);
  }

  const texelSize = size / texels;
  const around = blur(heights, texels, HOLLOW_TEXELS);
  heights.forEach((height, texel) => {
    const depth = Math.max(0, around[texel] - height) / (HOLLOW_TEXELS * texelSize);
    surface[3 * texel] = toByte(1 / (1 + HOLLOW_SHADE * depth));
  });
  return { albedo, normal: toNormals(heights, texels, texelSize), surface };
}

function toNormals(heights: Float32Array, texels: number, texelSize: number): Uint8Array {
  const normals = new Uint8Array(3 * heights.length);
  const at = (x: number, y: number) => heights[((y + texels) % texels) * texels + ((x + texels) % texels)];
  for (let texel = 0; texel < heights.length; texel++) {
    const x = texel % texels;
    const y = Math.floor(texel / texels);
    const right = (at(x - 1, y) - at(x + 1, y)) / (2 * texelSize);
    const up = (at(x, y + 1) - at(x, y - 1)) / (2 * texelSize);
    const length = Math.hypot(right, up, 1);
    normals[3 * texel] = toByte(0.5 + (0.5 * right) / length);
    normals[3 * texel + 1] = toByte(0.5 + (0.5 * up) / length);
    normals[3 * texel + 2] = toByte(0.5 + 0.5 / length);
  }
  return normals;
}

/** Mean over a square of `2 × radius + 1` texels, across the tile's edges. */
function blur(field: Float32Array, texels: number, radius: number): Float32Array {
  const along = (source: Float32Array, step: number, lineStep: number) => {
    const result = new Float32Array(source.length);
    for (let line = 0; line < texels; line++) {
      const at = (i: number) => source[line * lineStep + ((i + texels) % texels) * step];
      let sum = 0;
      for (let i = -radius; i <= radius; i++) sum += at(i);
      for (let i = 0; i < texels; i++) {
        result[line * lineStep + i * step] = sum / (2 * radius + 1);
        sum += at(i + radius + 1) - at(i - radius);
      }
    }
    return result;
  };
  return along(along(field, 1, texels), texels, 1);
}

function toByte(value: number): number {
  return Math.round(255 * clamp(value, 0, 1));
}
