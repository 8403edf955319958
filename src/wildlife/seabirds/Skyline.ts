import type { Vector3Like } from 'three';
import { clamp } from '../../math/numbers.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { PlantRecord, PlantRecords } from '../../vegetation/scatter/PlantRecord.ts';
import type { ThingShapes } from './StandingThings.ts';

export interface SkylineOptions {
  terrain: Pick<TerrainData, 'heightAt'>;
  colliders?: ThingShapes;
  vegetation?: { readonly records: Pick<PlantRecords, 'palms' | 'trees'> };
}

/** The map reaches so far from the middle of the island. */
const REACH = 512;
const CELL = 2;
const SIDE = (2 * REACH) / CELL;
/** Least heights over the water, over the ground and over whatever stands on either. */
const OVER_WATER = 2;
const OVER_GROUND = 6;
const OVER_THINGS = 3.5;
/** Stands in for everything beyond the map. */
const TALL_TREES = 18;
/** Seconds that a bird looks ahead. */
const LOOKOUT = 7;

/** How low birds may fly over the island, its houses, its trees and the sea. */
export class Skyline {
  private readonly _terrain: SkylineOptions['terrain'];
  private readonly _floors = new Float32Array(SIDE * SIDE);

  constructor({ terrain, colliders, vegetation }: SkylineOptions) {
    this._terrain = terrain;
    for (let j = 0; j < SIDE; j++) {
      for (let i = 0; i < SIDE; i++) {
        const ground = terrain.heightAt((i + 0.5) * CELL - REACH, (j + 0.5) * CELL - REACH);
        this._floors[j * SIDE + i] = floorOver(ground);
      }
    }
    for (const { center, radius, top } of colliders?.boxes ?? []) this._raise(center, radius, top);
    for (const cylinder of colliders?.cylinders ?? []) this._raise(cylinder, cylinder.radius, cylinder.yMax);
    for (const palm of vegetation?.records.palms ?? []) this._raise(palm, 6, palmTop(palm));
    for (const tree of vegetation?.records.trees ?? [])
      this._raise(tree, 5 * tree.s + 3, tree.y + 1.05 * tree.H);
  }

  /** The lowest height at which to fly over a point. */
  floorAt(x: number, z: number): number {
    const i = Math.floor((x + REACH) / CELL);
    const j = Math.floor((z + REACH) / CELL);
    if (i >= 0 && j >= 0 && i < SIDE && j < SIDE) return this._floors[j * SIDE + i];
    const ground = this._terrain.heightAt(x, z);
    return ground > 0 ? ground + TALL_TREES : OVER_WATER;
  }

  /** The height that a bird needs now to clear what lies ahead, if it climbs by `climb` (m/s) all the way. */
  floorAhead({ x, z }: Vector3Like, vx: number, vz: number, climb: number): number {
    let floor = this.floorAt(x, z);
    for (let t = 0.4; t < LOOKOUT; t += 0.4) {
      floor = Math.max(floor, this.floorAt(x + vx * t, z + vz * t) - climb * t);
    }
    return floor;
  }

  /** Nothing but water at least so deep lies under the way from a point along a heading. */
  isOpenWater({ x, z }: Vector3Like, yaw: number, length: number, depth: number): boolean {
    for (let d = 0; d <= length; d += 2) {
      const px = x + d * Math.sin(yaw);
      const pz = z + d * Math.cos(yaw);
      if (this.floorAt(px, pz) > OVER_WATER || this._terrain.heightAt(px, pz) > -depth) return false;
    }
    return true;
  }

  private _raise({ x, z }: { x: number; z: number }, radius: number, top: number) {
    const at = (value: number) => clamp(Math.floor((value + REACH) / CELL), 0, SIDE - 1);
    const reach = radius + 1;
    for (let j = at(z - reach); j <= at(z + reach); j++) {
      for (let i = at(x - reach); i <= at(x + reach); i++) {
        this._floors[j * SIDE + i] = Math.max(this._floors[j * SIDE + i], top + OVER_THINGS);
      }
    }
  }
}

function floorOver(ground: number): number {
  return ground > 0.5 ? ground + OVER_GROUND : OVER_WATER;
}

function palmTop({ y, H, s }: PlantRecord): number {
  return y + H + 3 * s;
}
