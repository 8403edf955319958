import { clamp, lerp } from '../../src/math/numbers.ts';
import { toSrgb } from '../picture/colour.ts';
import { fillGaps } from '../picture/fillGaps.ts';
import type { Canvas } from './Canvas.ts';
import { MAP_HEIGHT, MAP_WIDTH, type Part } from './parts.ts';

/** Steps in which colour and height are kept: finer ones are never seen, and swell the files. */
const COLOUR_STEP = 2;
const ROUGHNESS_STEP = 8;
const HEIGHT_STEP = 16;

/** All parts' skins side by side. */
export class SkinMaps {
  private readonly colour = new Float32Array(3 * MAP_WIDTH * MAP_HEIGHT);
  /** Roughness, metres of relief, and nothing. */
  private readonly surface = new Float32Array(3 * MAP_WIDTH * MAP_HEIGHT);
  private readonly painted = new Uint8Array(MAP_WIDTH * MAP_HEIGHT);

  put({ island }: Part, canvas: Canvas) {
    for (let texel = 0; texel < canvas.relief.length; texel++) {
      const x = island.left + (texel % island.width);
      const to = (island.top + Math.floor(texel / island.width)) * MAP_WIDTH + x;
      this.colour.set(canvas.colour.subarray(3 * texel, 3 * texel + 3), 3 * to);
      this.surface.set([canvas.roughness[texel], canvas.relief[texel]], 3 * to);
      this.painted[to] = 1;
    }
  }

  /** Lets the skins run on between the parts, where smaller pictures would mix in black. */
  finish() {
    fillGaps(this.colour, this.painted, MAP_WIDTH);
    fillGaps(this.surface, this.painted, MAP_WIDTH);
  }

  /** The relief between the four nearest texels. */
  reliefAt(u: number, v: number): number {
    const x = clamp(u * MAP_WIDTH - 0.5, 0, MAP_WIDTH - 1.001);
    const y = clamp(v * MAP_HEIGHT - 0.5, 0, MAP_HEIGHT - 1.001);
    const first = Math.floor(y) * MAP_WIDTH + Math.floor(x);
    const row = (texel: number) =>
      lerp(this.surface[3 * texel + 1], this.surface[3 * texel + 4], x - Math.floor(x));
    return lerp(row(first), row(first + MAP_WIDTH), y - Math.floor(y));
  }

  heightRange(): [low: number, high: number] {
    let [low, high] = [0, 0];
    for (let i = 1; i < this.surface.length; i += 3) {
      low = Math.min(low, this.surface[i]);
      high = Math.max(high, this.surface[i]);
    }
    return [low, high];
  }

  /** Rows of RGBA bytes: the colour, and the roughness. */
  albedo(): Uint8Array {
    return pixels(texel => {
      const rgb = [0, 1, 2].map(c => round(255 * toSrgb(this.colour[3 * texel + c]), COLOUR_STEP));
      return [...rgb, round(255 * this.surface[3 * texel], ROUGHNESS_STEP)];
    });
  }

  /** Rows of RGBA bytes: the high and the low byte of the height within its range. */
  height(): Uint8Array {
    const [low, high] = this.heightRange();
    return pixels(texel => {
      const share = (this.surface[3 * texel + 1] - low) / (high - low);
      const value = Math.min(65535, HEIGHT_STEP * Math.round((65535 * share) / HEIGHT_STEP));
      return [value >> 8, value & 255, 0, 255];
    });
  }
}

function pixels(read: (texel: number) => number[]): Uint8Array {
  const bytes = new Uint8Array(4 * MAP_WIDTH * MAP_HEIGHT);
  for (let texel = 0; 4 * texel < bytes.length; texel++) bytes.set(read(texel), 4 * texel);
  return bytes;
}

function round(value: number, step: number): number {
  return clamp(step * Math.round(value / step), 0, 255);
}
