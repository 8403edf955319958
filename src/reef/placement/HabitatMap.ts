import { clamp, smoothstep } from '../../math/numbers.ts';
import { Noise2D } from '../../terrain/Noise2D.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { REEF_ZONE } from './reefZones.ts';

/** Shallow top, main body, lee side, outskirts, deep fringe. */
export type HabitatWeights = readonly [top: number, body: number, lee: number, outside: number, deep: number];

export interface ReefHabitat {
  /** How much of the ground the reef covers, 0 to 1. */
  f: number;
  depth: number;
  weights: [number, number, number, number, number];
}

export function emptyHabitat(): ReefHabitat {
  return { f: 0, depth: 0, weights: [0, 0, 0, 0, 0] };
}

const { x0, x1, z0, z1 } = REEF_ZONE;
/** Metres of a cell of the habitat cache, of the skip grid and of the cluster fields. */
const CACHE = { cell: 0.5, width: (x1 - x0) / 0.5, height: (z1 - z0) / 0.5, stride: 7 };
const SKIP = { cell: 2, width: Math.ceil((x1 - x0) / 2) + 1, height: Math.ceil((z1 - z0) / 2) + 1 };
const FIELD = { width: x1 - x0, height: z1 - z0 };

/** Scale and offset of each cluster field's noise. */
const CLUSTER_FIELDS = [
  [13, 31, -7],
  [15, -17, 2],
  [10, 5, 9],
  [7, -3, 13],
  [9, 41, -17],
  [6, -27, 31],
  [5, 13, 57],
] as const;

/** Tells what the reef would like to be at any place; remembers much of it while the reef is planted. */
export class HabitatMap {
  readonly noise = new Noise2D(4242);
  readonly noise2 = new Noise2D(977);
  private readonly _cache = new Float32Array(CACHE.width * CACHE.height * CACHE.stride).fill(Number.NaN);
  private readonly _fields = CLUSTER_FIELDS.map(() =>
    new Float32Array(FIELD.width * FIELD.height).fill(Number.NaN),
  );
  private readonly _skip: Float32Array;

  constructor(private readonly _heightAt: (x: number, z: number) => number) {
    this._skip = this._buildSkipGrid();
  }

  /** Where nothing is covered, the weights are left as they were. What a zero would cancel is not worked out. */
  habitat(x: number, z: number, out: ReefHabitat): ReefHabitat {
    const { noise, noise2 } = this;
    const depth = -this._heightAt(x, z);
    out.f = 0;
    out.depth = depth;
    const noisyDepth = depth + noise2.noise(x / 9 + 1.3, z / 9) * 0.35;
    const limits =
      smoothstep(1.2, 1.75, noisyDepth) *
      (1 - smoothstep(16, 21, noisyDepth)) *
      smoothstep(0, 14, Math.min(x - x0, x1 - x, z - z0, z1 - z));
    if (limits === 0) return out;

    const [u, v] = frameUV(x, z);
    const wobble = noise.fbm(x / 26, z / 26, 3) * 18 + noise2.fbm(x / 8, z / 8, 2) * 4;
    const a = u > 0 ? u / 72 : -u / 42;
    const b = v / 92;
    const footprint = 1 - smoothstep(0.5, 1, Math.hypot(a, b) + wobble / 90);
    const exposed = smoothstep(3, 14, u + 0.4 * wobble);
    const lee = smoothstep(-4, -20, u + 0.4 * wobble);
    let cover = footprint;
    if (cover > 0 && exposed > 0) cover *= 1 - exposed * this._groove(u, v);
    if (cover > 0 && lee > 0) {
      cover *= 1 - lee * (1 - smoothstep(0, 0.3, noise.fbm(x / 12 + 7.7, z / 12 - 3.3, 3) + 0.1));
    }
    if (footprint < 1) {
      const patches =
        smoothstep(0.38, 0.58, noise2.fbm(x / 16 - 11, z / 16 + 5, 3)) *
        (1 - footprint) *
        (1 - smoothstep(95, 130, Math.hypot(0.9 * u, 0.7 * v)));
      cover = Math.max(cover, 0.85 * patches);
    }
    const deep = smoothstep(7.5, 10.5, noisyDepth) * (1 - lee);
    const wide = deep * (1 - smoothstep(1, 1.4, Math.hypot(a, 1.1 * b) + wobble / 90));
    if (wide > 0) {
      const fringe = smoothstep(-0.35, 0.05, noise.fbm(x / 14 - 21, z / 14 + 4, 3));
      cover = Math.max(cover, wide * fringe * 0.95);
    }
    out.f = clamp(cover * limits, 0, 1);

    const top = (1 - smoothstep(2.6, 4.2, noisyDepth)) * (1 - lee) * footprint;
    out.weights[0] = top;
    out.weights[1] = footprint * (1 - top) * (1 - 0.8 * lee) * (1 - deep);
    out.weights[2] = footprint * lee * (1 - 0.5 * top);
    out.weights[3] = (1 - footprint) * (1 - deep) + 0.001;
    out.weights[4] = deep;
    return out;
  }

  /** The habitat in the middle of the half-metre cell around a place. */
  habitatCached(x: number, z: number, out: ReefHabitat): ReefHabitat {
    const { cell, width, height, stride } = CACHE;
    const column = clamp(Math.floor((x - x0) / cell), 0, width - 1);
    const row = clamp(Math.floor((z - z0) / cell), 0, height - 1);
    const at = (row * width + column) * stride;
    const cache = this._cache;
    if (Number.isNaN(cache[at])) {
      this.habitat(x0 + (column + 0.5) * cell, z0 + (row + 0.5) * cell, out);
      cache[at] = out.f;
      cache[at + 1] = out.depth;
      for (let k = 0; k < 5; k++) cache[at + 2 + k] = out.weights[k];
    }
    out.f = cache[at];
    out.depth = cache[at + 1];
    for (let k = 0; k < 5; k++) out.weights[k] = cache[at + 2 + k];
    return out;
  }

  /** The most that the reef covers within four metres; 0 where nothing needs to be tried. */
  skipAt(x: number, z: number): number {
    const column = Math.round((x - x0) / SKIP.cell);
    const row = Math.round((z - z0) / SKIP.cell);
    if (column < 0 || row < 0 || column >= SKIP.width || row >= SKIP.height) return 0;
    return this._skip[row * SKIP.width + column];
  }

  /** Slow noise that lets some kinds grow in clusters. */
  field(index: number, x: number, z: number): number {
    const field = this._fields[index];
    const column = clamp(Math.floor(x - x0), 0, FIELD.width - 1);
    const row = clamp(Math.floor(z - z0), 0, FIELD.height - 1);
    const at = row * FIELD.width + column;
    if (Number.isNaN(field[at])) {
      const [scale, a, b] = CLUSTER_FIELDS[index];
      field[at] = this.noise.fbm((x0 + column + 0.5) / scale + a, (z0 + row + 0.5) / scale + b, 2);
    }
    return field[at];
  }

  /** Sand channels that the swell keeps open across the exposed side. */
  private _groove(u: number, v: number): number {
    const { noise, noise2 } = this;
    const bent = v + noise.fbm(u / 26 + 3.1, v / 26, 2) * 10 + noise2.noise(u / 9, v / 9) * 2.5;
    const phase = bent / (12 + noise2.noise(v / 40, 7.7) * 3);
    const halfWidth = 0.1 + 0.07 * noise.noise(u / 11 + 9, v / 11);
    return 1 - smoothstep(halfWidth, halfWidth + 0.07, Math.abs(phase - Math.floor(phase) - 0.5));
  }

  private _buildSkipGrid(): Float32Array {
    const { cell, width, height } = SKIP;
    const here = emptyHabitat();
    const cover = new Float32Array(width * height);
    for (let row = 0; row < height; row++) {
      for (let column = 0; column < width; column++) {
        cover[row * width + column] = this.habitat(x0 + column * cell, z0 + row * cell, here).f;
      }
    }
    return widen(widen(cover, width, height, 1), width, height, width);
  }
}

/** Metres against the swell and along its crests, from the reef's middle. */
export function frameUV(x: number, z: number): [u: number, v: number] {
  const { reef, swellDir } = WorldLayout;
  const dx = x - reef.center.x;
  const dz = z - reef.center.z;
  return [-(dx * swellDir.x + dz * swellDir.y), -dx * swellDir.y + dz * swellDir.x];
}

/** Each value becomes the greatest of the five around it, along rows (`step` 1) or columns (`step` = width). */
function widen(values: Float32Array, width: number, height: number, step: number): Float32Array {
  const length = step === 1 ? width : height;
  return values.map((_, at) => {
    const place = step === 1 ? at % width : Math.floor(at / width);
    let most = 0;
    for (let k = Math.max(-2, -place); k <= Math.min(2, length - 1 - place); k++) {
      most = Math.max(most, values[at + k * step]);
    }
    return most;
  });
}
