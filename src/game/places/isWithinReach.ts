import type { Vector3 } from 'three';

/** One who stands on the pier above, or on the sand below, reaches nothing. */
const REACH_UP = 2.5;

export function isWithinReach(position: Vector3, point: Vector3, radius: number): boolean {
  const { x, y, z } = position;
  return Math.hypot(point.x - x, point.z - z) < radius && Math.abs(point.y - y) < REACH_UP;
}
