import { lerp } from '../../../math/numbers.ts';
import type { BirdBody } from '../BirdBody.ts';
import { BirdPart } from '../BirdPart.ts';
import { type BirdShape, profileAt } from '../BirdShape.ts';
import type { BirdMeshBuilder } from './BirdMeshBuilder.ts';
import { foldedWingPoint } from './foldedWingPoint.ts';

/**
 * Round the section, from the leading edge over the top to the trailing edge and back: the way behind the leading
 * edge and the camber, as shares of the chord, and the height, as a share of the thickness.
 */
const SECTION = [
  { behind: 0, camber: 0, height: 0.05, isUpper: true },
  { behind: 0.18, camber: 0.05, height: 1, isUpper: true },
  { behind: 0.55, camber: 0.045, height: 0.62, isUpper: true },
  { behind: 1, camber: 0, height: 0, isUpper: true },
  { behind: 0.55, camber: 0.045, height: -0.22, isUpper: false },
  { behind: 0.18, camber: 0.05, height: -0.42, isUpper: false },
] as const;

/** Where the sections are, as shares of the wing. */
export function wingStations({ elbow, wrist }: BirdShape['wing']): number[] {
  const hand = (share: number) => lerp(wrist, 1, share);
  return [0, elbow / 2, elbow, (elbow + wrist) / 2, wrist, hand(0.3), hand(0.58), hand(0.82), 1];
}

/** The left wing with `side` 1, the right one with −1. */
export function addWing(builder: BirdMeshBuilder, shape: BirdShape, body: BirdBody, side: 1 | -1) {
  const { root, span, wrist, thick, le, chord } = shape.wing;
  const rings = wingStations(shape.wing).map((u, station) => {
    const front = root[2] + profileAt(le, u);
    const depth = profileAt(chord, u);
    const thickness =
      u < wrist ? lerp(thick[0], thick[1], u / wrist) : lerp(thick[1], thick[2], (u - wrist) / (1 - wrist));
    return SECTION.map(({ behind, camber, height, isUpper }) =>
      builder.add({
        at: [
          side * (root[0] + u * span),
          root[1] + depth * (camber + height * thickness),
          front - behind * depth,
        ],
        folded: foldedWingPoint(shape, body, { side, u, behind, isUpper }),
        ...boneAt(station),
        u,
        v: isUpper ? behind : -behind,
      }),
    );
  });
  for (let k = 1; k < rings.length; k++) builder.tube(rings[k - 1], rings[k], side < 0);
}

/** The sections at elbow and wrist belong to both bones that meet there. */
function boneAt(station: number) {
  if (station < 2) return { part: BirdPart.UPPER_ARM };
  if (station < 4) return { part: BirdPart.FOREARM, weight: station === 2 ? 0.5 : 0 };
  return { part: BirdPart.HAND, weight: station === 4 ? 0.5 : 0 };
}
