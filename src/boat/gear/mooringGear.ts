/*
 * Hangs fenders along the hull and sets cleats on the rails and foredeck. Both read the sheer at
 * their own z, so they follow the rail's curve, while the fenders themselves hang at one fixed
 * height. Cleats are modelled about their own origin and then moved as a whole.
 */
import type { BufferGeometry } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import {
  cylinderPart,
  lathePart,
  type Place,
  torusPart,
  toVector,
  tubePart,
} from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { foredeckHeight } from '../deckShapes.ts';
import { PATTERN } from '../partPatterns.ts';

const fenderSpots = [
  { side: -1, z: -2.4 },
  { side: -1, z: -1.05 },
  { side: -1, z: 0.65 },
  { side: 1, z: -1.7 },
] as const;

const FENDER = [
  [0, 0],
  [0.03, 0.004],
  [0.055, 0.016],
  [0.07, 0.04],
  [0.075, 0.07],
  [0.075, 0.43],
  [0.07, 0.46],
  [0.055, 0.484],
  [0.03, 0.496],
  [0, 0.5],
] as const;

/** Fenders that hang over the rail on their lanyards. */
export const buildFenders: BoatBuilder = (parts, lines) => {
  const rubber = { color: 0x1d3a66, rough: 0.45 };
  for (const { side, z } of fenderSpots) {
    // The fender's greatest radius is 0.075, so 0.08 leaves 5 mm between it and the hull at this
    // breadth.
    const x = side * (lines.hullXAt(z, 0.81) + 0.08);
    parts.add('fittings', lathePart(FENDER, 12), { ...rubber, matrix: composeMatrix(x, 0.36, z) });
    const eye = torusPart(0.018, 0.006, 5, 10);
    parts.add('fittings', eye, { ...rubber, matrix: composeMatrix(x, 0.878, z) });

    const t = lines.tAtSheerZ(z);
    const rail = lines.sheerY(t) + 0.05;
    const outboard = side * (lines.sheerX(t) + 0.01);
    // Made fast under the rail.
    const inboard = side * (lines.sheerX(t) - lines.shell - 0.036);
    // The path starts inside the eye, climbs outside the hull, crosses the rail and drops on the
    // inner side. `side` mirrors each sideways step, so one list serves port and starboard.
    const lanyard = tubePart(
      [
        [x, 0.89, z],
        [x - side * 0.01, (0.86 + rail) / 2, z],
        [outboard, rail, z],
        [(outboard + inboard) / 2, rail + 0.007, z],
        [inboard, rail - 0.02, z],
        [inboard, rail - 0.06, z],
        [inboard + side * 0.05, rail - 0.08, z],
      ],
      0.006,
      24,
      4,
    );
    parts.add('fittings', lanyard, { color: 0xf0efe8, rough: 0.8, pattern: PATTERN.fittings.rope });
  }
};

/** A cleat on its two feet, along z before it is turned. */
function cleatParts(position: Place, yaw: number, length = 0.2): BufferGeometry[] {
  // Height and thickness stay the same for any `length`; only the measures along z grow with it.
  const height = 0.045;
  const { x, y, z } = toVector(position);
  const matrix = composeMatrix(x, y, z, 0, yaw);
  // The bar ends at 0.35 of the length and a horn covers 0.35 to 0.5, so bar and horns together
  // make up exactly `length`: 14 cm and twice 3 cm for 0.2. The sign in the turn points the thin
  // end outward on both sides.
  const horn = (sign: number) =>
    cylinderPart(0.006, 0.011, 0.15 * length, 8)
      .rotateX((sign * Math.PI) / 2)
      .translate(0, height, sign * 0.425 * length);
  const foot = (sign: number) =>
    cylinderPart(0.013, 0.018, height, 8).translate(0, height / 2, sign * 0.22 * length);
  const bar = cylinderPart(0.011, 0.011, 0.7 * length, 8)
    .rotateX(Math.PI / 2)
    .translate(0, height, 0);
  // The parts are moved here, so they are added later without a matrix.
  return [bar, horn(1), horn(-1), foot(1), foot(-1)].map(part => part.applyMatrix4(matrix));
}

/** Cleats on the rails, and a larger one on the foredeck. */
export const buildCleats: BoatBuilder = (parts, lines) => {
  const add = (position: Place, yaw: number, length?: number) => {
    for (const part of cleatParts(position, yaw, length)) parts.add('fittings', part, FINISH.stainless);
  };
  for (const z of [-3.6, -1.35]) {
    const t = lines.tAtSheerZ(z);
    for (const side of [1, -1]) add([side * (lines.sheerX(t) - 0.04), lines.sheerY(t) + 0.048, z], 0);
  }
  // Turned a right angle, this one lies across the boat on the centreline, where the foredeck is
  // highest.
  add([0, foredeckHeight(lines, lines.tAtSheerZ(3.35), 0), 3.35], Math.PI / 2, 0.24);
};
