import type { Point } from '../Figure.ts';

/** A part's own space: turned, scaled and moved into the body's. Its axes may be mirrored. */
export interface Frame {
  origin: Point;
  /** Unit vectors of the part's x, y and z in the body's space. */
  axes: readonly [Point, Point, Point];
  scale: number;
}

export const BODY_FRAME: Frame = {
  origin: [0, 0, 0],
  axes: [
    [1, 0, 0],
    [0, 1, 0],
    [0, 0, 1],
  ],
  scale: 1,
};

export function toBody({ origin, axes, scale }: Frame, [x, y, z]: Point): Point {
  const along = (c: number) => origin[c] + scale * (x * axes[0][c] + y * axes[1][c] + z * axes[2][c]);
  return [along(0), along(1), along(2)];
}

export function toPart({ origin, axes, scale }: Frame, [x, y, z]: Point): Point {
  const from: Point = [x - origin[0], y - origin[1], z - origin[2]];
  return [dot(axes[0], from) / scale, dot(axes[1], from) / scale, dot(axes[2], from) / scale];
}

/** Turns a direction of the part into the body's space. */
export function turnToBody({ axes }: Frame, [x, y, z]: Point): Point {
  const along = (c: number) => x * axes[0][c] + y * axes[1][c] + z * axes[2][c];
  return [along(0), along(1), along(2)];
}

/** Whether the frame's axes form a left-handed system, which turns triangles inside out. */
export function isMirrored({ axes: [x, y, z] }: Frame): boolean {
  return dot(cross(x, y), z) < 0;
}

export function dot(a: Point, b: Point): number {
  return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}

export function cross(a: Point, b: Point): Point {
  return [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]];
}

export function add(a: Point, b: Point, times = 1): Point {
  return [a[0] + times * b[0], a[1] + times * b[1], a[2] + times * b[2]];
}

export function scale(a: Point, by: number): Point {
  return [by * a[0], by * a[1], by * a[2]];
}

export function mix(a: Point, b: Point, t: number): Point {
  return [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t];
}

export function unit(a: Point): Point {
  const length = Math.hypot(a[0], a[1], a[2]) || 1;
  return [a[0] / length, a[1] / length, a[2] / length];
}

/** Axes that are turned about x, then about y, then about z, in degrees. */
export function turned(x: number, y = 0, z = 0): Frame['axes'] {
  const turn = (point: Point): Point => {
    const [cx, sx, cy, sy, cz, sz] = [x, y, z].flatMap(angle => {
      const radians = (angle * Math.PI) / 180;
      return [Math.cos(radians), Math.sin(radians)];
    });
    const [px, py, pz] = point;
    const [ay, az] = [cx * py - sx * pz, sx * py + cx * pz];
    const [bx, bz] = [cy * px + sy * az, cy * az - sy * px];
    return [cz * bx - sz * ay, sz * bx + cz * ay, bz];
  };
  return [turn([1, 0, 0]), turn([0, 1, 0]), turn([0, 0, 1])];
}
