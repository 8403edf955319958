import { type BonyFish, fishShapes } from '../fishShapes.ts';
import { fishSection } from '../mesh/fishSection.ts';

export type Point = readonly [x: number, y: number, z: number];

/** How high over a table the middle of a fish lies that rests on its side. */
export function restHeight(model: BonyFish, length: number): number {
  let widest = 0;
  for (let k = 2; k <= 17; k++) {
    widest = Math.max(widest, fishSection(fishShapes[model], k / 20).halfWidth);
  }
  return 0.85 * length * widest;
}

/** The root of the tail, in lengths of the fish. */
export function tailAnchor(model: BonyFish): Point {
  return [0, 0, 0.5 - 0.985 * fishShapes[model].body];
}

/** Just behind the corner of the mouth. */
export function gillAnchor(model: BonyFish): Point {
  const { body, mouth } = fishShapes[model];
  return [0, 0.5 * mouth.y, 0.5 - body * (mouth.corner + 0.03)];
}

/** Where a point of the body goes when the fish bends, as its vertices do (`fishPose`). */
export function bendAnchor([x, y, z]: Point, curl: number, sag: number): Point {
  const [curledX, curledZ] = arc(x, z, curl);
  const [saggedY, saggedZ] = arc(y, curledZ, sag);
  return [curledX, saggedY, saggedZ];
}

/** Bends what lies along z onto a circle about the middle of the fish. */
function arc(across: number, z: number, bend: number): [across: number, z: number] {
  // Never quite straight, as that circle would have no centre.
  const k = bend + (bend >= 0 ? 0.0001 : -0.0001);
  const angle = k * z;
  return [
    (2 * Math.sin(angle / 2) ** 2) / k + across * Math.cos(angle),
    Math.sin(angle) / k - across * Math.sin(angle),
  ];
}
