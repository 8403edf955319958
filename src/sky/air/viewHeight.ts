import { ATMO_RG } from './atmosphereTables.ts';

const VIEW_HEIGHT_LOG_STEP = Math.log(1.02);

/**
 * Distance of the viewer from the planet's centre (km), in steps of 2 m and above 100 m of 2 %: a camera that
 * bobs on the waves does not rebuild the sky.
 */
export function viewHeightAt(cameraY: number): number {
  const metres = Math.max(0.5, cameraY + 0.5);
  const stepped =
    metres < 100
      ? 2 * Math.round(metres / 2)
      : Math.exp(Math.round(Math.log(metres) / VIEW_HEIGHT_LOG_STEP) * VIEW_HEIGHT_LOG_STEP);
  return ATMO_RG + Math.max(0.001, stepped / 1000);
}
