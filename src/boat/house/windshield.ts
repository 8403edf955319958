import { Vector2, Vector3 } from 'three';
import { alignYMatrix } from '../../render/parts/partKit.ts';
import { boxPart, rodBetween } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { offsetPolygon } from '../offsetPolygon.ts';
import { extrudeOutline } from '../partSurfaces.ts';
import { houseWallX, wheelhouseDims } from '../wheelhouse.ts';
import { CORNER_STEP } from './houseWalls.ts';

const { wsBottomY, roofUnderY } = wheelhouseDims;

const UPWARD = new Vector3(0, 0.76, -0.25).normalize();
const OUTWARD = new Vector3(0, 0.25, 0.76).normalize();
/** Along the slope from the windshield's foot to the roof. */
const HEIGHT = (roofUnderY - wsBottomY) / UPWARD.y;
/** The openings' lower and upper edge along the slope. */
const [SILL, HEAD] = [0.07, 0.75];

/** Where the wipers turn, under the openings, and how far they lean. */
const WIPERS = [
  { x: 0, lean: 0.25 },
  { x: -0.72, lean: 0.2 },
] as const;

const WIPER_FOOT = 0.03;

/** The raked front of the wheelhouse with its three openings and the wipers. */
export const buildWindshield: BoatBuilder = (parts, lines) => {
  const foot = new Vector3(0, wsBottomY, lines.houseFront);
  /** A point by its breadth, its way up the slope and its distance from the face. */
  const at = (x: number, up: number, out = 0) =>
    foot.clone().addScaledVector(UPWARD, up).addScaledVector(OUTWARD, out).setX(x);
  const width = (up: number) => {
    const { y, z } = at(0, up);
    return houseWallX(lines, z, y) - CORNER_STEP;
  };
  const quad = (corners: [x: number, up: number][]) => corners.map(([x, up]) => new Vector2(x, up));
  const opening = (side: number, inner: number, outer: (up: number) => number) =>
    quad([
      [side * inner, SILL],
      [side * outer(SILL), SILL],
      [side * outer(HEAD), HEAD],
      [side * inner, HEAD],
    ]);
  const openings = [
    opening(1, -0.36, () => 0.36),
    opening(1, 0.42, up => width(up) - 0.09),
    opening(-1, 0.42, up => width(up) - 0.09),
  ];
  const panel = quad([
    [-width(0), 0],
    [width(0), 0],
    [width(HEIGHT), HEIGHT],
    [-width(HEIGHT), HEIGHT],
  ]);
  const shield = extrudeOutline(panel, openings, (x, up, back) => at(x, up, -0.05 * back));
  parts.add('gelcoat', shield, FINISH.gelcoat);
  for (const hole of openings) {
    const frame = extrudeOutline(offsetPolygon(hole, 0.022), [offsetPolygon(hole, -0.006)], (x, up, back) =>
      at(x, up, back ? -0.058 : 0.008),
    );
    parts.add('fittings', frame, FINISH.windowFrame);
  }

  for (const { x, lean } of WIPERS) {
    const pivot = at(x, WIPER_FOOT, 0.012);
    const along = UPWARD.clone().applyAxisAngle(OUTWARD, lean);
    const tip = pivot.clone().addScaledVector(along, 0.52);
    parts.add('fittings', rodBetween(pivot, tip, 0.006, 5), FINISH.black);
    const boss = [at(x, WIPER_FOOT, -0.01), at(x, WIPER_FOOT, 0.024)] as const;
    parts.add('fittings', rodBetween(...boss, 0.014, 8), FINISH.black);
    const blade = alignYMatrix(pivot.clone().addScaledVector(along, 0.36), along);
    parts.add('fittings', boxPart(0.008, 0.38, 0.016), { ...FINISH.black, matrix: blade });
  }
};
