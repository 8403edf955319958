/*
 * Builds a roof from two long slabs at the front and back and two triangles at the sides. The
 * length of the ridge decides the shape of the long slabs: four corners with a ridge, three when
 * they meet in a point. Rolls then cover the four sloping joints, and boards and rafter tails
 * finish the eaves.
 */
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import type { House } from './House.ts';
import {
  addRafterTails,
  addRidgeCap,
  addRoofBoard,
  addRoofSlab,
  FASCIA_INSET,
  RIDGE_STRAW,
} from './roofParts.ts';

/** A roof that slopes to all four sides: a pyramid where the house is no wider than deep. */
export function addHipRoof(house: House) {
  const { w, d } = house.spec;
  const { halfX: x, halfZ: z, eaveY, ridgeY, slope } = house.roof;
  // A house 8 wide and 6 deep gets a ridge from -1 to 1; at equal sides, or when deeper than wide,
  // the length is 0.
  const halfRidge = Math.max(0, (w - d) / 2);
  const right: Point = [halfRidge, ridgeY, 0];
  const left: Point = [-halfRidge, ridgeY, 0];
  // A ridge of 0.04 or less counts as a point, which avoids slabs with a tiny fourth edge and a
  // cap of almost no length.
  const hasRidge = halfRidge > 0.02;
  for (const side of [1, -1]) {
    const eave: Point[] = [
      [-x, eaveY, side * z],
      [x, eaveY, side * z],
    ];
    addRoofSlab(house, hasRidge ? [...eave, right, left] : [...eave, [0, ridgeY, 0]], [0, slope, -side]);
  }
  if (hasRidge) addRidgeCap(house, left, right, [0, 1]);

  // The ends have a run of their own and so a slope of their own: a rise of 2.1 over 4.5 - 1 gives
  // 0.6.
  const endSlope = (ridgeY - eaveY) / (x - halfRidge);
  for (const side of [1, -1]) {
    const corners: Point[] = [
      [side * x, eaveY, z],
      [side * x, eaveY, -z],
      [side * halfRidge, ridgeY, 0],
    ];
    addRoofSlab(house, corners, [-side, endSlope, 0]);
  }

  for (const sx of [-1, 1]) {
    for (const sz of [-1, 1]) {
      addHipRoll(house, [sx * x, eaveY + 0.02, sz * z], [sx * halfRidge, ridgeY + 0.02, 0]);
    }
  }
  const boardX = x - FASCIA_INSET;
  const boardZ = z - FASCIA_INSET;
  for (const side of [1, -1]) addRoofBoard(house, [-x, eaveY, side * boardZ], [x, eaveY, side * boardZ]);
  // These end behind the long ones.
  const end = boardZ - FASCIA_INSET;
  for (const side of [1, -1]) {
    addRoofBoard(house, [side * boardX, eaveY, -end], [side * boardX, eaveY, end]);
  }
  for (const side of [1, -1]) addRafterTails(house, side);
}

/** Covers the joint of two slopes, from the eave's corner up to the ridge. */
function addHipRoll(house: House, corner: Point, ridge: Point) {
  const { kit, roof } = house;
  if (roof.thatch) {
    // The straw roll is about three times as thick as the metal one, so it is sunk into the
    // slopes. With the 0.02 added by the caller it ends up 0.03 below the joint.
    const lowered = ([x, y, z]: Point): Point => [x, y - 0.05, z];
    kit.rod('thatch', lowered(corner), lowered(ridge), 0.14, 0.17, {
      segs: 6,
      capBot: true,
      ...house.roofFinish(0.2),
      tint: RIDGE_STRAW,
    });
  } else {
    kit.rod('roofMetal', corner, ridge, 0.045, 0.045, { segs: 6, capBot: true, ...house.roofFinish(0.2) });
  }
}
