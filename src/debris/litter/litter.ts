/*
 * Puts lost and discarded things on the ground: a bottle, a flip-flop and a tyre. Each function
 * draws its looks from the site's rand and reads the ground at most once, at the centre, so
 * nothing here bends with the slope. Bottle and flip-flop are built in a pushed frame that is
 * popped before returning, while the tyre is added directly at its place.
 */
import { Vector3 } from 'three';
import { poseMatrix } from '../../render/kit/poseMatrix.ts';
import { hexColor, propPalette, scaleColor } from '../../render/kit/propColors.ts';
import type { Profile } from '../../render/kit/shapes/latheShape.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import { type DebrisSite, pickFrom } from '../builders/DebrisSite.ts';

const GLASS = [0xd8e4e6, 0x7fb0c8, 0x6f9a70, 0xe8e6de, 0x9fc0cf].map(hexColor);
const FOAM = [0x2f6fa8, 0xc94a3a, 0xe0b640, 0x3a8a6a, 0x303030, 0xe07aa0].map(hexColor);

const BOTTLE: Profile = [
  [0.001, 0],
  [0.03, 0.002],
  [0.034, 0.012],
  [0.034, 0.16],
  [0.028, 0.2],
  [0.013, 0.235],
  [0.013, 0.25],
  [0.015, 0.252],
  [0.015, 0.268],
  [0.001, 0.27],
];

/** A bottle on its side. */
export function addBottle({ kit, ground, rand }: DebrisSite, x: number, z: number) {
  const tint = pickFrom(rand, GLASS);
  const size = 0.8 + 0.5 * rand();
  const ry = 2 * Math.PI * rand();
  const rz = Math.PI / 2 + (rand() - 0.5) * 0.2;
  const data = hardData(rand(), 0, 0, 0.3);
  // It turns about its middle.
  kit.push(poseMatrix(x, ground(x, z) + 0.026 * size, z, ry, 0, rz).scale(new Vector3(size, size, size)));
  // The shift of 0.13 is about half the profile's length of 0.27.
  kit.lathe('hard', 0, -0.13, 0, BOTTLE, { segs: 8, tint, data });
  kit.pop();
}

/** The sole's outline. */
const SOLE = [
  [0, -0.12],
  [0.04, -0.1],
  [0.045, 0],
  [0.05, 0.08],
  [0.03, 0.13],
  [-0.02, 0.135],
  [-0.045, 0.08],
  [-0.04, -0.02],
  [-0.035, -0.1],
] as const;

export function addFlipFlop({ kit, ground, rand }: DebrisSite, x: number, z: number) {
  const color = pickFrom(rand, FOAM);
  const ry = 2 * Math.PI * rand();
  const size = 0.9 + 0.2 * rand();
  const rx = (rand() - 0.5) * 0.1;
  const rz = (rand() - 0.5) * 0.1;
  kit.pushAt(x, ground(x, z) + 0.012, z, ry, rx, rz);
  // The points are scaled here rather than the frame, so the sole is 0.014 thick at any size.
  const outline = SOLE.map(([sx, sz]) => new Vector3(size * sx, 0, size * sz));
  kit.slab('hard', outline, 0.014, {
    uDir: new Vector3(0, 0, 1),
    up: new Vector3(0, 1, 0),
    tint: scaleColor(color, 0.8),
    data: hardData(rand(), 0, 0, 0.85),
  });
  // Runs from one edge of the sole up and forward to a low point between the toes, then back to
  // the other edge. The heights do not grow with the size.
  const strap = [
    new Vector3(-0.038 * size, 0, 0),
    new Vector3(-0.02 * size, 0.03, 0.06 * size),
    new Vector3(0, 0.012, 0.1 * size),
    new Vector3(0.02 * size, 0.03, 0.06 * size),
    new Vector3(0.04 * size, 0, 0),
  ];
  kit.tube('hard', strap, 0.0055, {
    radial: 4,
    tint: scaleColor(color, 0.9),
    data: hardData(rand(), 0, 0, 0.7),
  });
  kit.pop();
}

interface TyreOptions {
  /** Radius of the ring, and of its tube. */
  R?: number;
  r?: number;
  /** Height of what it lies on. */
  y?: number;
  /**
   * Radians. The centre is raised by sin(lean) * R to make up for the side that tips down.
   */
  lean?: number;
  /**
   * Share of the flattened tube's half height by which the centre is lowered: with a tube of 0.09
   * and a sink of 0.35 it lies 0.72 * 0.09 * 0.65, about 0.042, above the base.
   */
  sink?: number;
  ry?: number;
}

/** An old tyre lying flat; returns the height of its top. */
export function addTyre(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  { R, r, y, lean = 0, sink = 0.35, ry }: TyreOptions = {},
): number {
  const ring = R ?? 0.27 + 0.05 * rand();
  const tube = r ?? 0.09 + 0.015 * rand();
  const base = y ?? ground(x, z);
  const seed = rand();
  const yaw = ry ?? 2 * Math.PI * rand();
  const rz = lean + (rand() - 0.5) * 0.1;
  const rx = (rand() - 0.5) * 0.1;
  kit.torus('hard', x, base + 0.72 * tube * (1 - sink) + Math.sin(lean) * ring, z, ring, tube, {
    ry: yaw,
    rx,
    rz,
    sy: 0.72,
    radial: 8,
    tubular: 18,
    tint: scaleColor(propPalette.rubber, 1.3 + 0.6 * rand()),
    data: hardData(seed, 0, 0, 0.82),
  });
  return base + 1.44 * tube;
}
