import { WorldLayout } from '../../terrain/WorldLayout.ts';

export interface Zone {
  x0: number;
  x1: number;
  z0: number;
  z1: number;
}

const { center } = WorldLayout.reef;

/** Where the reef itself grows. */
export const REEF_ZONE: Zone = {
  x0: center.x - 120,
  x1: center.x + 120,
  z0: center.z - 70,
  z1: center.z + 115,
};

/** The sea floor around it, with scattered patches. */
export const BAY_ZONE: Zone = { x0: -200, x1: 135, z0: -48, z1: 175 };

export function isInside({ x0, x1, z0, z1 }: Zone, x: number, z: number): boolean {
  return x > x0 && x < x1 && z > z0 && z < z1;
}
