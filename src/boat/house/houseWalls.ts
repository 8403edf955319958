/*
 * Makes the walls as flat outlines that are then given depth and bent into place. A side wall is
 * drawn in z and y and pushed out to the house's breadth by `between`; the bulkhead is drawn in x
 * and y and needs only a fixed z. Each is built in two passes, so that the outer skin and the
 * inner panels can have different finishes. Frames, gaskets and rivets reuse the window outlines
 * that cut the wall, and so stay in line with the holes.
 */
import { Vector2, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, type BoatParts, FINISH } from '../boatParts.ts';
import { foredeckHeight, houseSideX, sheerHeight } from '../deckShapes.ts';
import type { HullLines } from '../HullLines.ts';
import { offsetPolygon } from '../offsetPolygon.ts';
import { PATTERN } from '../partPatterns.ts';
import { extrudeOutline } from '../partSurfaces.ts';
import { houseWallX, sideWindows, wheelhouseDims, windshieldZ } from '../wheelhouse.ts';

const { wallT, wsBottomY, roofUnderY } = wheelhouseDims;

/** The painted panels inside. */
const PANEL = { ...FINISH.gelcoat, rough: 0.5, pattern: PATTERN.gelcoat.panels } as const;
const GASKET = { color: 0x0e0f10, rough: 0.8 } as const;
const RIVET = { color: 0xc9ccd0, rough: 0.35, metal: 1 } as const;

/** By this much one panel stands behind the next at a corner, so that no two faces share a place. */
export const CORNER_STEP = 0.002;

/** Walls bend along the boat: their triangles are no longer than this (m). */
const FINEST = 0.2;

/** Both side walls with their windows, and the bulkhead under the windshield; the back is open. */
export const buildHouseWalls: BoatBuilder = (parts, lines) => {
  for (const side of [1, -1]) addSideWall(parts, lines, side);
  addBulkhead(parts, lines);
};

function addSideWall(parts: BoatParts, lines: HullLines, side: number) {
  const { houseBack, houseFront } = lines;
  const windows = sideWindows(lines);
  // The outline's x is the boat's z. Nine points let the foot follow the curve of the sheer; the
  // corners after them go up the front, along the roof and back down.
  const outline = Array.from({ length: 9 }, (_, k) => {
    const z = lerp(houseBack, houseFront - CORNER_STEP, k / 8);
    return new Vector2(z, sheerHeight(lines, z));
  });
  // The front edge stays a step behind the bulkhead's outer face, which lies at `houseFront`.
  outline.push(
    new Vector2(houseFront - CORNER_STEP, wsBottomY),
    new Vector2(windshieldZ(lines, roofUnderY) - CORNER_STEP, roofUnderY),
    new Vector2(houseBack, roofUnderY),
  );
  /** Places a plate between two depths, measured outward from the wall's outer face. */
  const between = (outer: number, inner: number) => (z: number, y: number, back: 0 | 1) =>
    new Vector3(side * (houseWallX(lines, z, y) + (back ? inner : outer)), y, z);

  const wall = between(0, -wallT);
  // This pass makes the outer face and the edges, the next one the inner face alone. Both need the
  // same outline, windows and fineness, or the two skins would not meet.
  const outside = extrudeOutline(outline, windows, wall, { back: false, finest: FINEST });
  parts.add('gelcoat', outside, FINISH.gelcoat);
  const inside = extrudeOutline(outline, windows, wall, { front: false, edges: false, finest: FINEST });
  parts.add('gelcoat', inside, PANEL);

  for (const window of windows) {
    const ring = (outer: number, inner: number) =>
      [offsetPolygon(window, outer), [offsetPolygon(window, inner)]] as const;
    // The frame is 3 cm wide, covers the cut edge of the wall and stands 8 mm proud of both faces.
    const frame = extrudeOutline(...ring(0.024, -0.006), between(0.008, -wallT - 0.008), { finest: FINEST });
    parts.add('fittings', frame, FINISH.windowFrame);
    // The gasket begins 1 mm under the frame's inner edge, which hides the joint, and stands only
    // 4 mm proud, so the frame remains the higher of the two.
    const gasket = extrudeOutline(...ring(-0.005, -0.014), between(0.004, -wallT - 0.004));
    parts.add('fittings', gasket, GASKET);
    for (const { x: z, y } of rivetSpots(offsetPolygon(window, 0.011))) {
      // The frame's inner face is at 0.008 and a rivet is 0.003 thick, so centred at 0.009 it
      // sinks 0.5 mm into the frame and shows 2.5 mm.
      const x = side * (houseWallX(lines, z, y) - wallT - 0.009);
      const matrix = composeMatrix(x, y, z, 0, 0, Math.PI / 2);
      parts.add('fittings', cylinderPart(0.0045, 0.0045, 0.003, 6), { ...RIVET, matrix });
    }
  }

  // The latch has a fixed place that does not come from `windows`; if those move, it must be moved
  // too.
  const x = side * (houseWallX(lines, 0.81, 1.84) - wallT - 0.012);
  const latch = { ...FINISH.black, matrix: composeMatrix(x, 1.84, 0.81) };
  parts.add('fittings', boxPart(0.02, 0.06, 0.025), latch);
}

/** Evenly along every edge, about 7 cm apart. */
function rivetSpots(ring: readonly Vector2[]): Vector2[] {
  return ring.flatMap((from, i) => {
    const to = ring[(i + 1) % ring.length];
    // Half steps keep rivets off the corners, where two edges would both put one. An edge of 0.6 m
    // gets 8, the first 3.75 cm from its corner; even a very short edge gets 2.
    const count = Math.max(2, Math.round(from.distanceTo(to) / 0.075));
    return Array.from({ length: count }, (_, k) => from.clone().lerp(to, (k + 0.5) / count));
  });
}

/** Stands on the foredeck, as high as the windshield's lower edge. */
function addBulkhead(parts: BoatParts, lines: HullLines) {
  const { houseFront } = lines;
  const width = houseSideX(lines, houseFront) - CORNER_STEP;
  const t = lines.tAtSheerZ(houseFront);
  // The foredeck is arched, so the foot needs points between its ends. It goes 12 mm below the
  // deck's surface to leave no gap along the joint.
  const outline = Array.from({ length: 11 }, (_, k) => {
    const x = lerp(-width, width, k / 10);
    return new Vector2(x, foredeckHeight(lines, t, x) - 0.012);
  });
  outline.push(new Vector2(width, wsBottomY), new Vector2(-width, wsBottomY));
  // The plate is 4 cm thick, measured aft from its outer face.
  const place = (x: number, y: number, back: 0 | 1) => new Vector3(x, y, houseFront - 0.04 * back);
  parts.add('gelcoat', extrudeOutline(outline, [], place, { back: false }), FINISH.gelcoat);
  parts.add('gelcoat', extrudeOutline(outline, [], place, { front: false, edges: false }), PANEL);
}
