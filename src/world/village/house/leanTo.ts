import type { House } from './House.ts';
import { addRoofSlab } from './roofParts.ts';

/** How far the roof of a porch or an annex reaches past its sides. */
export const LEAN_TO_OVERHANG = 0.22;

/** Height at which a lean-to roof meets the wall: below the upper storey, the gable's wall top or the main eave. */
export function leanToTop({ spec, roof, floor, storyHeight, wallTop }: House, pitch: number): number {
  if (spec.stories === 2) return floor + storyHeight - 0.02;
  if (roof.form === 'gableFront') return wallTop - 0.03;
  const underEave = roof.eaveY - (roof.thatch ? roof.thicknessDown + 0.16 : 0.22);
  return Math.min(wallTop - 0.03, underEave - 0.03 + roof.overEave * Math.tan(pitch));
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
