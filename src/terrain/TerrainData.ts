import type { Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../math/numbers.ts';
import { boxBlur } from './gridFilters.ts';
import { polylineDistance } from './shapeDistance.ts';
import { addDetail } from './stages/addDetail.ts';
import { addFeatures } from './stages/addFeatures.ts';
import { buildBaseGrids, upsampleBaseGrids } from './stages/buildBaseGrids.ts';
import { buildFieldGrids } from './stages/buildFieldGrids.ts';
import { cutScarp } from './stages/cutScarp.ts';
import { growSeabed } from './stages/growSeabed.ts';
import { paintMasks } from './stages/paintMasks.ts';
import type { TerrainGrids } from './stages/TerrainGrids.ts';
import { TerrainRelief } from './TerrainRelief.ts';
import { seaStacks, type TerrainPath, terrainPaths } from './terrainTables.ts';
import { TERRAIN_RES, WorldLayout } from './WorldLayout.ts';

/** A rock tower in the sea, round which boulders gather. */
export interface RockSite {
  x: number;
  z: number;
  r: number;
  h: number;
  kind: 'stack';
}

/** Ground levelled for a building. */
export interface TerrainPad {
  x: number;
  z: number;
  radius: number;
  height: number;
}

interface MinMaxLevel {
  n: number;
  min: Float32Array;
  max: Float32Array;
}

/** Height of the sea floor outside the terrain. */
const OUTSIDE = -90;
/** Width of the slope from the generated sea floor down to it. */
const BORDER = 120;

/** The island: its heights and ground masks at 1 m, and every question that the game asks about the ground. */
export class TerrainData extends TerrainRelief implements TerrainGrids {
  readonly size = WorldLayout.terrainSize;
  readonly res = TERRAIN_RES;
  readonly texel = WorldLayout.terrainSize / TERRAIN_RES;
  /** x and z of the grid's corner. */
  readonly origin = -WorldLayout.terrainSize / 2;

  heights: Float32Array = new Float32Array(0);
  rock: Float32Array = new Float32Array(0);
  readonly sand = new Uint8Array(TERRAIN_RES ** 2);
  readonly path = new Uint8Array(TERRAIN_RES ** 2);
  readonly gully = new Uint8Array(TERRAIN_RES ** 2);
  readonly seagrass = new Uint8Array(TERRAIN_RES ** 2);
  readonly rubble = new Uint8Array(TERRAIN_RES ** 2);
  readonly scarp = new Uint8Array(TERRAIN_RES ** 2);

  readonly rockSites: RockSite[] = [];
  readonly pads: TerrainPad[] = [];
  readonly paths: readonly TerrainPath[] = terrainPaths;
  /** Milliseconds per generation stage. */
  readonly timings: Record<string, number> = {};

  /** Texels per side of a tile at the pyramid's finest level, and tiles per side. */
  readonly mmTile = 8;
  readonly mmN = TERRAIN_RES / 8;
  mmMin = new Float32Array(0);
  mmMax = new Float32Array(0);
  mmLevels: MinMaxLevel[] = [];

  /** Without `grow` the island is still to be made. */
  constructor(seed = 7, { grow = true } = {}) {
    super(seed);
    if (!grow) return;
    this.generate();
    this.buildMinMax();
  }

  /** The island, made with pauses in which a loading screen can move on. */
  static async growSlowly(pause: () => Promise<void>): Promise<TerrainData> {
    const terrain = new TerrainData(undefined, { grow: false });
    for (const _ of terrain._timedStages()) await pause();
    terrain.buildMinMax();
    return terrain;
  }

  generate(): void {
    for (const _ of this._timedStages());
  }

  /** Notes the time of each stage, without what happens in between. */
  private *_timedStages(): Generator<void> {
    this.timings.total = 0;
    let start = performance.now();
    for (const stage of this._stages()) {
      this.timings[stage] = Math.round(performance.now() - start);
      this.timings.total += this.timings[stage];
      yield;
      start = performance.now();
    }
  }

  /** Makes the island stage by stage. */
  private *_stages(): Generator<string> {
    const fields = buildFieldGrids(this);
    yield 'gridA';
    const coarse = buildBaseGrids(this, fields);
    yield 'gridB';
    const base = upsampleBaseGrids(coarse);
    this.heights = base.heights;
    this.rock = base.rock;
    yield 'upsample';
    addDetail(this, base);
    yield 'detail';
    addFeatures(this, base);
    for (const { x, z, radius, height } of seaStacks) {
      this.rockSites.push({ x, z, r: radius, h: height, kind: 'stack' });
    }
    yield 'features';
    cutScarp(this, base);
    yield 'scarp';
    growSeabed(this);
    yield 'seabed';
    paintMasks(this, base);
    boxBlur(this.rock, this.res, this.res, 1, this.rock);
    yield 'masks';
    this._fadeBorder();
    yield 'border';
  }

  /** Lets the sea floor sink to the depth that surrounds the terrain. */
  private _fadeBorder(): void {
    const { heights, res, texel } = this;
    for (let j = 0; j < res; j++) {
      for (let i = 0; i < res; i++) {
        const inside = Math.min(i, j, res - 1 - i, res - 1 - j) * texel;
        if (inside > BORDER) {
          // On to the far border: the middle stays as it is.
          i = res - 1 - i;
          continue;
        }
        const at = j * res + i;
        heights[at] = lerp(OUTSIDE, heights[at], smoothstep(0, BORDER, inside));
      }
    }
  }

  /** Ground height; the deep sea floor outside the terrain. Shaders compute the same value. */
  heightAt(x: number, z: number): number {
    const { heights, res } = this;
    const fx = (x - this.origin) / this.texel - 0.5;
    const fz = (z - this.origin) / this.texel - 0.5;
    if (!(fx >= 0 && fz >= 0 && fx < res - 1 && fz < res - 1)) return OUTSIDE;
    const i = Math.floor(fx);
    const j = Math.floor(fz);
    const tx = fx - i;
    const tz = fz - j;
    const at = j * res + i;
    return (
      (heights[at] * (1 - tx) + heights[at + 1] * tx) * (1 - tz) +
      (heights[at + res] * (1 - tx) + heights[at + res + 1] * tx) * tz
    );
  }

  normalAt(x: number, z: number, out: Vector3): Vector3 {
    const { texel } = this;
    const dx = this.heightAt(x + texel, z) - this.heightAt(x - texel, z);
    const dz = this.heightAt(x, z + texel) - this.heightAt(x, z - texel);
    return out.set(-dx, 2 * texel, -dz).normalize();
  }

  /** Signed distance to the coast, negative on land; defined everywhere, and blind to pads and beach shaping. */
  coastDistance(x: number, z: number, out = { d: 0, beachZone: 0 }): { d: number; beachZone: number } {
    out.beachZone = this.beachZoneMask(x, z);
    this._fields(x, z, false, this._field);
    out.d = this._coast(x, z, this._field, out.beachZone);
    return out;
  }

  /** Distance to the nearest footpath's edge, negative on the path. */
  pathDistance(x: number, z: number): number {
    let nearest = Number.POSITIVE_INFINITY;
    for (const { w, pts } of this.paths) nearest = Math.min(nearest, polylineDistance(pts, x, z)[0] - w);
    return nearest;
  }

  /** Levels a round pad of ground. Call `buildMinMax` after the last one. */
  flatten(x: number, z: number, radius: number, height: number, blend = 4): void {
    this.pads.push({ x, z, radius, height });
    const { heights, rock, res, texel, origin } = this;
    const outer = radius + blend;
    const [i0, i1, j0, j1] = this.texelWindow(x, z, outer);
    for (let j = j0; j <= j1; j++) {
      for (let i = i0; i <= i1; i++) {
        const dx = origin + (i + 0.5) * texel - x;
        const dz = origin + (j + 0.5) * texel - z;
        const f = 1 - smoothstep(radius, outer, Math.sqrt(dx * dx + dz * dz));
        const at = j * res + i;
        heights[at] = lerp(heights[at], height, f);
        rock[at] *= 1 - f;
      }
    }
  }

  /** First and last column, first and last row of the texels that a circle may touch. */
  texelWindow(x: number, z: number, reach: number): [i0: number, i1: number, j0: number, j1: number] {
    const { origin, texel, res } = this;
    return [
      Math.max(0, Math.floor((x - reach - origin) / texel)),
      Math.min(res - 1, Math.ceil((x + reach - origin) / texel)),
      Math.max(0, Math.floor((z - reach - origin) / texel)),
      Math.min(res - 1, Math.ceil((z + reach - origin) / texel)),
    ];
  }

  /** Rebuilds the height bounds that `boundsFor` reads. */
  buildMinMax(): void {
    const { heights, res, mmTile, mmN } = this;
    const min = new Float32Array(mmN * mmN);
    const max = new Float32Array(mmN * mmN);
    for (let row = 0; row < mmN; row++) {
      const lastRow = Math.min(res - 1, (row + 1) * mmTile);
      for (let column = 0; column < mmN; column++) {
        const lastColumn = Math.min(res - 1, (column + 1) * mmTile);
        let low = Number.POSITIVE_INFINITY;
        let high = Number.NEGATIVE_INFINITY;
        for (let j = row * mmTile; j <= lastRow; j++) {
          for (let i = column * mmTile; i <= lastColumn; i++) {
            const h = heights[j * res + i];
            if (h < low) low = h;
            if (h > high) high = h;
          }
        }
        min[row * mmN + column] = low;
        max[row * mmN + column] = high;
      }
    }
    this.mmMin = min;
    this.mmMax = max;
    let level: MinMaxLevel = { n: mmN, min, max };
    this.mmLevels = [level];
    while (level.n > 1) {
      level = halveLevel(level);
      this.mmLevels.push(level);
    }
  }

  /** Safe height bounds [low, high] of a square of ground; written to `out`, for those who ask every frame. */
  boundsFor(
    minX: number,
    minZ: number,
    maxX: number,
    maxZ: number,
    out: [low: number, high: number] = [0, 0],
  ): [low: number, high: number] {
    const { origin, mmLevels } = this;
    const tile = this.texel * this.mmTile;
    const extent = Math.max(maxX - minX, maxZ - minZ) / tile;
    const step = clamp(Math.ceil(Math.log2(Math.max(1, extent / 2))), 0, mmLevels.length - 1);
    const { n, min, max } = mmLevels[step];
    const unit = tile * 2 ** step;
    const i0 = Math.floor((minX - origin) / unit);
    const i1 = Math.floor((maxX - origin) / unit);
    const j0 = Math.floor((minZ - origin) / unit);
    const j1 = Math.floor((maxZ - origin) / unit);
    const leaves = i0 < 0 || j0 < 0 || i1 >= n || j1 >= n;
    let low = leaves ? OUTSIDE : Number.POSITIVE_INFINITY;
    let high = leaves ? OUTSIDE : Number.NEGATIVE_INFINITY;
    for (let j = Math.max(0, j0); j <= Math.min(n - 1, j1); j++) {
      for (let i = Math.max(0, i0); i <= Math.min(n - 1, i1); i++) {
        low = Math.min(low, min[j * n + i]);
        high = Math.max(high, max[j * n + i]);
      }
    }
    out[0] = low - 1;
    out[1] = high + 2;
    return out;
  }
}

function halveLevel({ n, min, max }: MinMaxLevel): MinMaxLevel {
  const half = n / 2;
  const next = { n: half, min: new Float32Array(half * half), max: new Float32Array(half * half) };
  for (let j = 0; j < half; j++) {
    for (let i = 0; i < half; i++) {
      const at = 2 * j * n + 2 * i;
      next.min[j * half + i] = Math.min(min[at], min[at + 1], min[at + n], min[at + n + 1]);
      next.max[j * half + i] = Math.max(max[at], max[at + 1], max[at + n], max[at + n + 1]);
    }
  }
  return next;
}
