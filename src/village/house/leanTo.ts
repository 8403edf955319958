import type { House } from './House.ts';
import { addRoofSlab } from './roofParts.ts';

/** How far the roof of a porch or an annex reaches past its sides. */
export const LEAN_TO_OVERHANG = 0.22;

/**
 * Height at which a lean-to roof meets the wall: below the upper storey, below a gable, or under the main eave.
 * Thatch hangs too low for a door below its eave: there the lean-to carries on where the main roof ends.
 * `farX` is how far from the middle the lean-to's roof reaches.
 */
export function leanToTop(house: House, pitch: number, farX: number): number {
  const { spec, roof, floor, storyHeight, wallTop } = house;
  if (spec.stories === 2) return floor + storyHeight - 0.02;
  if (roof.form === 'gableFront') {
    const mainRoof = roof.wallY + (spec.w / 2 - farX) * roof.slope;
    return Math.min(wallTop - 0.03, mainRoof - 0.02);
  }
  const atEave = roof.eaveY - (roof.thatch ? 0.03 : 0.25);
  return Math.min(wallTop - 0.03, atEave + roof.overEave * Math.tan(pitch));
}

export interface LeanToRoof {
  middle: number;
  /** Width of what it covers. */
  width: number;
  wallZ: number;
  wallY: number;
  edgeZ: number;
  edgeY: number;
  thickness: number;
}

export function addLeanToRoof(house: House, roof: LeanToRoof) {
  const { middle, width, wallZ, wallY, edgeZ, edgeY } = roof;
  const left = middle - width / 2 - LEAN_TO_OVERHANG;
  const right = middle + width / 2 + LEAN_TO_OVERHANG;
  addRoofSlab(
    house,
    [
      [left, edgeY, edgeZ],
      [right, edgeY, edgeZ],
      [right, wallY, wallZ],
      [left, wallY, wallZ],
    ],
    [0, wallY - edgeY, wallZ - edgeZ],
    roof.thickness,
  );
}
