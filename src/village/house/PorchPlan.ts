import type { House } from './House.ts';
import type { PorchSpec } from './HouseSpec.ts';
import { LEAN_TO_OVERHANG, leanToTop } from './leanTo.ts';

/** Half the width of the gap in the rail where the stairs begin. */
const HALF_OPENING = 0.68;
const ROOF_OVERHANG = 0.32;

/** A porch's measures in the frame of its house. */
export interface PorchPlan {
  middle: number;
  width: number;
  left: number;
  right: number;
  depth: number;
  /** Where the deck begins at the wall, and where it ends. */
  wallZ: number;
  frontZ: number;
  /** The line of the posts and the front rail. */
  postZ: number;
  deckY: number;
  stairX: number;
  /** The ends of the rail on both sides of the stairs. */
  openingLeft: number;
  openingRight: number;
  rail: 'balusters' | 'x';
  roofWallY: number;
  roofEdgeZ: number;
  roofEdgeY: number;
  roofThickness: number;
  /** The roof's underside above the posts. */
  beamTop: number;
  postTop: number;
}

export function planPorch(house: House, porch: PorchSpec): PorchPlan {
  const { w, d, doorX, porchPitch } = house.spec;
  const width = Math.min(w, porch.width ?? w);
  const middle = porch.offset ?? 0;
  const wallZ = d / 2;
  const frontZ = wallZ + porch.depth;
  const postZ = frontZ - 0.12;
  const stairX = porch.stairX ?? doorX;
  const slope = Math.tan(porchPitch);
  const roofWallY = leanToTop(house, porchPitch, Math.abs(middle) + width / 2 + LEAN_TO_OVERHANG);
  const roofEdgeZ = frontZ + ROOF_OVERHANG;
  const roofThickness = house.roof.thatch ? 0.24 : 0.06;
  const beamTop = roofWallY - (postZ - wallZ) * slope - roofThickness / Math.cos(porchPitch) - 0.005;
  return {
    middle,
    width,
    left: middle - width / 2,
    right: middle + width / 2,
    depth: porch.depth,
    wallZ,
    frontZ,
    postZ,
    deckY: house.floor - 0.05,
    stairX,
    openingLeft: stairX - HALF_OPENING,
    openingRight: stairX + HALF_OPENING,
    rail: porch.rail ?? 'balusters',
    roofWallY,
    roofEdgeZ,
    roofEdgeY: roofWallY - (roofEdgeZ - wallZ) * slope,
    roofThickness,
    beamTop,
    postTop: beamTop - 0.18,
  };
}
