/*
 * Two half spheres and two thin cylinders are prepared with their own colours and merged into one
 * geometry.
 */
import type { BufferGeometry } from 'three';
import { composeMatrix, mergeParts, preparePart } from '../../render/parts/partKit.ts';
import { cylinderPart, spherePart } from '../../render/parts/partShapes.ts';

const HALF = Math.PI / 2;
const FULL = 2 * Math.PI;

/** A round float, red above and white below, with a stem that one sees from afar. */
export function buildBobberGeometry(): BufferGeometry {
  // `from` is the polar angle where the half starts: 0 covers the top down to the equator and HALF
  // the rest, so the halves meet without overlapping.
  const half = (from: number) => spherePart(0.028, 16, 8, 0, FULL, from, HALF);
  return mergeParts([
    preparePart(half(0), { color: 0xc8261c, rough: 0.35 }),
    preparePart(half(HALF), { color: 0xeeeae0, rough: 0.35 }),
    preparePart(cylinderPart(0.004, 0.004, 0.07, 6), { color: 0xd9d4c8, matrix: composeMatrix(0, 0.055) }),
    preparePart(cylinderPart(0.0035, 0.0045, 0.03, 6), {
      color: 0xffd400,
      rough: 0.4,
      matrix: composeMatrix(0, 0.1),
    }),
  ]);
}
