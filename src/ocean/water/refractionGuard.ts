import { Matrix4 } from 'three';

/** How far the refraction image reaches past the screen's edges, in halves of the screen. */
const MARGIN = { left: 0.15, right: 0.15, bottom: 0.6, top: 0 };

/** Centre and half size of the refraction image in device coordinates of the main camera. */
export const REFRACTION_GUARD = {
  cx: (MARGIN.right - MARGIN.left) / 2,
  cy: (MARGIN.top - MARGIN.bottom) / 2,
  sx: 1 + (MARGIN.left + MARGIN.right) / 2,
  sy: 1 + (MARGIN.top + MARGIN.bottom) / 2,
} as const;

const { cx, cy, sx, sy } = REFRACTION_GUARD;

/** Clip coordinates of the main camera to those of the refraction image; depth stays the same. */
// biome-ignore format: one row of the matrix a line
export const refractionGuardMatrix = new Matrix4().set(
  1 / sx, 0, 0, -cx / sx,
  0, 1 / sy, 0, -cy / sy,
  0, 0, 1, 0,
  0, 0, 0, 1,
);
