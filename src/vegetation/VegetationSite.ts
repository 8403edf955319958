import { Vector3 } from 'three';
import { clamp, smoothstep } from '../math/numbers.ts';
import type { Footprint, Obstacles, Walk } from '../placement/Obstacles.ts';
import { vegRules } from '../placement/vegRules.ts';
import { Noise2D } from '../terrain/Noise2D.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { detailSampler } from './detailSampler.ts';

/** The part of the terrain that decides what grows where. */
export interface PlantingGround
  extends Pick<
    TerrainData,
    | 'heightAt'
    | 'normalAt'
    | 'pathDistance'
    | 'texel'
    | 'origin'
    | 'rock'
    | 'sand'
    | 'path'
    | 'gully'
    | 'scarp'
  > {
  readonly res: number;
}

/** What the ground is like at a point; all but the first three are 0 to 1. */
export interface Cover {
  h: number;
  /** Height of the unit normal, and what it lacks to 1. */
  ny: number;
  slope: number;
  /** Broad noise of the ground at two scales, and their mix: the grass is coloured by the same. */
  mA: number;
  mB: number;
  macro: number;
  gully: number;
  forest: number;
  rock: number;
  bare: number;
  sand: number;
  path: number;
  scarp: number;
}

export interface GrowthLimits {
  minH?: number;
  maxBare?: number;
  maxSand?: number;
  maxPath?: number;
  /** Extra distance that the plant keeps from people's ways. */
  clear?: number;
  big?: boolean;
}

interface ObstacleSegment {
  x0: number;
  z0: number;
  x1: number;
  z1: number;
  halfWidth: number;
}

const MAIN_WALK: Walk = { points: vegRules.boardwalk, width: vegRules.boardwalkWidth };
/** Obstacles farther away than this don't count. */
const OBSTACLE_REACH = 25;
/** How far away a place compares itself with the land, and in how many directions. */
const PROMINENCE_REACH = 60;
const PROMINENCE_LOOKS = 8;
const NOWHERE_NEAR = 1e9;
const OUTSIDE = -1;

const A_COS = Math.cos(0.7);
const A_SIN = Math.sin(0.7);
const B_COS = Math.cos(2.1);
const B_SIN = Math.sin(2.1);

const scratchNormal = new Vector3();

export function createCover(): Cover {
  return {
    h: 0,
    ny: 1,
    slope: 0,
    mA: 0,
    mB: 0,
    macro: 0,
    gully: 0,
    forest: 0,
    rock: 0,
    bare: 0,
    sand: 0,
    path: 0,
    scarp: 0,
  };
}

/** Answers everything that a plant asks about the place where it might grow. */
export class VegetationSite {
  readonly noise: Noise2D;
  readonly noise2: Noise2D;
  readonly villageCentre = WorldLayout.village.center;
  readonly spawn = WorldLayout.spawn.position;
  footprints: readonly Footprint[] = [];
  segments: readonly ObstacleSegment[] = [];
  /** The rectangle that holds all obstacles. */
  readonly obstacleBounds = { x0: 0, z0: 0, x1: 0, z1: 0 };
  private readonly _detail = detailSampler();
  private _texel = OUTSIDE;
  private _fractionX = 0;
  private _fractionZ = 0;

  constructor(
    readonly terrain: PlantingGround,
    { seed = 1234, footprints, paths }: Obstacles & { seed?: number } = {},
  ) {
    this.noise = new Noise2D(seed);
    this.noise2 = new Noise2D(seed * 7 + 3);
    this.setObstacles(footprints, paths);
  }

  get hasVillage(): boolean {
    return this.footprints.length > 0;
  }

  setObstacles(footprints: readonly Footprint[] = [], paths: readonly Walk[] = [MAIN_WALK]) {
    this.footprints = footprints.map(({ x, z, r }) => ({ x, z, r }));
    this.segments = paths.flatMap(({ points, width = vegRules.boardwalkWidth }) =>
      points.slice(1).map(([x1, z1], k) => {
        const [x0, z0] = points[k];
        return { x0, z0, x1, z1, halfWidth: width / 2 };
      }),
    );
    const discs = [
      ...this.footprints,
      ...this.segments.flatMap(({ x0, z0, x1, z1, halfWidth: r }) => [
        { x: x0, z: z0, r },
        { x: x1, z: z1, r },
      ]),
    ];
    this.obstacleBounds.x0 = Math.min(...discs.map(({ x, r }) => x - r));
    this.obstacleBounds.z0 = Math.min(...discs.map(({ z, r }) => z - r));
    this.obstacleBounds.x1 = Math.max(...discs.map(({ x, r }) => x + r));
    this.obstacleBounds.z1 = Math.max(...discs.map(({ z, r }) => z + r));
  }

  /** Distance to the nearest footprint or walk, negative inside; far from all of them just a large number. */
  obstacleDist(x: number, z: number): number {
    const { x0, z0, x1, z1 } = this.obstacleBounds;
    const isNear =
      x >= x0 - OBSTACLE_REACH &&
      x <= x1 + OBSTACLE_REACH &&
      z >= z0 - OBSTACLE_REACH &&
      z <= z1 + OBSTACLE_REACH;
    if (!isNear) return NOWHERE_NEAR;
    let nearest = NOWHERE_NEAR;
    for (const disc of this.footprints) {
      nearest = Math.min(nearest, distance(x - disc.x, z - disc.z) - disc.r);
    }
    for (const segment of this.segments) {
      const dx = segment.x1 - segment.x0;
      const dz = segment.z1 - segment.z0;
      const length2 = dx * dx + dz * dz;
      const along = (x - segment.x0) * dx + (z - segment.z0) * dz;
      const t = length2 > 0 ? clamp(along / length2, 0, 1) : 0;
      const away = distance(x - segment.x0 - t * dx, z - segment.z0 - t * dz);
      nearest = Math.min(nearest, away - segment.halfWidth);
    }
    return nearest;
  }

  height(x: number, z: number): number {
    return this.terrain.heightAt(x, z);
  }

  normalY(x: number, z: number): number {
    return this.terrain.normalAt(x, z, scratchNormal).y;
  }

  rock(x: number, z: number): number {
    this._locate(x, z);
    return this._mask(this.terrain.rock);
  }

  scarp(x: number, z: number): number {
    this._locate(x, z);
    return this._mask(this.terrain.scarp) / 255;
  }

  villageDist(x: number, z: number): number {
    return distance(x - this.villageCentre.x, z - this.villageCentre.z);
  }

  spawnDist(x: number, z: number): number {
    return distance(x - this.spawn.x, z - this.spawn.z);
  }

  /** Distance to the line from the village to the harbour. */
  pathDist(x: number, z: number): number {
    const { path } = vegRules;
    return distance(x - path.x, z - clamp(z, path.zStart, path.zEnd));
  }

  inBay(x: number, z: number): boolean {
    return Math.abs(x - 10) < 235 && z > -245 && z < -30;
  }

  cover(x: number, z: number, out: Cover): Cover {
    const { terrain, _detail } = this;
    this._locate(x, z);
    out.h = terrain.heightAt(x, z);
    out.ny = this.normalY(x, z);
    out.slope = 1 - out.ny;
    out.mA = _detail((x * A_COS - z * A_SIN) / 173, (x * A_SIN + z * A_COS) / 173, 3);
    out.mB = _detail((x * B_COS - z * B_SIN) / 47, (x * B_SIN + z * B_COS) / 47, 3);
    out.macro = 0.6 * out.mA + 0.4 * out.mB;
    out.gully = (this._mask(terrain.gully) / 255) * smoothstep(-0.5, 0.5, out.h);
    out.forest = clamp(
      smoothstep(9, 24, out.h + (out.macro - 0.5) * 18) + smoothstep(0.18, 0.36, out.slope) + 0.6 * out.gully,
      0,
      1,
    );
    out.rock = this._mask(terrain.rock);
    out.bare = Math.max(1.4 * out.rock, smoothstep(0.42, 0.55, out.slope));
    out.sand = this._mask(terrain.sand) / 255;
    out.path = this._mask(terrain.path) / 255;
    out.scarp = this._mask(terrain.scarp) / 255;
    return out;
  }

  /** Whether a plant may stand on ground of this kind, as far from people's ways as it has to be. */
  allowed(
    x: number,
    z: number,
    c: Cover,
    {
      minH = vegRules.minHeight,
      maxBare = 0.35,
      maxSand = 0.5,
      maxPath = 0.3,
      clear = 0,
      big = false,
    }: GrowthLimits = {},
  ): boolean {
    if (c.h < minH || c.bare > maxBare || c.sand > maxSand || c.path > maxPath || c.scarp > 0.3) return false;
    if (this.spawnDist(x, z) < vegRules.spawnClear + clear) return false;
    if (this.pathDist(x, z) < vegRules.pathClear * (big ? 1 : 0.5)) return false;
    if (this.obstacleDist(x, z) < vegRules.obstacleClear + clear) return false;
    return this.terrain.pathDistance(x, z) >= 0.6 + clear / 2;
  }

  /** The lowest ground under a foot of radius `r`, so that no trunk hovers on a slope. */
  groundY(x: number, z: number, r: number): number {
    const y = this.height(x, z);
    if (r <= 0) return y;
    return Math.min(
      y,
      this.height(x + r, z),
      this.height(x - r, z),
      this.height(x, z + r),
      this.height(x, z - r),
    );
  }

  /** How far a place stands out over the land round it: high on summits, about 0 on plains and even slopes. */
  prominence(x: number, z: number): number {
    let around = 0;
    for (let k = 0; k < PROMINENCE_LOOKS; k++) {
      const angle = (2 * Math.PI * k) / PROMINENCE_LOOKS;
      around += this.height(x + PROMINENCE_REACH * Math.cos(angle), z + PROMINENCE_REACH * Math.sin(angle));
    }
    return this.height(x, z) - around / PROMINENCE_LOOKS;
  }

  /** Horizontal unit vector down the slope; toward the sea where the ground is flat. */
  downhill(x: number, z: number): [dx: number, dz: number] {
    const { x: nx, z: nz } = this.terrain.normalAt(x, z, scratchNormal);
    const length = distance(nx, nz);
    return length > 1e-4 ? [nx / length, nz / length] : [0, 1];
  }

  /** Finds the four texels round a point for `_mask`. */
  private _locate(x: number, z: number) {
    const { origin, texel, res } = this.terrain;
    const fx = (x - origin) / texel - 0.5;
    const fz = (z - origin) / texel - 0.5;
    const isInside = fx >= 0 && fz >= 0 && fx < res - 1 && fz < res - 1;
    const column = Math.floor(fx);
    const row = Math.floor(fz);
    this._texel = isInside ? row * res + column : OUTSIDE;
    this._fractionX = fx - column;
    this._fractionZ = fz - row;
  }

  /** A mask between its texels' centres; 0 outside. */
  private _mask(mask: Float32Array | Uint8Array): number {
    const { _texel: at, _fractionX: tx } = this;
    if (at === OUTSIDE) return 0;
    const next = at + this.terrain.res;
    const low = mask[at] + (mask[at + 1] - mask[at]) * tx;
    const high = mask[next] + (mask[next + 1] - mask[next]) * tx;
    return low + (high - low) * this._fractionZ;
  }
}

/** `Math.hypot` guards against overflow, which costs more than all the rest here. */
function distance(dx: number, dz: number): number {
  return Math.sqrt(dx * dx + dz * dz);
}
