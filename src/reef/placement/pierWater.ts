import { smoothstep } from '../../math/numbers.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';

const { pier } = WorldLayout;

/** The water under the pier and its head, which stays free. */
export function isNearPier(x: number, z: number): boolean {
  const across = Math.abs(x - pier.x);
  return (
    (across < 3.2 && z > pier.zStart - 2 && z < pier.zEnd + 1) ||
    (across < pier.headWidth / 2 + 1.5 && z > pier.zEnd - pier.headDepth - 1.5 && z < pier.zEnd + 1.5)
  );
}

/** 1 along the pier, where more grows, falling to both sides and toward the beach. */
export function pierPull(x: number, z: number): number {
  return Math.exp(-((x - pier.x) ** 2) / 512) * smoothstep(pier.zStart, pier.zStart + 20, z);
}

/** The lane on which no seagrass grows. */
export function isPierLane(x: number, z: number): boolean {
  return Math.abs(x - pier.x) < 4 && z < pier.zEnd + 3;
}
