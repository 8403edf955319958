import type { Rgb } from '../../render/kit/propColors.ts';
import { gridShape } from '../../render/kit/shapes/gridShape.ts';
import type { House } from './House.ts';

const HANGING_STRAW: Rgb = [0.95, 0.92, 0.88];

/** Straw of uneven length that hangs from an edge. */
export interface StrawEdge {
  x0: number;
  z0: number;
  x1: number;
  z1: number;
  /** Level direction out of the roof. */
  nx: number;
  nz: number;
  /** Heights at which the straw leaves the thatch, and from which its ends hang. */
  top: number;
  bottom: number;
  /** How far out its ends stand, and by how much their lengths differ. */
  reach: number;
  longest: number;
  columns: number;
  /** Makes the ends of each edge their own. */
  phase: number;
}

/** The fringe of a main eave. */
export function addThatchFringe(
  house: House,
  x0: number,
  z0: number,
  x1: number,
  z1: number,
  nx: number,
  nz: number,
) {
  const { eaveY, thickness } = house.roof;
  addStrawEdge(house, {
    ...{ x0, z0, x1, z1, nx, nz },
    top: eaveY - 0.3 * thickness,
    bottom: eaveY - 0.95 * thickness,
    reach: 0.05,
    longest: 0.16,
    columns: Math.max(4, Math.round(Math.hypot(x1 - x0, z1 - z0) / 0.05)),
    phase: x0 * 78.233 + z0 * 37.719,
  });
}

export function addStrawEdge(house: House, edge: StrawEdge) {
  const { x0, z0, x1, z1, nx, nz, top, bottom, reach, longest, columns, phase } = edge;
  const length = Math.hypot(x1 - x0, z1 - z0);
  const tilt = Math.hypot(1, 0.2);
  const sheet = (facing: number) =>
    gridShape(columns, 1, (k, row) => {
      const along = k / columns;
      const hash = Math.abs(Math.sin(k * 12.9898 + phase) * 43758.5453) % 1;
      const drop = (0.04 + longest * hash * hash) * (k % 2 === 0 ? 0.6 : 1);
      const out = row === 0 ? reach : 0;
      return {
        p: [
          x0 + (x1 - x0) * along + nx * out,
          row === 0 ? bottom - drop : top,
          z0 + (z1 - z0) * along + nz * out,
        ],
        n: [(facing * nx) / tilt, (facing * 0.2) / tilt, (facing * nz) / tilt],
        uv: [row === 0 ? -drop : 0.2, along * length],
      };
    });
  const finish = { ...house.roofFinish(0.1), tint: HANGING_STRAW };
  // Also seen from the porch, against the sky.
  for (const facing of [1, -1]) house.kit.part('thatch', sheet(facing), 0, 0, 0, finish);
}
