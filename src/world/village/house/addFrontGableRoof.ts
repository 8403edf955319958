/*
 * Builds a roof with its ridge along z: two slabs and a cap, then a gable wall and sloping boards
 * at each end, and a board along both eaves. The corners come from the house's roof measurements,
 * so slabs, cap and boards share the same eave and ridge heights.
 */
import type { House } from './House.ts';
import { gableEndShape } from './houseFrame.ts';
import { accentWood, WOOD } from './OpeningStyle.ts';
import { addRidgeCap, addRoofBoard, addRoofSlab } from './roofParts.ts';

const INSET = 0.016;

/** A roof whose ridge runs from back to front, with a gable above the door. */
export function addFrontGableRoof(house: House) {
  const { kit, wallTop } = house;
  const { w, d, noVent } = house.spec;
  const { halfX, halfZ, eaveY, ridgeY, slope } = house.roof;
  for (const side of [1, -1]) {
    addRoofSlab(
      house,
      [
        [side * halfX, eaveY, halfZ],
        [side * halfX, eaveY, -halfZ],
        [0, ridgeY, -halfZ],
        [0, ridgeY, halfZ],
      ],
      [-side, slope, 0],
    );
  }
  addRidgeCap(house, [0, ridgeY, -halfZ], [0, ridgeY, halfZ], [1, 0]);

  // The gable's height grows with half the width: 6 wide at a slope of 0.8 gives 0.12 + 2.4 - 0.03
  // = 2.49.
  const apex = 0.12 + (w / 2) * slope - 0.03;
  const gable = gableEndShape(w, 0.09, apex, 0.14);
  for (const end of [-1, 1]) {
    // Half a turn at the back lets one shape serve both ends.
    const turn = end < 0 ? Math.PI : 0;
    kit.part('wood', gable, 0, wallTop, end * (d / 2 - 0.07), { ry: turn, ...house.gableFinish() });
    // The vent reaches 0.7 above the wall top, so a low gable goes without.
    if (apex > 1 && !noVent) addVent(house, end);
    const z = end * (halfZ - INSET);
    for (const side of [1, -1]) addRoofBoard(house, [side * halfX, eaveY, z], [0, ridgeY, z]);
  }
  for (const side of [1, -1]) {
    const x = side * (halfX - INSET);
    addRoofBoard(house, [x, eaveY, -halfZ], [x, eaveY, halfZ]);
  }
}

function addVent(house: House, end: number) {
  const { kit, rand, style, wallTop } = house;
  const wall = house.spec.d / 2;
  const y = wallTop + 0.45;
  kit.box('wood', 0, y, end * (wall + 0.02), 0.5, 0.5, 0.04, { grain: 0, ...house.trimFinish() });
  // Its face lies 0.005 in front of the frame's, so the two don't flicker in one plane.
  kit.box('wood', 0, y, end * (wall + 0.03), 0.38, 0.38, 0.03, {
    grain: 0,
    ...accentWood(rand, style, WOOD.louver),
  });
}
