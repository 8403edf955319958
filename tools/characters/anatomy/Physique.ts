import type { Point, Side } from '../Figure.ts';
import { add, BODY_FRAME, cross, dot, type Frame, scale, unit } from '../kit/Frame.ts';

interface Bulk {
  centre: Point;
  radii: Point;
}

/** The build of a body, in centimetres; joints are those of the left side, at positive x. */
export interface Physique {
  shoulder: Point;
  elbow: Point;
  wrist: Point;
  thigh: Point;
  knee: Point;
  ankle: Point;
  chest: Bulk;
  belly: Bulk;
  hips: Bulk;
  /** Radii at shoulder, elbow and wrist. */
  arm: readonly [number, number, number];
  /** Radii at thigh, knee and ankle. */
  leg: readonly [number, number, number];
  neck: number;
  /** Radius of the muscle from the neck to the shoulder. */
  trapezius: number;
  bust?: Bulk;
  /** Where the middle between the eyes' heights and the ears lies, and how large the head is. */
  head: Pick<Frame, 'origin' | 'scale'>;
  hand: number;
}

export const SIDES: readonly Side[] = ['Left', 'Right'];

/** 1 on the left side, −1 on the right. */
export function signOf(side: Side): number {
  return side === 'Left' ? 1 : -1;
}

export function mirror([x, y, z]: Point, side: Side): Point {
  return [signOf(side) * x, y, z];
}

/**
 * The hand's own space: x to the fingertips, y to the thumb, z out of its back, with the wrist as its origin. The
 * left hand's is mirrored.
 */
export function handFrame({ elbow, wrist, hand }: Physique, side: Side): Frame {
  const fingers = unit(add(wrist, elbow, -1));
  // The thumbs point forward and a little to each other.
  const thumb: Point = [-0.35, 0, 1];
  const y = unit(add(thumb, fingers, -dot(thumb, fingers)));
  const axes = [fingers, y, cross(y, fingers)].map(axis => mirror(axis, side)) as [Point, Point, Point];
  return { origin: mirror(wrist, side), axes, scale: hand };
}

export function headFrame({ head }: Physique): Frame {
  return { ...head, axes: BODY_FRAME.axes };
}

/** How far along a limb's bone a place lies, in centimetres from `from`, and the bone's length. */
export function alongBone(from: Point, to: Point, at: Point): { along: number; length: number } {
  const bone = add(to, from, -1);
  const length = Math.hypot(...bone);
  return { along: dot(add(at, from, -1), scale(bone, 1 / length)), length };
}
