/*
 * Bends a wire buckle in a small space of its own, then sets one on each side of the chest. The
 * trunk's distance decides both place and tilt, so the buckles follow when the body changes.
 */
import { mirror, SIDES } from '../anatomy/Physique.ts';
import type { Point } from '../Figure.ts';
import { cross, unit } from '../kit/Frame.ts';
import { type Part, shade } from '../kit/Part.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, placed, union } from '../kit/solids.ts';
import { normalOf, settleOn } from '../kit/strands.ts';
import { BIB_TOP } from './bibPattern.ts';
import { trunk } from './bibTrousers.ts';

/** How far the bib and the strap lift a buckle off the trunk. */
const LIFT = 1.65;

/** A wire frame at the end of each strap, hooked over a button on the bib. */
export const buckles: Part = {
  name: 'buckles',
  shape: union(SIDES.map(side => ({ shape: buckle(mirror([7.9, BIB_TOP - 2.8, 12], side)), width: 0 }))),
  cell: 0.12,
  triangles: 900,
  detail: 1.2,
  side: (_, [, , nz]) => (nz > -0.2 ? 0 : 1),
  // What sinks deeper than 1.55 over the trunk lies against the cloth and is dropped.
  isHidden: ([x, y, z]) => trunk.distance(x, y, z) < LIFT - 0.1,
  paint({ hollow }) {
    return {
      color: shade([0.74, 0.72, 0.68], 1 - 0.6 * Math.max(0, hollow)),
      roughness: 0.38,
      metalness: 0.5,
    };
  },
};

/**
 * `near` need only be roughly right: settleOn moves it to LIFT from the trunk, and the normal
 * there points out of the chest. Up × out gives right; for out = [0, 0, 1] that is [1, 0, 0].
 */
function buckle(near: Point): Shape {
  const origin = settleOn(trunk.distance, near, LIFT);
  const out = normalOf(trunk.distance, origin);
  const right = unit(cross([0, 1, 0], out));
  const corners: Point[] = [
    [-1.3, 1.9, 0],
    [1.3, 1.9, 0],
    [0.75, -1.5, 0.1],
    [-0.75, -1.5, 0.1],
  ];
  // The corners go round in order, and the remainder joins the last to the first.
  const wires = corners.map((corner, i) => ({
    shape: capsule(corner, corners[(i + 1) % 4], 0.22),
    width: 0.1,
  }));
  const hook = union([
    ...wires,
    { shape: capsule([-1.1, 0.9, 0], [1.1, 0.9, 0], 0.2), width: 0.1 },
    { shape: ellipsoid([0, -0.75, 0.05], [0.85, 0.85, 0.34]), width: 0.05 },
  ]);
  // The middle axis is worked out anew from the other two, since the chest slopes and straight up
  // wouldn't be square to it.
  return placed(hook, { origin, axes: [right, cross(out, right), out], scale: 1 });
}
