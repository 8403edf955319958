import { Euler, Matrix4, Quaternion, Vector3 } from 'three';
import { clamp, seededRandom } from '../../math/numbers.ts';
import type { Footprint } from '../../placement/Obstacles.ts';
import { vegRules } from '../../placement/vegRules.ts';
import { CellMap } from '../../terrain/CellMap.ts';
import { polylineDistance } from '../../terrain/shapeDistance.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { rockStyles } from './rockStyles.ts';

export interface RockInstance {
  /** The rock's middle, as a rule below the ground. */
  x: number;
  y: number;
  z: number;
  size: number;
  /** Vertical scale in sizes. */
  sy: number;
  /** Index into `rockStyles`. */
  style: number;
  matrix: Matrix4;
  /** Of the sphere that holds it. */
  radius: number;
}

/** How likely each of the styles is. */
export type StyleWeights = readonly [boulder: number, block: number, slab: number, spire: number];

export interface RockPose {
  /** How deep it sits in the ground, in its half height. */
  sink?: number;
  tilt?: number;
  /** How far it leans with the slope. */
  align?: number;
  /** Chance that it has come to rest on any side. */
  tumble?: number;
}

/** Side of the squares in which rocks are looked up (m). */
const CELL = 2.5;
/** No rock is larger. */
const LARGEST_SIZE = 6;
/** Share of their sizes that two rocks keep between their middles. */
const APART = 0.9;
const UP = new Vector3(0, 1, 0);

/** Sets rocks on the ground, one after the other, apart from each other and from people's ways. */
export class RockPlacer {
  readonly instances: RockInstance[] = [];
  readonly random: () => number;
  private readonly _neighbours = new CellMap<RockInstance>(CELL);

  constructor(
    readonly terrain: TerrainData,
    private readonly _footprints: readonly Footprint[],
    seed: number,
  ) {
    this.random = seededRandom(seed);
  }

  pickStyle(weights: StyleWeights): number {
    let rest = this.random() * weights.reduce((sum, weight) => sum + weight, 0);
    const style = weights.findIndex(weight => (rest -= weight) <= 0);
    return style < 0 ? weights.length - 1 : style;
  }

  /** False where there is no room. Only a rock that finds its place draws the numbers of its pose. */
  place(
    x: number,
    z: number,
    size: number,
    style: number,
    { sink = 0.3, tilt = 0.25, align = 0.5, tumble = 0 }: RockPose = {},
  ): boolean {
    const { terrain, random } = this;
    const ground = terrain.heightAt(x, z);
    if (this._isKeptFree(x, z, size, ground) || this._overlaps(x, z, size)) return false;

    const scale = new Vector3(0.8 + 0.4 * random(), 0.75 + 0.5 * random(), 0.8 + 0.4 * random());
    scale.multiplyScalar(size);
    const yaw = 2 * Math.PI * random();
    const swing = random() < tumble ? 2.2 : tilt;
    const tilted = new Euler((random() - 0.5) * swing, 0, (random() - 0.5) * swing, 'XYZ');
    const upright = terrain
      .normalAt(x, z, new Vector3())
      .lerp(UP, 1 - align)
      .normalize();
    const rotation = new Quaternion()
      .setFromUnitVectors(UP, upright)
      .multiply(new Quaternion().setFromEuler(tilted))
      .multiply(new Quaternion().setFromAxisAngle(UP, yaw));

    let base = ground;
    for (let angle = 0; angle < 6; angle++) {
      const reach = 0.7 * size;
      base = Math.min(base, terrain.heightAt(x + reach * Math.cos(angle), z + reach * Math.sin(angle)));
    }
    const y = base - scale.y * rockStyles[style].scale[1] * sink;
    const rock = {
      x,
      y,
      z,
      size,
      sy: scale.y / size,
      style,
      matrix: new Matrix4().compose(new Vector3(x, y, z), rotation, scale),
      radius: 1.5 * Math.max(scale.x, scale.y, scale.z),
    };
    this.instances.push(rock);
    const reach = APART * (size + LARGEST_SIZE);
    this._neighbours.add(rock, x - reach, z - reach, x + reach, z + reach);
    return true;
  }

  /** Rockiness of the ground, 0 to 1. */
  rockiness(x: number, z: number): number {
    const { rock, origin, texel, res } = this.terrain;
    const column = clamp(Math.floor((x - origin) / texel - 0.5), 0, res - 2);
    const row = clamp(Math.floor((z - origin) / texel - 0.5), 0, res - 2);
    return rock[row * res + column];
  }

  slope(x: number, z: number): number {
    const { terrain } = this;
    const dx = terrain.heightAt(x + 1.5, z) - terrain.heightAt(x - 1.5, z);
    const dz = terrain.heightAt(x, z + 1.5) - terrain.heightAt(x, z - 1.5);
    return Math.sqrt(dx * dx + dz * dz) / 3;
  }

  private _isKeptFree(x: number, z: number, size: number, ground: number): boolean {
    const { pier, spawn, reef } = WorldLayout;
    const isAtVillageShore = x > -125 && x < 155 && z > -125 && z < 40 && ground > -1.2;
    const isAtPier = Math.abs(x - pier.x) < size + 9 && z > pier.zStart - 8 && z < pier.zEnd + 12;
    return (
      isAtVillageShore ||
      isAtPier ||
      Math.hypot(x - spawn.position.x, z - spawn.position.z) < size + 10 ||
      Math.hypot(x - reef.center.x, z - reef.center.z) < reef.radius + size + 12 ||
      this._footprints.some(print => Math.hypot(x - print.x, z - print.z) < print.r + size + 2) ||
      polylineDistance(vegRules.boardwalk, x, z)[0] < size + 4 ||
      this.terrain.pathDistance(x, z) < size + 1.5
    );
  }

  private _overlaps(x: number, z: number, size: number): boolean {
    return this._neighbours
      .near(x, z)
      .some(rock => Math.hypot(x - rock.x, z - rock.z) < APART * (rock.size + size));
  }
}
