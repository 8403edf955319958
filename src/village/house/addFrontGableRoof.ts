/*
 * Builds a roof with slopes to the left and right and a gable at the front and back. The measures
 * come ready from `house.roof`; the slabs are laid first, then the ridge cap, the gable walls with
 * their edge boards, and the boards along the eaves. Slabs and edge boards read the same `slopes`
 * table, which keeps them aligned.
 */
import { WOOD } from '../../render/kit/vertexData.ts';
import type { House } from './House.ts';
import { gableEndShape } from './houseFrame.ts';
import { accentWood } from './OpeningStyle.ts';
import { addRidgeCap, addRoofBoard, addRoofSlab, BARGE_INSET, CROSSING, FASCIA_INSET } from './roofParts.ts';

/** A roof whose ridge runs from back to front, with a gable above the door. */
export function addFrontGableRoof(house: House) {
  const { kit, wallTop } = house;
  const { w, d, noVent } = house.spec;
  const { halfX, halfZ, eaveY, ridgeY, slope } = house.roof;
  // One slope reaches farther by `CROSSING` at both ends, so the end faces of the two slopes don't
  // share a plane where they meet at the ridge.
  const slopes = [
    { side: 1, proud: CROSSING },
    { side: -1, proud: 0 },
  ];
  for (const { side, proud } of slopes) {
    const endZ = halfZ + proud;
    addRoofSlab(
      house,
      [
        [side * halfX, eaveY, endZ],
        [side * halfX, eaveY, -endZ],
        [0, ridgeY, -endZ],
        [0, ridgeY, endZ],
      ],
      [-side, slope, 0],
    );
  }
  addRidgeCap(house, [0, ridgeY, -halfZ], [0, ridgeY, halfZ], [1, 0]);

  // For a width of 5 and a slope of 0.6 this is 0.12 + 1.5 - 0.03 = 1.59, enough for a vent, whose
  // frame ends 0.7 above the wall.
  const apex = 0.12 + (w / 2) * slope - 0.03;
  const gable = gableEndShape(w, 0.09, apex, 0.14);
  for (const end of [-1, 1]) {
    const turn = end < 0 ? Math.PI : 0;
    kit.part('wood', gable, 0, wallTop, end * (d / 2 - 0.07), { ry: turn, ...house.gableFinish() });
    if (apex > 1 && !noVent) addVent(house, end);
    for (const { side, proud } of slopes) {
      const z = end * (halfZ - BARGE_INSET + proud);
      addRoofBoard(house, [side * halfX, eaveY, z], [0, ridgeY, z]);
    }
  }
  for (const side of [1, -1]) {
    const x = side * (halfX - FASCIA_INSET);
    addRoofBoard(house, [x, eaveY, -halfZ], [x, eaveY, halfZ]);
  }
}

function addVent(house: House, end: number) {
  const { kit, rand, style, wallTop } = house;
  const wall = house.spec.d / 2;
  const y = wallTop + 0.45;
  kit.box('wood', 0, y, end * (wall + 0.02), 0.5, 0.5, 0.04, { grain: 0, ...house.trimFinish() });
  // The louvers stand 0.005 in front of the frame, which keeps the two faces apart.
  kit.box('wood', 0, y, end * (wall + 0.03), 0.38, 0.38, 0.03, {
    grain: 0,
    ...accentWood(rand, style, WOOD.louver),
  });
}
