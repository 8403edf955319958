/*
 * Builds a roof with its ridge along x, so that the slopes face front and back and the gables
 * close the sides. Slabs, cap and boards take their corners from the same roof measurements; the
 * rafter tails come last, on both slopes.
 */
import type { House } from './House.ts';
import { gableEndShape } from './houseFrame.ts';
import { addRafterTails, addRidgeCap, addRoofBoard, addRoofSlab } from './roofParts.ts';

/** Half a board's thickness: boards close flush with the roof's edge. */
const INSET = 0.016;

/** A roof whose ridge runs along the front. */
export function addGableRoof(house: House) {
  const { kit, wallTop } = house;
  const { w, d } = house.spec;
  const { halfX, halfZ, eaveY, ridgeY, slope } = house.roof;
  for (const side of [1, -1]) {
    addRoofSlab(
      house,
      [
        [-halfX, eaveY, side * halfZ],
        [halfX, eaveY, side * halfZ],
        [halfX, ridgeY, 0],
        [-halfX, ridgeY, 0],
      ],
      [0, slope, -side],
    );
  }
  addRidgeCap(house, [-halfX, ridgeY, 0], [halfX, ridgeY, 0], [0, 1]);

  // Here the depth sets the gable's height: 5 deep at a slope of 0.8 gives 0.12 + 2 - 0.03 = 2.09.
  const gable = gableEndShape(d, 0.09, 0.12 + (d / 2) * slope - 0.03, 0.14);
  for (const end of [-1, 1]) {
    // A quarter turn lays the gable's width along z, the way the side walls run.
    kit.part('wood', gable, end * (w / 2 - 0.07), wallTop, 0, { ry: Math.PI / 2, ...house.gableFinish() });
    const x = end * (halfX - INSET);
    for (const side of [1, -1]) addRoofBoard(house, [x, eaveY, side * halfZ], [x, ridgeY, 0]);
  }
  for (const side of [1, -1]) {
    const z = side * (halfZ - INSET);
    addRoofBoard(house, [-halfX, eaveY, z], [halfX, eaveY, z]);
  }
  for (const side of [1, -1]) addRafterTails(house, side);
}
