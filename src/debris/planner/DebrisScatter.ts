import { Vector3 } from 'three';
import { clamp, seededRandom } from '../../math/numbers.ts';
import { SpacingGrid } from '../../placement/SpacingGrid.ts';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import { Noise2D } from '../../terrain/Noise2D.ts';
import type { PropStamper } from '../../village/PropStamper.ts';
import { type DebrisSite, minGroundAround } from '../builders/DebrisSite.ts';
import type { ScanPlacement } from '../scanned/scanAssets.ts';
import { gatherObstacles } from './gatherObstacles.ts';
import { HORIZON, type ObstacleField } from './ObstacleField.ts';
import type { Surroundings } from './Surroundings.ts';

export interface ScatterOptions extends Surroundings {
  /** Receives all geometry. */
  kit: MeshKit;
  /** Copies crates, barrels and traps into that kit. */
  stamper: PropStamper;
  seed?: number;
}

interface Clearance {
  /** From footpaths; `false` lets things lie on them. */
  path?: number | false;
  /** Below 1, things may overlap a little. */
  spacing?: number;
  ignore?: (tag: string) => boolean;
}

/** A stone of the coves, round which pebbles gather. */
export interface RockSpot {
  x: number;
  z: number;
  size: number;
}

const center = new Vector3();
const half = new Vector3();

/**
 * The ground on which clutter is strewn, and what lies there already. The stages of `strewIsland` share it, and all
 * draw from its one stream: their order is the order of the world.
 */
export class DebrisScatter implements DebrisSite {
  readonly kit: MeshKit;
  readonly stamper: PropStamper;
  readonly surroundings: Surroundings;
  readonly rand: () => number;
  readonly noise: Noise2D;
  readonly obstacles: ObstacleField;
  readonly taken = new SpacingGrid(2);
  readonly rockSpots: RockSpot[] = [];
  readonly scanned: ScanPlacement[] = [];

  constructor({ kit, stamper, seed = 5150, ...surroundings }: ScatterOptions) {
    this.kit = kit;
    this.stamper = stamper;
    this.surroundings = surroundings;
    this.rand = seededRandom(seed);
    this.noise = new Noise2D(seed + 1);
    this.obstacles = gatherObstacles(surroundings);
  }

  ground = (x: number, z: number): number => this.surroundings.terrain.heightAt(x, z);

  lowestAround(x: number, z: number, reach: number): number {
    return minGroundAround(this.ground, x, z, reach);
  }

  sand(x: number, z: number): number {
    return this.surroundings.terrain.sand[this._texelAt(x, z)] / 255;
  }

  rockiness(x: number, z: number): number {
    return this.surroundings.terrain.rock[this._texelAt(x, z)];
  }

  trodden(x: number, z: number): number {
    return this.surroundings.terrain.path[this._texelAt(x, z)] / 255;
  }

  slope(x: number, z: number, h = 0.8): number {
    const dx = this.ground(x + h, z) - this.ground(x - h, z);
    const dz = this.ground(x, z + h) - this.ground(x, z - h);
    return Math.hypot(dx, dz) / (2 * h);
  }

  /** The direction in which water runs off. */
  downhill(x: number, z: number, h = 1): { dx: number; dz: number } {
    const dx = this.ground(x + h, z) - this.ground(x - h, z);
    const dz = this.ground(x, z + h) - this.ground(x, z - h);
    const length = Math.hypot(dx, dz) || 1;
    return { dx: -dx / length, dz: -dz / length };
  }

  /** Whether a thing of radius `r` can lie there. */
  clear(x: number, z: number, r: number, { path = 0.25, spacing = 1, ignore }: Clearance = {}): boolean {
    if (this.obstacles.dist(x, z, ignore) < Math.min(r, HORIZON)) return false;
    if (path !== false && this.pathDistance(x, z) < r + path) return false;
    return this.taken.free(x, z, r, spacing);
  }

  pathDistance(x: number, z: number): number {
    return this.surroundings.terrain.pathDistance(x, z);
  }

  take(x: number, z: number, r: number) {
    this.taken.add(x, z, r);
  }

  /** Nobody walks through it, and nothing else comes to lie there. */
  block(
    x: number,
    y: number,
    z: number,
    [hx, hy, hz]: readonly [hx: number, hy: number, hz: number],
    yaw: number,
    tag: string,
  ) {
    const { colliders } = this.surroundings;
    if (!colliders) return;
    colliders.addBox(center.set(x, y, z), half.set(hx, hy, hz), yaw, { tag });
    this.obstacles.box(x, z, hx, hz, yaw, 0.05, tag);
  }

  blockRound(x: number, z: number, r: number, low: number, high: number, tag: string) {
    const { colliders } = this.surroundings;
    if (!colliders) return;
    colliders.addCylinder(x, z, r, low, high, { tag });
    this.obstacles.circle(x, z, r, 0.05, tag);
  }

  /** How the weather has changed a crate or trap. */
  tone(): Rgb {
    return [0.82 + 0.26 * this.rand(), 0.84 + 0.18 * this.rand(), 0.8 + 0.18 * this.rand()];
  }

  /** In place; every order is as likely. */
  shuffle<T>(list: T[]): T[] {
    for (let i = list.length - 1; i > 0; i--) {
      const j = Math.floor(this.rand() * (i + 1));
      const swapped = list[i];
      list[i] = list[j];
      list[j] = swapped;
    }
    return list;
  }

  private _texelAt(x: number, z: number): number {
    const { origin, texel, res } = this.surroundings.terrain;
    const column = clamp(Math.round((x - origin) / texel - 0.5), 0, res - 1);
    const row = clamp(Math.round((z - origin) / texel - 0.5), 0, res - 1);
    return row * res + column;
  }
}
