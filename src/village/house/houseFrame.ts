import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import type { MeshData } from '../../render/kit/shapes/MeshData.ts';
import { slabShape } from '../../render/kit/shapes/slabShape.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';

/** A building's own axes on the ground: x along its front, z out of it. */
export interface LocalFrame {
  /** World x and z of a local point. */
  toW(lx: number, lz: number): { x: number; z: number };
  /** Height of the ground under a local point. */
  gAt(lx: number, lz: number): number;
}

export interface HouseFrame extends LocalFrame {
  /** A collider with the house's turn: its middle, then half its size. */
  addBoxL(
    lx: number,
    cy: number,
    lz: number,
    hx: number,
    hy: number,
    hz: number,
    options: { tag: string; walkable?: boolean },
  ): void;
}

export function localFrame(
  terrain: Pick<TerrainData, 'heightAt'>,
  x: number,
  z: number,
  yaw: number,
): LocalFrame {
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  const toW = (lx: number, lz: number) => ({ x: x + lx * cos + lz * sin, z: z - lx * sin + lz * cos });
  const gAt = (lx: number, lz: number) => {
    const point = toW(lx, lz);
    return terrain.heightAt(point.x, point.z);
  };
  return { toW, gAt };
}

export function houseFrame(
  { terrain, colliders }: Pick<VillageBuildContext, 'terrain' | 'colliders'>,
  { x, z, yaw }: { x: number; z: number; yaw: number },
): HouseFrame {
  const { toW, gAt } = localFrame(terrain, x, z, yaw);
  return {
    toW,
    gAt,
    addBoxL(lx, cy, lz, hx, hy, hz, options) {
      const point = toW(lx, lz);
      colliders.addBox(new Vector3(point.x, cy, point.z), new Vector3(hx, hy, hz), yaw, options);
    },
  };
}

/** `n` places from `a` to `b`, both included; a single one stands in the middle. */
export function evenSpacing(a: number, b: number, n: number): number[] {
  if (n <= 1) return [(a + b) / 2];
  return Array.from({ length: n }, (_, k) => lerp(a, b, k / (n - 1)));
}

/** The wall under a gable: it stands on y = 0, rises to `shoulder` at its ends and to `apex` in the middle. */
export function gableEndShape(span: number, shoulder: number, apex: number, thickness: number): MeshData {
  const half = span / 2;
  const z = thickness / 2;
  const corners = [
    new Vector3(-half, 0, z),
    new Vector3(half, 0, z),
    new Vector3(half, shoulder, z),
    new Vector3(0, apex, z),
    new Vector3(-half, shoulder, z),
  ];
  return slabShape(corners, thickness, new Vector3(1, 0, 0), new Vector3(0, 0, 1));
}
