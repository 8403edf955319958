import { Vector3 } from 'three';
import type { Rgb } from '../../render/kit/propColors.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import type { House } from './House.ts';
import { bareWood } from './OpeningStyle.ts';

/** Straw on the ridge bleaches less evenly than on the slopes. */
export const RIDGE_STRAW: Rgb = [0.9, 0.88, 0.85];

/** From the roof's edge to the middle of a fascia, which closes flush below the eave. */
export const FASCIA_INSET = 0.016;

/** The same for the boards at a gable, which stand a little proud of the sheets' ends. */
export const BARGE_INSET = 0.012;

/** Two slopes cross at the ends of a ridge: one of them stands this much further out, or they would flicker. */
export const CROSSING = 0.003;

/** A slope of the roof, given by its top surface. Sheets and straw run along `upSlope`. */
export function addRoofSlab(
  house: House,
  corners: readonly Point[],
  upSlope: Point,
  thickness = house.roof.thickness,
) {
  const points = corners.map(corner => new Vector3(...corner));
  house.kit.slab(house.roof.thatch ? 'thatch' : 'roofMetal', points, thickness, {
    uDir: new Vector3(...upSlope).normalize(),
    up: new Vector3(0, 1, 0),
    ...house.roofFinish(),
  });
}

/** A fascia or barge board along an edge of a metal roof. Thatch has none. */
export function addRoofBoard(house: House, a: Point, b: Point) {
  if (house.roof.thatch) return;
  const lowered = ([x, y, z]: Point): Point => [x, y - 0.1, z];
  house.kit.beam('wood', lowered(a), lowered(b), 0.032, 0.2, house.trimFinish());
}

/** The ends of the rafters, seen under the front (+1) or back (−1) eave of a metal roof. */
export function addRafterTails(house: House, side: number) {
  const { kit, rand, roof } = house;
  if (roof.thatch) return;
  const { w, d } = house.spec;
  const below = roof.thicknessDown + 0.055;
  const count = Math.floor((w - 0.2) / 0.6);
  for (let k = 0; k <= count; k++) {
    const x = -w / 2 + 0.1 + (k * (w - 0.2)) / Math.max(1, count);
    const inner: Point = [x, roof.wallY - below, side * (d / 2 - 0.08)];
    const outer: Point = [x, roof.eaveY - below, side * (roof.halfZ - 0.05)];
    kit.beam('wood', inner, outer, 0.05, 0.1, bareWood(rand, 0.7));
  }
}

/** Covers the ridge from `a` to `b`; `across` is the level direction square to it, as x and z. */
export function addRidgeCap(house: House, a: Point, b: Point, across: readonly [number, number]) {
  if (house.roof.thatch) {
    addStrawRoll(house, a, b, across);
  } else {
    addFlashing(house, a, b, [-across[0], -across[1]]);
    addFlashing(house, a, b, across);
  }
}

function addStrawRoll(house: House, a: Point, b: Point, across: readonly [number, number]) {
  // It reaches a little past the slopes' ends.
  const x = across[1] * 0.02;
  const z = across[0] * 0.02;
  house.kit.rod('thatch', [a[0] - x, a[1] - 0.06, a[2] - z], [b[0] + x, b[1] - 0.06, b[2] + z], 0.2, 0.2, {
    segs: 8,
    capBot: true,
    ...house.roofFinish(0.2),
    tint: RIDGE_STRAW,
  });
}

/** A strip of sheet that lies a little flatter than the slope on its side, so that its edge stands clear. */
function addFlashing(house: House, a: Point, b: Point, out: readonly [number, number]) {
  const width = 0.2;
  const drop = width * Math.tan(0.85 * house.roof.pitch);
  const top = ([x, y, z]: Point) => new Vector3(x, y + 0.02, z);
  const edge = (point: Point) => top(point).add(new Vector3(out[0] * width, -drop, out[1] * width));
  house.kit.slab('roofMetal', [top(a), top(b), edge(b), edge(a)], 0.01, {
    uDir: new Vector3(-out[0], 0.3, -out[1]).normalize(),
    up: new Vector3(0, 1, 0),
    ...house.roofFinish(0.2),
  });
}
