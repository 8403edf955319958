import type { SchoolSea } from './SchoolSea.ts';

const from = { x: 0, y: 0.02, z: 0 };
const velocity = { x: 0, y: 0, z: 0 };
const LOOK = { spread: 0.9, life: 1.1 };

/** Drops where a fish of a length (m) breaks the surface. */
export function splash(
  { spray }: SchoolSea,
  x: number,
  z: number,
  vx: number,
  vz: number,
  length: number,
  strength: number,
) {
  if (!spray) return;
  from.x = x;
  from.z = z;
  velocity.x = 0.2 * vx;
  velocity.y = 1.2 * strength;
  velocity.z = 0.2 * vz;
  spray.emit(from, velocity, Math.round(10 + 18 * strength), 0.012 + 0.02 * length, undefined, LOOK);
}
