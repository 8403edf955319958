/*
 * Lays the planked sole to the shape of the cabin and sets three battens under the roof. Both take
 * their width from the hull and house, so they follow a change of the lines.
 */
import { Vector2, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { boxPart } from '../../render/parts/partShapes.ts';
import type { BoatBuilder } from '../boatParts.ts';
import { houseSideX, innerHalfBreadth } from '../deckShapes.ts';
import { PATTERN } from '../partPatterns.ts';
import { extrudeOutline } from '../partSurfaces.ts';
import { wallInnerX, wheelhouseDims } from '../wheelhouse.ts';

const { wallT, roofUnderY } = wheelhouseDims;
const STATIONS = 6;

/** The planked sole, and battens across the ceiling. */
export const buildJoinery: BoatBuilder = (parts, lines) => {
  const { deckY, houseBack } = lines;
  const side = Array.from({ length: STATIONS + 1 }, (_, k) => {
    const z = lerp(houseBack - 0.02, 0.975, k / STATIONS);
    const hull = innerHalfBreadth(lines, lines.tAtSheerZ(z), deckY);
    // The narrower of house and hull decides, less a gap of 15 mm.
    return new Vector2(z, Math.min(houseSideX(lines, z) - wallT, hull) - 0.015);
  });
  // Forward along one side and back along the other, which gives a closed loop of 14 points. Here
  // x holds the boat's z, and y its x.
  const outline = [...side.map(({ x, y }) => new Vector2(x, -y)), ...side.toReversed()];
  const sole = extrudeOutline(outline, [], (z, x, below) => new Vector3(x, deckY + (below ? 0 : 0.009), z), {
    back: false,
  });
  parts.add('wood', sole, { pattern: PATTERN.wood.sole });

  for (const z of [-0.22, 0.26, 0.74]) {
    // Leaves 1 cm free at either end.
    const length = 2 * wallInnerX(lines, 1, z, roofUnderY) - 0.02;
    parts.add('wood', boxPart(length, 0.016, 0.045).translate(0, roofUnderY - 0.008, z), { rough: 0.35 });
  }
};
