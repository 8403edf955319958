import { clamp, lerp } from '../../math/numbers.ts';

// The rod's frame: y runs from the butt to the tip, reel and guides hang on the −z side. Metres.

export const ROD_LENGTH = 2.13;
/** Above this height the blank bends. */
export const BLANK_START = 0.535;
export const BLANK_LENGTH = ROD_LENGTH - BLANK_START;
/** Where the hand holds it. */
export const HAND_HEIGHT = 0.405;
/** The axis about which the reel's rotor and spool turn. */
export const REEL_AXIS_Z = -0.0843;
export const BAIL_PIVOT_Y = 0.4024;
export const CRANK_AXIS_Y = 0.327;
/** Of the line along the rod. */
export const LINE_RADIUS = 0.00028;
export const LINE_SEGMENTS = 48;

/** The more a rod is loaded, the deeper it bends: from the tip alone to its whole length. */
export function bendExponent(load: number): number {
  return lerp(3.4, 1.7, clamp(load, 0, 1));
}

/** How far the blank goes aside at a height, and down with it. The vertex stage bends the rod by the same formula. */
export function rodDeflection(
  height: number,
  bend: number,
  exponent: number,
): { aside: number; drop: number } {
  const s = clamp((height - BLANK_START) / BLANK_LENGTH, 0, 1);
  const aside = bend * ROD_LENGTH * s ** exponent;
  return { aside, drop: (0.5 * aside * aside) / (height - BLANK_START + 0.06) };
}

/** Radius of the blank. */
export function blankRadius(height: number): number {
  return lerp(0.0074, 0.0011, clamp((height - BLANK_START) / BLANK_LENGTH, 0, 1) ** 0.85);
}
