import { Vector3 } from 'three';
import type { Colliders } from '../../terrain/Colliders.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { type Gradient, gradientAt } from '../gradientAt.ts';

interface Circle {
  x: number;
  z: number;
  r: number;
}

export interface CrabGroundOptions {
  terrain: TerrainData;
  colliders?: Colliders;
  village?: { getFootprints(): readonly Circle[] };
  vegetation?: { readonly records: { readonly palms: readonly { x: number; y: number; z: number }[] } };
}

/** Steeper ground than this is nothing for crabs. */
const STEEPEST = 0.22;
/** The waves run up the sand to about this height, in metres. */
const WASHED = 0.9;
const TRUNK = 0.3;
/** The room that a crab needs with its legs, in metres; no post fits between two places of a way. */
const RADIUS = 0.14;
const HEIGHT = 0.05;
/** Metres between the places where a way is tried. */
const STRIDE = 0.25;

const feet = new Vector3();
const gradient: Gradient = { x: 0, z: 0 };

/** The beach as crabs know it: where one can dig, and where one can walk. */
export class CrabGround {
  readonly terrain: TerrainData;
  readonly palms: readonly { x: number; y: number; z: number }[];
  private readonly _colliders: Colliders | undefined;
  private readonly _footprints: readonly Circle[];

  constructor({ terrain, colliders, village, vegetation }: CrabGroundOptions) {
    this.terrain = terrain;
    this._colliders = colliders;
    this._footprints = village?.getFootprints() ?? [];
    this.palms = vegetation?.records.palms ?? [];
  }

  heightAt(x: number, z: number): number {
    return this.terrain.heightAt(x, z);
  }

  /** Level ground under the open sky, beside the village if `beside` says so. */
  okGround(x: number, z: number, beside = false): boolean {
    const rise = gradientAt(this.terrain, x, z, 0.8, gradient);
    if (Math.hypot(rise.x, rise.z) >= STEEPEST) return false;
    if (this._colliders && this._colliders.groundHeightAt(x, z, 100) > Number.NEGATIVE_INFINITY) return false;
    return !beside || !isInside(this._footprints, x, z);
  }

  /** How much of the ground is sand, 0 to 1. */
  sandAt(x: number, z: number): number {
    const { origin, texel, res, sand } = this.terrain;
    const column = Math.floor((x - origin) / texel);
    const row = Math.floor((z - origin) / texel);
    if (column < 0 || row < 0 || column >= res || row >= res) return 0;
    return sand[row * res + column] / 255;
  }

  /** A straight way over dry, open ground, past piles, stones and trunks. */
  hasClearWay(fromX: number, fromZ: number, toX: number, toZ: number): boolean {
    const length = Math.hypot(toX - fromX, toZ - fromZ);
    const steps = Math.ceil(length / STRIDE);
    // Where it stands already it may stay.
    for (let i = steps; i > 0; i--) {
      const t = i / steps;
      if (!this.isOpen(fromX + (toX - fromX) * t, fromZ + (toZ - fromZ) * t)) return false;
    }
    return true;
  }

  /** Dry ground on which a crab can stand, or something wider. */
  isOpen(x: number, z: number, radius = RADIUS): boolean {
    const y = this.heightAt(x, z);
    if (y < WASHED || !this.okGround(x, z, true)) return false;
    for (const palm of this.palms) {
      const dx = palm.x - x;
      const dz = palm.z - z;
      if (dx * dx + dz * dz < TRUNK * TRUNK) return false;
    }
    return !this._colliders?.resolveCapsule(feet.set(x, y, z), radius, HEIGHT, 0);
  }
}

function isInside(circles: readonly Circle[], x: number, z: number): boolean {
  for (const circle of circles) {
    const dx = circle.x - x;
    const dz = circle.z - z;
    if (dx * dx + dz * dz < circle.r * circle.r) return true;
  }
  return false;
}
