/*
 * Adds the line guides, the tip ring, a small half ring near the grip and the line itself through
 * the caller's `add`. The sizes of a guide's frame, legs, foot and wraps derive from its row in
 * GUIDES, and the line's path is read from the same rows, so moving a guide moves the line with
 * it.
 */
import { Vector3 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { cylinderPart, rodBetween, roundedBoxPart, torusPart } from '../../render/parts/partShapes.ts';
import type { AddRodPart } from './buildRodGeometry.ts';
import { REEL_MOTION } from './rodMaterials.ts';
import { blankRadius, LINE_RADIUS, ROD_LENGTH } from './rodShape.ts';

/** Height along the rod, radius of the ring, and how far it stands off the rod's axis. */
const GUIDES = [
  [0.86, 0.0125, 0.068],
  [1.1, 0.0085, 0.046],
  [1.31, 0.0058, 0.031],
  [1.49, 0.0045, 0.023],
  [1.65, 0.004, 0.0195],
  [1.8, 0.0036, 0.0165],
  [1.93, 0.0034, 0.0145],
  [2.035, 0.0032, 0.0125],
] as const;

const FLAT = Math.PI / 2;
const TIP_RING = [ROD_LENGTH, -0.004] as const;

export function addGuides(add: AddRodPart) {
  // Matches the radius of the 'wrap' sleeve at 0.572 in buildRodGeometry.ts, so that the half ring
  // stands on its surface; the two have to change together.
  const keeper = blankRadius(0.572) + 0.0005;
  add('polished', torusPart(0.0035, 0.0006, 5, 14, Math.PI), composeMatrix(0, 0.572, -keeper, 0, FLAT, FLAT));
  for (const [height, radius, standoff] of GUIDES) addGuide(add, height, radius, standoff);
  const tip = composeMatrix(0, TIP_RING[0], TIP_RING[1], FLAT);
  add('guide', torusPart(0.0029, 0.0007, 6, 16), tip);
  add('insert', torusPart(0.0023, 0.0005, 6, 16), tip);

  // The line runs from the reel through all of them.
  const way = [
    [0.425, -0.07],
    ...GUIDES.map(([height, , standoff]) => [height, 0.0005 - standoff]),
    TIP_RING,
  ];
  // Ten points give nine straight stretches. At a guide the line runs 0.5 mm nearer the blank than
  // the ring's centre.
  const points = way.map(([y, z]) => new Vector3(0, y, z));
  for (let i = 1; i < points.length; i++) {
    add('line', rodBetween(points[i - 1], points[i], LINE_RADIUS, 3), undefined, REEL_MOTION.line);
  }
}

/** A ring on two legs, whose foot is wrapped onto the blank. */
function addGuide(add: AddRodPart, height: number, radius: number, standoff: number) {
  const blank = blankRadius(height);
  // The floors keep small rings from getting too thin: a radius of 0.0125 gets 0.002 on top, while
  // 0.0032 would get 0.0005 and takes 0.0011 instead.
  const frame = radius + Math.max(0.0011, 0.16 * radius);
  const wire = Math.max(0.0006, 0.07 * radius);
  const ring = composeMatrix(0, height, -standoff, FLAT);
  add('guide', torusPart(frame, 1.3 * wire, 6, 22), ring);
  // The insert reaches into the frame and leaves no gap: on the largest guide it ends at 0.0138,
  // where the frame's inner edge is at 0.0134.
  add('insert', torusPart(radius + 0.6 * wire, 0.9 * wire, 6, 22), ring);

  const foot = Math.max(0.012, 0.55 * standoff);
  // The foot lies on the butt side of the ring, from 0.2 to 1.2 of its own length below it.
  const middle = height - 0.7 * foot;
  for (const side of [1, -1]) {
    const from = new Vector3(0, middle, -blank - 0.0008);
    // 0.72 and 0.69 are nearly the sine and cosine of one angle (their squares add up to 0.99), so
    // each leg ends on the frame, on the side facing the blank.
    const to = new Vector3(0.72 * side * frame, height - 0.0005, 0.69 * frame - standoff);
    add('guide', rodBetween(from, to, Math.max(0.0007, 0.09 * radius), 5, Math.max(0.0005, 0.07 * radius)));
  }
  add('guide', roundedBoxPart(0.0035, foot, 0.0012, 0.0005, 1), composeMatrix(0, middle, -blank - 0.0006));
  const top = blankRadius(middle + 0.6 * foot) + 0.0007;
  const bottom = blankRadius(middle - 0.6 * foot) + 0.0007;
  add('wrap', cylinderPart(top, bottom, 1.25 * foot, 10), composeMatrix(0, middle));
  // The wrap ends 0.625 of a foot above the middle, so this band straddles its upper edge.
  const trim = middle + 0.64 * foot;
  const trimRadius = blankRadius(trim) + 0.00085;
  add('goldWrap', cylinderPart(trimRadius, trimRadius, 0.0016, 10), composeMatrix(0, trim));
}
