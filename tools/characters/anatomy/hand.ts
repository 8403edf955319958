import type { Finger, Point } from '../Figure.ts';
import { add, type Frame, mix, unit } from '../kit/Frame.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, roundedBox, union } from '../kit/solids.ts';

interface FingerShape {
  knuckle: Point;
  /** Lengths of the three bones. */
  bones: readonly [number, number, number];
  radius: number;
  /** Degrees towards the thumb. */
  spread: number;
  /** Degrees that each joint bends towards the palm. */
  bend: readonly [number, number, number];
}

/** A hand at rest: each finger hangs a little more bent than the one before it. */
const FINGERS: Readonly<Record<Exclude<Finger, 'thumb'>, FingerShape>> = {
  index: { knuckle: [7.9, 2.95, 0.2], bones: [4.3, 2.5, 2], radius: 0.98, spread: 6, bend: [10, 17, 9] },
  middle: {
    knuckle: [8.25, 0.95, 0.32],
    bones: [4.8, 2.9, 2.1],
    radius: 1.0,
    spread: 1.5,
    bend: [17, 22, 12],
  },
  ring: {
    knuckle: [7.9, -1.1, 0.2],
    bones: [4.4, 2.7, 2.05],
    radius: 0.95,
    spread: -3.5,
    bend: [23, 27, 14],
  },
  little: {
    knuckle: [7.2, -2.95, -0.1],
    bones: [3.5, 2.0, 1.8],
    radius: 0.83,
    spread: -10,
    bend: [26, 30, 14],
  },
};

const THUMB = {
  joints: [
    [1.7, 2.2, -0.9],
    [4.5, 4.7, -1.9],
    [7.2, 6.0, -2.7],
    [9.3, 6.6, -3.3],
  ] as Point[],
  radii: [1.6, 1.28, 1.14, 0.92],
};

export interface Digit {
  /** Knuckle, middle joint, last joint and tip. */
  joints: readonly Point[];
  radius: number;
  /** Out of the nail. */
  up: Point;
}

/** All fingers in the hand's own space. */
export const DIGITS: Readonly<Record<Finger, Digit>> = {
  thumb: { joints: THUMB.joints, radius: 1.05, up: unit([0.1, 0.25, 1]) },
  index: digit(FINGERS.index),
  middle: digit(FINGERS.middle),
  ring: digit(FINGERS.ring),
  little: digit(FINGERS.little),
};

function digit({ knuckle, bones, radius, spread, bend }: FingerShape): Digit {
  const aside = (spread * Math.PI) / 180;
  const joints = [knuckle];
  let angle = 0;
  bones.forEach((bone, i) => {
    angle += (bend[i] * Math.PI) / 180;
    const forward = Math.cos(angle) * bone;
    const last = joints[joints.length - 1];
    joints.push(add(last, [forward * Math.cos(aside), forward * Math.sin(aside), -Math.sin(angle) * bone]));
  });
  return { joints, radius, up: [Math.sin(angle), 0, Math.cos(angle)] };
}

/** A relaxed hand with the end of its forearm. */
export function hand(): Shape {
  const palm = new Sculpture()
    .add(roundedBox([4.5, -0.1, 0], [4.6, 3.9, 1.4], 1.3))
    .add(ellipsoid([0, 0, 0], [3, 2.8, 2.05]), 2)
    .add(capsule([-7, 0, 0], [0, 0, 0], 2.9, 2.45), 1.5)
    .add(ellipsoid([3.6, 2.5, -1.1], [3.6, 2, 1.7], undefined), 1.2)
    .add(ellipsoid([3.6, -2.6, -1], [3.6, 1.6, 1.4]), 1.2)
    .cut(ellipsoid([5.2, 0.2, -2.7], [2.6, 1.5, 1.1]), 1.2);
  const { thumb, ...fingers } = DIGITS;
  palm.add(union(Object.values(fingers).map(finger => ({ shape: fingerShape(finger), width: 0 }))), 0.8);
  palm.add(fingerShape(thumb, THUMB.radii), 1.1);
  // Tendons lead from the knuckles to the wrist.
  for (const { joints } of Object.values(fingers)) {
    const knuckle = add(joints[0], [0, 0, 0.55]);
    palm.add(ellipsoid(knuckle, [0.95, 0.75, 0.7]), 0.7);
    palm.add(capsule(mix([0.5, 0, 1.1], knuckle, 0.3), knuckle, 0.25, 0.3), 0.9);
  }
  for (const { joints, radius, up } of Object.values(DIGITS)) {
    palm.add(nail(joints, radius, up), 0.06);
  }
  return palm;
}

function fingerShape({ joints, radius }: Digit, radii?: readonly number[]): Shape {
  const [r0, r1, r2, r3] = radii ?? [1, 0.96, 0.88, 0.76].map(share => share * radius);
  const [a, b, c, d] = joints;
  return union([
    { shape: capsule(a, b, r0, r1 * 0.97), width: 0 },
    { shape: capsule(b, c, r1 * 0.98, r2 * 0.98), width: 0.3 },
    { shape: capsule(c, mix(c, d, 0.8), r2, r3), width: 0.3 },
    // The joints are thicker than the bones between them, and pads are soft.
    { shape: ellipsoid(b, r1 * 1.01), width: 0.25 },
    { shape: ellipsoid(c, r2), width: 0.25 },
  ]);
}

function nail(joints: readonly Point[], radius: number, up: Point): Shape {
  const { centre, axes } = nailFrame(joints, radius, up);
  return ellipsoid(centre, [0.78 * radius, 0.62 * radius, 0.2], axes);
}

/** The middle of a nail, with the axes along the finger, across it and out of it. */
export function nailFrame(joints: readonly Point[], radius: number, up: Point) {
  const [, , last, tip] = joints;
  const along = unit(add(tip, last, -1));
  const out = unit(add(up, along, -(up[0] * along[0] + up[1] * along[1] + up[2] * along[2])));
  const across: Point = [
    out[1] * along[2] - out[2] * along[1],
    out[2] * along[0] - out[0] * along[2],
    out[0] * along[1] - out[1] * along[0],
  ];
  const axes: Frame['axes'] = [along, across, out];
  return { centre: add(mix(last, tip, 0.72), out, 0.66 * radius), axes };
}
