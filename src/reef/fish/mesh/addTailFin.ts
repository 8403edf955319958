/*
 * Spreads the tail's rays over the height of the body's end and hands them to the shared membrane
 * builder. The level of detail decides how many of the shape's rays are kept; their ids still
 * count in the full set, so a ray keeps its place at the levels that include it. The outline comes
 * from the height and length that the fin's shape gives at each place.
 */
import { lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import { addFinMembrane, pickRays } from './addFinMembrane.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import { type FishBuildOptions, fishDetail } from './fishDetail.ts';
import { fishSection } from './fishSection.ts';

/** How far the fin's root reaches into the body. */
const ROOT = 0.014;

export function addTailFin(
  builder: FishMeshBuilder,
  shape: FishShape,
  { lod, pose }: Required<Pick<FishBuildOptions, 'lod' | 'pose'>>,
) {
  const { body, caudal } = shape;
  const { notches, tail } = fishDetail[lod];
  const { upperHeight, lowerHeight } = fishSection(shape, 1);
  const root = 0.9 * Math.min(upperHeight, lowerHeight);
  const span = pose === 'dead' ? 0.93 * caudal.span : caudal.span;
  // The body ends at 0.5 - body. The root starts ROOT ahead of that, inside the body, and the tips
  // take ROOT off again, so a ray's length counts from the body's end.
  const z = 0.5 - body + ROOT;
  const rays = pickRays(caudal.rays, tail.rays).map(id => {
    const t = (2 * id) / (caudal.rays - 1) - 1;
    const [height, length] = tailRay(caudal, t);
    return {
      base: [0, root * t, z] as const,
      tip: [0, span * height, z - ROOT - length] as const,
      from: body - ROOT,
      to: body + length,
      id,
    };
  });
  addFinMembrane(builder, FishPart.CAUDAL, rays, { steps: tail.steps, notch: notches ? 0.05 : 0 });
}

/** Height of a ray's tip as a share of the span, and its length; `t` runs from −1 at the lowest ray to 1. */
function tailRay({ shape, len, fork }: FishShape['caudal'], t: number): [height: number, length: number] {
  const n = Math.abs(t);
  switch (shape) {
    case 'rounded':
      return [0.95 * t, len * (1 - 0.3 * t * t)];
    case 'truncate':
      return [t, len * (1 - 0.05 * t * t) * lerp(fork, 1, n)];
    case 'lunate':
      // With a fork of 0.4, the ray at t 0.5 has 0.57 of the full length here and 0.64 in a forked
      // fin, so this notch is the broader one.
      return [t * (0.75 + 0.25 * n), len * lerp(fork, 1, n ** 1.8)];
    case 'forked':
      return [t, len * lerp(fork, 1, n ** 1.3)];
  }
}
