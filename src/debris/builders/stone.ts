import { smoothMin } from '../../math/numbers.ts';
import type { PartLook } from '../../render/kit/MeshKit.ts';
import { fixWinding } from '../../render/kit/shapes/fixWinding.ts';
import { cachedShape, type MeshData, meshData } from '../../render/kit/shapes/MeshData.ts';
import { icosphere } from '../../render/shapes/icosphere.ts';
import { writeNormals } from '../../render/shapes/surfaceMath.ts';
import { valueNoise3 } from '../rocks/rockNoise.ts';
import { type DebrisSite, minGroundAround } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { hash1, hash4 } from './hashes.ts';

/** Width of the worn edges between two cuts, in radii. */
const WORN = 0.08;
const SHAPES = 12;

/**
 * A stone with a radius of about 1, the same for the same numbers. `detail` is the level of its icosphere; the more
 * `angular`, the more faces have broken off.
 */
export function stoneGeometry(seed: number, detail = 1, angular = 0): MeshData {
  const cuts = Math.round(6 * angular);
  return cachedShape(`stone${seed},${detail},${cuts}`, () => {
    const { positions, indices } = icosphere(detail);
    const radiusAt = stoneRadius(17 * seed + 3, cuts);
    const p = new Float32Array(positions.length);
    const n = new Float32Array(positions.length);
    const uv: number[] = [];
    for (let k = 0; k < p.length; k += 3) {
      const radius = radiusAt(positions[k], positions[k + 1], positions[k + 2]);
      for (let axis = k; axis < k + 3; axis++) p[axis] = positions[axis] * radius;
      uv.push(0.5 * p[k] + 0.2 * p[k + 1], 0.5 * p[k + 2]);
    }
    writeNormals(p, indices, n);
    return fixWinding(meshData(p, n, uv, Array.from(indices)));
  });
}

function stoneRadius(s: number, count: number): (x: number, y: number, z: number) => number {
  const cuts = Array.from({ length: count }, (_, e) => {
    const y = 2 * hash1(s + 3.1 * e) - 1;
    const azimuth = 2 * Math.PI * hash1(s + 5.7 * e);
    const level = Math.sqrt(1 - y * y);
    return {
      x: level * Math.cos(azimuth),
      y: 0.7 * y,
      z: level * Math.sin(azimuth),
      offset: 0.68 + 0.22 * hash1(s + 9.3 * e),
    };
  });
  return (x, y, z) => {
    let radius =
      1 +
      0.13 * valueNoise3(1.3 * x + s, 1.3 * y, 1.3 * z, s, hash4) +
      0.05 * valueNoise3(3.1 * x, 3.1 * y + s, 3.1 * z, s + 1, hash4);
    for (const cut of cuts) {
      const facing = x * cut.x + y * cut.y + z * cut.z;
      if (facing <= 0.05) continue;
      radius = smoothMin(radius, cut.offset / facing, WORN);
    }
    return radius;
  };
}

export interface StoneOptions {
  /** Height of what it lies on; the lowest ground under it if left out. */
  y?: number;
  /** The share of its height that is buried. */
  sink?: number;
  detail?: number;
  angular?: number;
  tilt?: number;
  tint?: PartLook['tint'];
  palette?: number;
}

/** A stone of the given half sizes; returns the height of its top. */
export function addStone(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  [sx, sy, sz]: readonly [sx: number, sy: number, sz: number],
  { y, sink = 0.35, detail = 2, angular = 0, tilt = 0.3, tint, palette }: StoneOptions = {},
): number {
  const base = y ?? minGroundAround(ground, x, z, 0.7 * Math.max(sx, sz));
  const centre = base + sy * (1 - 2 * sink);
  const shape = stoneGeometry(Math.floor(SHAPES * rand()), detail, angular);
  const ry = 2 * Math.PI * rand();
  const rx = (rand() - 0.5) * tilt;
  const rz = (rand() - 0.5) * tilt;
  const seed = rand();
  const data = debrisData(seed, DebrisKind.STONE, palette ?? rand(), 2 * Math.max(sx, sy, sz));
  kit.part('nature', shape, x, centre, z, { rx, ry, rz, sx, sy, sz, tint, data });
  return centre + sy;
}
