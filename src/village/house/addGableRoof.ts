/*
 * Builds a roof with slopes to the front and back and a gable at either side. Slabs, ridge cap,
 * gable walls and boards all take their measures from `house.roof`, and the rafter tails follow at
 * the two eaves.
 */
import type { House } from './House.ts';
import { gableEndShape } from './houseFrame.ts';
import {
  addRafterTails,
  addRidgeCap,
  addRoofBoard,
  addRoofSlab,
  BARGE_INSET,
  CROSSING,
  FASCIA_INSET,
} from './roofParts.ts';

/** A roof whose ridge runs along the front. */
export function addGableRoof(house: House) {
  const { kit, wallTop } = house;
  const { w, d } = house.spec;
  const { halfX, halfZ, eaveY, ridgeY, slope } = house.roof;
  const slopes = [
    { side: 1, proud: CROSSING },
    { side: -1, proud: 0 },
  ];
  // The slope with `proud` set is longer at both ends, and its barge boards below shift by the
  // same amount to stay under its edge.
  for (const { side, proud } of slopes) {
    const endX = halfX + proud;
    addRoofSlab(
      house,
      [
        [-endX, eaveY, side * halfZ],
        [endX, eaveY, side * halfZ],
        [endX, ridgeY, 0],
        [-endX, ridgeY, 0],
      ],
      [0, slope, -side],
    );
  }
  addRidgeCap(house, [-halfX, ridgeY, 0], [halfX, ridgeY, 0], [0, 1]);

  // The gable spans the depth here, so its height follows from `d`: a depth of 4 and a slope of
  // 0.6 give 1.29. The quarter turn below lays the shape along z.
  const gable = gableEndShape(d, 0.09, 0.12 + (d / 2) * slope - 0.03, 0.14);
  for (const end of [-1, 1]) {
    kit.part('wood', gable, end * (w / 2 - 0.07), wallTop, 0, { ry: Math.PI / 2, ...house.gableFinish() });
    for (const { side, proud } of slopes) {
      const x = end * (halfX - BARGE_INSET + proud);
      addRoofBoard(house, [x, eaveY, side * halfZ], [x, ridgeY, 0]);
    }
  }
  for (const side of [1, -1]) {
    const z = side * (halfZ - FASCIA_INSET);
    addRoofBoard(house, [-halfX, eaveY, z], [halfX, eaveY, z]);
  }
  for (const side of [1, -1]) addRafterTails(house, side);
}
