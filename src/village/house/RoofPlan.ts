import type { HouseSpec } from './HouseSpec.ts';

/** The top surface crosses the wall line this far above the wall's top. */
const RISE_AT_WALL = 0.12;

/** A roof's measures; heights are absolute, offsets count from the middle of the house. */
export interface RoofPlan {
  form: 'gable' | 'gableFront' | 'hip';
  thatch: boolean;
  pitch: number;
  /** Rise per metre. */
  slope: number;
  /** Square to the slope, and straight down. */
  thickness: number;
  thicknessDown: number;
  overEave: number;
  /** Height of the top surface at the walls, the eaves and the ridge. */
  wallY: number;
  eaveY: number;
  ridgeY: number;
  /** The ridge runs along the front, or from front to back. */
  ridgeAlongFront: boolean;
  /** Half the roof's size along the front, and from front to back. */
  halfX: number;
  halfZ: number;
}

export function planRoof(
  spec: Pick<HouseSpec, 'w' | 'd' | 'roof' | 'roofMat' | 'pitch' | 'ovE' | 'ovR'>,
  wallTop: number,
): RoofPlan {
  const { w, d, roof: form = 'gable' } = spec;
  const thatch = spec.roofMat === 'thatch';
  const pitch = spec.pitch ?? (thatch ? 0.68 : 0.44);
  const slope = Math.tan(pitch);
  const thickness = thatch ? 0.28 : 0.06;
  const overEave = spec.ovE ?? (thatch ? 0.6 : 0.45);
  const overRake = spec.ovR ?? (thatch ? 0.45 : 0.32);
  const wallY = wallTop + RISE_AT_WALL;
  const ridgeAlongFront = form !== 'gableFront';
  return {
    form,
    thatch,
    pitch,
    slope,
    thickness,
    thicknessDown: thickness / Math.cos(pitch),
    overEave,
    wallY,
    eaveY: wallY - overEave * slope,
    ridgeY: wallY + ((ridgeAlongFront ? d : w) / 2) * slope,
    ridgeAlongFront,
    halfX: w / 2 + (form === 'gable' ? overRake : overEave),
    halfZ: d / 2 + (form === 'gableFront' ? overRake : overEave),
  };
}
