import type { Vector3, Vector3Like } from 'three';

/** A round in the air. */
export interface Circle {
  x: number;
  y: number;
  z: number;
  r: number;
  /** 1 where the angle from +x toward +z grows, else −1. */
  dir: number;
}

export function createCircle(): Circle {
  return { x: 0, y: 0, z: 0, r: 0, dir: 1 };
}

/** The point of the circle that lies an angle ahead of a bird. */
export function aimAlongCircle({ x, y, z, r, dir }: Circle, bird: Vector3Like, ahead: number, out: Vector3) {
  const angle = Math.atan2(bird.z - z, bird.x - x) + ahead * dir;
  return out.set(x + r * Math.cos(angle), y, z + r * Math.sin(angle));
}
